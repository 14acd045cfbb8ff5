namespace Streethaul.Content;

using static StreetPlan;

/// <summary>
/// A straight edge between pavement and road in <see cref="StreetScene"/>, without the round corners. On the map's streets,
/// kerbs are part of <see cref="StreetPieces"/>.
/// </summary>
/// <param name="Along">Unit direction in which the kerb runs; the road lies on its right.</param>
readonly record struct Kerb(Vector3 Start, Vector3 Along, float Length)
{
    public Vector3 ToRoad => Along.RightOnGround();

    /// <summary>Degrees that turn +z towards the road.</summary>
    public float RoadYaw => Rotations.Degrees(MathF.Atan2(ToRoad.X, ToRoad.Z));

    /// <summary>
    /// Returns a place beside the kerb. Both distances are in metres. If <paramref name="fromKerb"/> is positive, the place is on the
    /// pavement, otherwise on the road.
    /// </summary>
    public Vector3 At(float along, float fromKerb) =>
        Start + Along * along - ToRoad * fromKerb + new Vector3(0, fromKerb > 0 ? KerbHeight : 0, 0);

    public static IEnumerable<Kerb> Of(Block block)
    {
        var (min, max) = (new Vector3(block.Min.X, 0, block.Min.Y), new Vector3(block.Max.X, 0, block.Max.Y));
        if (block.Streets.HasFlag(Sides.East))
            yield return Between(new(max.X, 0, min.Z), max);
        if (block.Streets.HasFlag(Sides.North))
            yield return Between(max, new(min.X, 0, max.Z));
        if (block.Streets.HasFlag(Sides.West))
            yield return Between(new(min.X, 0, max.Z), min);
        if (block.Streets.HasFlag(Sides.South))
            yield return Between(min, new(max.X, 0, min.Z));
    }

    static Kerb Between(Vector3 from, Vector3 to)
    {
        var along = (to - from).Normalized();
        return new Kerb(from + along * KerbRadius, along, Vector3.Distance(from, to) - 2 * KerbRadius);
    }
}
