using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Streets for the living city to build its roads on, by their centre lines. All positions are in the scene, at height 0.</summary>
public sealed record TrafficStreets(IReadOnlyList<List<Vector3>> Lines)
{
    /// <summary>The tile that they belong to: beyond its border streets go on in the next tile. None for streets that end where their lines do.</summary>
    public TileSquare? Square { get; init; }

    /// <summary>The crosses whose streets all have a signal. Everywhere else signals only blink.</summary>
    public IReadOnlyList<SignalCross> SignalCrosses { get; init; } = [];
}

public readonly record struct TileSquare(Vector3 Center, float HalfSize);

public sealed record SignalCross(Vector3 Center, IReadOnlyList<SignalPost> Posts);

/// <param name="Position">Where the post stands; a shown post is found by it.</param>
/// <param name="Arm">From the cross into the street on which the drivers arrive who look at this signal.</param>
public readonly record struct SignalPost(Vector3 Position, Vector3 Arm);
