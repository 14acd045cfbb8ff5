namespace Streethaul.Content;

using static StreetPlan;

/// <summary>The lane round one block, always turning right: circuits of different blocks never cross.</summary>
sealed class Circuit
{
    const float FromKerb = 3.9f, Radius = KerbRadius + FromKerb, Bend = Radius * MathF.PI / 2;

    readonly Vector2 min, max;

    public Circuit(Block block)
    {
        (min, max) = (block.Min - new Vector2(FromKerb), block.Max + new Vector2(FromKerb));
        Length = 2 * (Straight(0) + Straight(1)) + 4 * Bend;
    }

    public float Length { get; }

    /// <summary>The place so many metres from the start, and whether it lies in a bend.</summary>
    public (Vector3 Place, bool IsBend) At(float way)
    {
        way = (way % Length + Length) % Length;
        var side = 0;
        for (; way >= Straight(side) + Bend && side < 3; side++)
            way -= Straight(side) + Bend;
        var start = Start(side);
        var along = Along(side);
        if (way < Straight(side))
            return (Ground(start + along * way), false);
        var turned = (way - Straight(side)) / Radius;
        var (s, c) = MathF.SinCos(turned);
        var toRight = new Vector2(along.Y, -along.X);
        var place = start + along * (Straight(side) + Radius * s) + toRight * (Radius * (1 - c));
        return (Ground(place), true);
    }

    /// <summary>Where a vehicle is whose axles, so many metres before and behind its middle, both follow the circuit.</summary>
    public (Vector3 Place, float Yaw) Pose(float way, float toAxle)
    {
        var front = At(way + toAxle).Place;
        var rear = At(way - toAxle).Place;
        return ((front + rear) / 2, Rotations.Degrees(MathF.Atan2(front.X - rear.X, front.Z - rear.Z)));
    }

    /// <summary>Sides run north, east, south and west.</summary>
    float Straight(int side) => (side % 2 == 0 ? max.Y - min.Y : max.X - min.X) - 2 * Radius;

    static Vector2 Along(int side) => side switch { 0 => new(0, 1), 1 => new(1, 0), 2 => new(0, -1), _ => new(-1, 0) };

    Vector2 Start(int side) => side switch
    {
        0 => new(min.X, min.Y + Radius),
        1 => new(min.X + Radius, max.Y),
        2 => new(max.X, max.Y - Radius),
        _ => new(max.X - Radius, min.Y),
    };

    static Vector3 Ground(Vector2 p) => new(p.X, 0, p.Y);
}
