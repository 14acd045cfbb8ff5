namespace Streethaul.Content;

using static StreetPlan;

/// <summary>The lane round one block. It only turns right, so the circuits of different blocks never cross.</summary>
sealed class Circuit
{
    const float KerbDistance = 3.9f, Radius = KerbRadius + KerbDistance, BendLength = Radius * MathF.PI / 2;

    readonly Vector2 min, max;

    public Circuit(Block block)
    {
        (min, max) = (block.Min - new Vector2(KerbDistance), block.Max + new Vector2(KerbDistance));
        Length = 2 * (StraightLength(0) + StraightLength(1)) + 4 * BendLength;
    }

    public float Length { get; }

    /// <summary>Returns the place that is this many metres from the start, and whether it lies in a bend.</summary>
    public (Vector3 Place, bool IsBend) At(float metres)
    {
        metres = (metres % Length + Length) % Length;
        var side = 0;
        for (; metres >= StraightLength(side) + BendLength && side < 3; side++)
            metres -= StraightLength(side) + BendLength;
        var start = Start(side);
        var along = Along(side);
        if (metres < StraightLength(side))
            return (OnGround(start + along * metres), false);
        var turned = (metres - StraightLength(side)) / Radius;
        var (s, c) = MathF.SinCos(turned);
        var toRight = new Vector2(along.Y, -along.X);
        var place = start + along * (StraightLength(side) + Radius * s) + toRight * (Radius * (1 - c));
        return (OnGround(place), true);
    }

    /// <summary>
    /// The pose of a vehicle on the circuit. Both axles follow the circuit. <paramref name="toAxle"/> is the distance in metres from the
    /// vehicle's middle to each of them.
    /// </summary>
    public (Vector3 Place, float Yaw) Pose(float metres, float toAxle)
    {
        var front = At(metres + toAxle).Place;
        var rear = At(metres - toAxle).Place;
        return ((front + rear) / 2, Rotations.Degrees(MathF.Atan2(front.X - rear.X, front.Z - rear.Z)));
    }

    /// <summary>Length of the straight part of a side. The four sides run north, east, south and west.</summary>
    float StraightLength(int side) => (side % 2 == 0 ? max.Y - min.Y : max.X - min.X) - 2 * Radius;

    static Vector2 Along(int side) => side switch { 0 => new(0, 1), 1 => new(1, 0), 2 => new(0, -1), _ => new(-1, 0) };

    Vector2 Start(int side) => side switch
    {
        0 => new(min.X, min.Y + Radius),
        1 => new(min.X + Radius, max.Y),
        2 => new(max.X, max.Y - Radius),
        _ => new(max.X - Radius, min.Y),
    };

    static Vector3 OnGround(Vector2 p) => new(p.X, 0, p.Y);
}
