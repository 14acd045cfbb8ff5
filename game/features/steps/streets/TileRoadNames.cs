using System.Numerics;

namespace Streethaul.Features;

/// <summary>Creates the names on the roads. A name on a longer segment gets larger letters.</summary>
public sealed class TileRoadNames : TileStep
{
    public const float MIN_ROAD_SIZE = 10, MAX_ROAD_SIZE = 80, MINIMUM_CHARACTER_SIZE = 20, MAXIMUM_CHARACTER_SIZE = 36;

    /// <summary>A name is dropped if no street's centre line is nearer to it than this, in metres.</summary>
    const float MaxDistanceToStreet = 3;

    /// <summary>A name is dropped if a junction is nearer than this, in metres.</summary>
    const float MinDistanceToJunction = 9;

    /// <summary>Rotates a text so that it lies flat on the ground and faces up.</summary>
    static readonly Quaternion flat = Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2);
    static readonly Quaternion halfTurn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);

    /// <summary>A street, and the box within which names belong to it.</summary>
    readonly record struct NamedArea(Road Street, Bounds Box);

    readonly List<RoadName> roadNames = [];

    public override string StepTitle => "Road names step";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        roadNames.Clear();
        var streets = tile.GetFeatures<Road>(Road.Slot) ?? [];
        NamedArea[] near = [.. streets.Select(AreaOf)];
        Vector3[] junctions = [.. (tile.GetFeatures<EasyJunction>(EasyJunction.Slot) ?? []).Select(static j => j.intersectionPoint)];
        foreach (var road in tile.GetFeatures<Road>(Road.WithNameSlot) ?? [])
            if (road.HasName)
                foreach (var (position, _, size) in road.roadNamePRS!)
                    if (FindStreet(position, near) is var (middle, yaw) && !IsAtJunction(middle, junctions))
                        roadNames.Add(Write(road.name!, middle, yaw, size, tile.SceneTileCenter));
    }

    static NamedArea AreaOf(Road street) =>
        new(street, new Bounds(street.MeshBounds.Center, street.MeshBounds.Size + new Vector3(2 * MaxDistanceToStreet)));

    /// <summary>
    /// Finds the point on the nearest street's centre line, and the street's direction there. The map has separate lines for names, which
    /// differ a little from the game's rounded streets. Null if the game has no street there: the name would lie on grass.
    /// </summary>
    static (Vector3 Middle, float Yaw)? FindStreet(Vector3 position, NamedArea[] streets)
    {
        var nearest = MaxDistanceToStreet * MaxDistanceToStreet;
        (Vector3, float)? found = null;
        foreach (ref readonly var street in streets.AsSpan())
        {
            if (!street.Box.Contains(position))
                continue;
            var line = street.Street.roadWaypointPoints ?? street.Street.featureWorldPoints;
            for (var i = 1; i < line.Length; i++)
            {
                var middle = LineMath.ProjectPointOnLineAndClamp(line[i - 1], line[i], position);
                var distance = Vector3.DistanceSquared(middle, position);
                if (distance >= nearest)
                    continue;
                nearest = distance;
                found = (middle, RoadLabels.Yaw(line[i] - line[i - 1]));
            }
        }
        return found;
    }

    /// <summary>True if the name would lie across the junction.</summary>
    static bool IsAtJunction(Vector3 position, Vector3[] junctions) =>
        Array.Exists(
            junctions,
            junction => Vector3.DistanceSquared(junction, position) < MinDistanceToJunction * MinDistanceToJunction);

    static RoadName Write(string name, Vector3 position, float yaw, float size, Vector3 tileCenter)
    {
        var original = Rotations.Yaw(yaw - 180) * flat;
        var reverse = halfTurn * original;
        var share = Math.Clamp((size - MIN_ROAD_SIZE) / (MAX_ROAD_SIZE - MIN_ROAD_SIZE), 0, 1);
        var fontSize = MINIMUM_CHARACTER_SIZE + (MAXIMUM_CHARACTER_SIZE - MINIMUM_CHARACTER_SIZE) * share;
        return new RoadName(position, tileCenter, Vector3.Transform(Vector3.UnitY, original), Vector3.Transform(Vector3.UnitY, reverse),
            Vector3.Transform(Vector3.UnitX, original), name, original, reverse, fontSize, new Vector2(fontSize, 5));
    }

    public override void FinalizeProcessing(Tile tile) => tile.AddFinalFeatures(RoadName.Slot, roadNames);

    public override object Clone() => new TileRoadNames();
}
