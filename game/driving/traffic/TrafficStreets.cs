using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Streets for the living city to build its roads on, by their centre lines. All positions are in the scene, at height 0.
/// </summary>
public sealed record TrafficStreets(IReadOnlyList<List<Vector3>> Lines)
{
    /// <summary>
    /// The tile that they belong to: beyond its border streets go on in the next tile. None for streets that end where their lines do.
    /// </summary>
    public TileSquare? Square { get; init; }

    /// <summary>The crosses whose streets all have a signal. Everywhere else signals only blink.</summary>
    public IReadOnlyList<SignalCross> SignalCrosses { get; init; } = [];
}

public readonly record struct TileSquare(Vector3 Center, float HalfSize)
{
    /// <summary>Metres. The map's own grid is twice as wide.</summary>
    const float Rounding = 0.3f;

    /// <summary>Whether a street may go on there in the next tile.</summary>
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

public sealed record SignalCross(Vector3 Center, IReadOnlyList<SignalPost> Posts);

/// <param name="Position">Where the post stands; a shown post is found by it.</param>
/// <param name="Arm">From the cross into the street on which the drivers arrive who look at this signal.</param>
public readonly record struct SignalPost(Vector3 Position, Vector3 Arm);
