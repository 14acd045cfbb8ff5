using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// The centre lines of streets, from which the running city builds its roads. All positions are in the scene, at height 0.
/// </summary>
public sealed record TrafficStreets(IReadOnlyList<List<Vector3>> Lines)
{
    /// <summary>
    /// The tile to which the streets belong: beyond its border they continue in the next tile. Null if no street continues beyond its line.
    /// </summary>
    public TileSquare? Square { get; init; }

    /// <summary>The junctions that have a traffic light in each street. All other traffic lights only blink.</summary>
    public IReadOnlyList<SignalJunction> SignalJunctions { get; init; } = [];
}

public readonly record struct TileSquare(Vector3 Center, float HalfSize)
{
    /// <summary>Tolerance in metres: half the width of the grid to which the map rounds its points.</summary>
    const float Rounding = 0.3f;

    /// <summary>Whether a street that ends at this point may continue in the next tile.</summary>
    public bool HasAtBorder(Vector3 point) => HasAtBorder(point, Rounding);

    /// <param name="distance">Metres within which a point counts as lying on the border.</param>
    public bool HasAtBorder(Vector3 point, float distance)
    {
        var fromCenter = Vector3.Abs(point - Center);
        return MathF.Max(fromCenter.X, fromCenter.Z) > HalfSize - distance;
    }

    /// <summary>The direction from the nearest border straight into the tile.</summary>
    public Vector3 InwardsFrom(Vector3 point)
    {
        var (x, z) = (Center.X - point.X, Center.Z - point.Z);
        return MathF.Abs(x) > MathF.Abs(z) ? new Vector3(MathF.Sign(x), 0, 0) : new Vector3(0, 0, MathF.Sign(z));
    }
}

public sealed record SignalJunction(Vector3 Center, IReadOnlyList<StreetSignalPost> Posts);

/// <param name="Position">Position of the post, by which its scene object is found.</param>
/// <param name="Arm">Direction from the junction into the street whose drivers look at this light.</param>
public readonly record struct StreetSignalPost(Vector3 Position, Vector3 Arm);
