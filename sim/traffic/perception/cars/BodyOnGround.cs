namespace Streethaul.Sim.Traffic;

/// <summary>The rectangle that a car covers on the ground, and how it moves.</summary>
readonly record struct BodyOnGround(Vector3 Position, Vector3 Forward, Vector3 Extents, Vector3 Velocity)
{
    /// <summary>Metres that remain between the ends of two cars.</summary>
    internal const float Gap = 0.3f;

    Vector3 Right => new(Forward.Z, 0, -Forward.X);

    /// <summary>The car as it stands.</summary>
    internal static BodyOnGround Of(in CarHashData car) => Of(car.Position, car.Forward, car.Bounds);

    internal static BodyOnGround Of(in LocalTransform car, in BoundsComponent bounds) => Of(car.Position, car.Forward, bounds);

    static BodyOnGround Of(Vector3 position, Vector3 forward, in BoundsComponent bounds) =>
        new((position + forward * bounds.Center.Z).Flat(), forward.Flat().Normalized(), bounds.Extents, Vector3.Zero);

    /// <summary>Whether the two touch within a time if both drive straight on: then they overlap along all four axes at once.</summary>
    internal bool Touches(in BodyOnGround other, float time)
    {
        float from = 0;
        // PERF: most others are on the lanes beside, so this order tells soonest that the two don't touch.
        return Overlap(Right, other, ref from, ref time)
            && Overlap(Forward, other, ref from, ref time)
            && Overlap(other.Forward, other, ref from, ref time)
            && Overlap(other.Right, other, ref from, ref time);
    }

    /// <summary>
    /// Whether the other one is nearer than the gap, and nearer than before. Two that nearly touch already may stay so close, but those
    /// that overlap have to get apart.
    /// </summary>
    /// <param name="before">Where the car is now.</param>
    internal bool ComesTooCloseTo(in BodyOnGround other, in BodyOnGround before, float gap)
    {
        const float inexactness = 0.05f; // metres
        if (!IsWithin(gap, other))
            return false;
        var distance = DistanceTo(other);
        var overlap = distance < -2 * inexactness;
        return distance < before.DistanceTo(other) + (overlap ? inexactness : -inexactness);
    }

    /// <summary>PERF: most are far away, which is faster to see than how far.</summary>
    internal bool IsWithin(float gap, in BodyOnGround other)
    {
        var reach = Extents.Length() + other.Extents.Length() + MathF.Max(gap, 0);
        return Vector3.DistanceSquared(Position, other.Position) < reach * reach && DistanceTo(other) < gap;
    }

    /// <summary>Metres between the two, or below 0 by how much they overlap.</summary>
    internal float DistanceTo(in BodyOnGround other) => MathF.Max(
        MathF.Max(DistanceAlong(Forward, other), DistanceAlong(Right, other)),
        MathF.Max(DistanceAlong(other.Forward, other), DistanceAlong(other.Right, other)));

    /// <summary>The direction in which the two are separate, or overlap least. It leads to the other one.</summary>
    internal Vector3 SideTowards(in BodyOnGround other)
    {
        var best = Forward;
        foreach (var axis in (ReadOnlySpan<Vector3>)[Right, other.Forward, other.Right])
            if (DistanceAlong(axis, other) > DistanceAlong(best, other))
                best = axis;
        return Vector3.Dot(other.Position - Position, best) < 0 ? -best : best;
    }

    float DistanceAlong(Vector3 axis, in BodyOnGround other) =>
        MathF.Abs(Vector3.Dot(other.Position - Position, axis)) - Reach(axis) - other.Reach(axis);

    bool Overlap(Vector3 axis, in BodyOnGround other, ref float from, ref float to)
    {
        var room = Reach(axis) + other.Reach(axis) + Gap * MathF.Abs(Vector3.Dot(Forward, axis));
        var distance = Vector3.Dot(other.Position - Position, axis);
        var speed = Vector3.Dot(other.Velocity - Velocity, axis);
        if (MathF.Abs(speed) < 0.001f)
            return MathF.Abs(distance) <= room;
        float one = (-room - distance) / speed, another = (room - distance) / speed;
        from = MathF.Max(from, MathF.Min(one, another));
        to = MathF.Min(to, MathF.Max(one, another));
        return from <= to;
    }

    float Reach(Vector3 axis) => MathF.Abs(Vector3.Dot(Forward, axis)) * Extents.Z + MathF.Abs(Vector3.Dot(Right, axis)) * Extents.X;
}
