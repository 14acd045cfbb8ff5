using System.Numerics;

namespace Streethaul.Features;

/// <summary>Writes the street names onto the roads. Longer pieces get larger letters.</summary>
public sealed class TileRoadNames : TileStep
{
    public const float MIN_ROAD_SIZE = 10, MAX_ROAD_SIZE = 80, MINIMUM_CHARACTER_SIZE = 20, MAXIMUM_CHARACTER_SIZE = 36;

    /// <summary>Lays a text flat on the ground, facing up.</summary>
    static readonly Quaternion flat = Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2);
    static readonly Quaternion halfTurn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);

    readonly List<RoadName> roadNames = [];

    public override string StepTitle => "Road names step";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        roadNames.Clear();
        foreach (var road in tile.GetFeatures<Road>(Road.WithNameSlot) ?? [])
            if (road.HasName)
                foreach (var (position, yaw, size) in road.roadNamePRS!) roadNames.Add(Write(road.name!, position, yaw, size, tile.SceneTileCenter));
    }

    static RoadName Write(string name, Vector3 position, float yaw, float size, Vector3 tileCenter)
    {
        var original = Rotations.Yaw(yaw - 180) * flat;
        var reverse = halfTurn * original;
        var share = Math.Clamp((size - MIN_ROAD_SIZE) / (MAX_ROAD_SIZE - MIN_ROAD_SIZE), 0, 1);
        var fontSize = MINIMUM_CHARACTER_SIZE + (MAXIMUM_CHARACTER_SIZE - MINIMUM_CHARACTER_SIZE) * share;
        return new RoadName(position, tileCenter, Vector3.Transform(Vector3.UnitZ, original), Vector3.Transform(Vector3.UnitZ, reverse),
            Vector3.Transform(Vector3.UnitX, original), name, original, reverse, fontSize, new Vector2(fontSize, 5));
    }

    public override void FinalizeProcessing(Tile tile) => tile.AddFinalFeatures(RoadName.Slot, roadNames);

    public override object Clone() => new TileRoadNames();
}
