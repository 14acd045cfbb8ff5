using System.Numerics;

namespace Streethaul.Features;

/// <summary>Writes the street names onto the roads. Longer pieces get larger letters.</summary>
public sealed class TileRoadNames : TileStep
{
    public const float MIN_ROAD_SIZE = 10, MAX_ROAD_SIZE = 80, MINIMUM_CHARACTER_SIZE = 20, MAXIMUM_CHARACTER_SIZE = 36;

    /// <summary>Names keep to the middle of their street and off the crossings.</summary>
    const float OffCentre = 2, JunctionReach = 9;

    /// <summary>Lays a text flat on the ground, facing up.</summary>
    static readonly Quaternion flat = Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2);
    static readonly Quaternion halfTurn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);

    readonly List<RoadName> roadNames = [];

    public override string StepTitle => "Road names step";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        roadNames.Clear();
        var streets = tile.GetFeatures<Road>(Road.Slot) ?? [];
        (Road Street, Bounds Box)[] near =
            [.. streets.Select(static s => (s, new Bounds(s.MeshBounds.Center, s.MeshBounds.Size + new Vector3(2 * OffCentre))))];
        Vector3[] junctions = [.. (tile.GetFeatures<EasyJunction>(EasyJunction.Slot) ?? []).Select(static j => j.intersectionPoint)];
        foreach (var road in tile.GetFeatures<Road>(Road.WithNameSlot) ?? [])
            if (road.HasName)
                foreach (var (position, yaw, size) in road.roadNamePRS!)
                    if (HasRoom(position, near, junctions))
                        roadNames.Add(Write(road.name!, position, yaw, size, tile.SceneTileCenter));
    }

    /// <summary>The map names streets that the game leaves out, whose names would lie on the lawn; others would lie across a crossing.</summary>
    static bool HasRoom(Vector3 position, (Road Street, Bounds Box)[] streets, Vector3[] junctions)
    {
        foreach (var junction in junctions)
            if (Vector3.DistanceSquared(junction, position) < JunctionReach * JunctionReach) return false;
        foreach (ref readonly var street in streets.AsSpan())
            if (street.Box.Contains(position) && LiesOn(street.Street.edges, position)) return true;
        return false;
    }

    static bool LiesOn(Edge[] edges, Vector3 position)
    {
        foreach (var edge in edges)
            if (Vector3.DistanceSquared(LineMath.ProjectPointOnEdgeAndClamp(edge, position), position) < OffCentre * OffCentre) return true;
        return false;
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
