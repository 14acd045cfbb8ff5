namespace Streethaul.Sim.Traffic;

/// <summary>The rectangle that a car covers on the ground, and how it moves.</summary>
readonly record struct BodyOnGround(Vector3 Position, Vector3 Forward, Vector3 Extents, Vector3 Velocity)
{
    /// <summary>Metres that remain between the ends of two cars.</summary>
    const float Gap = 0.3f;

    Vector3 Right => new(Forward.Z, 0, -Forward.X);

    /// <summary>Whether the two touch within a time if both drive straight on: then they overlap along all four axes at once.</summary>
    internal bool Touches(in BodyOnGround other, float time)
    {
        float from = 0;
        return Overlap(Forward, other, ref from, ref time)
            && Overlap(Right, other, ref from, ref time)
            && Overlap(other.Forward, other, ref from, ref time)
            && Overlap(other.Right, other, ref from, ref time);
    }

    bool Overlap(Vector3 axis, in BodyOnGround other, ref float from, ref float to)
    {
        float room = Reach(axis) + other.Reach(axis) + Gap * MathF.Abs(Vector3.Dot(Forward, axis));
        float distance = Vector3.Dot(other.Position - Position, axis);
        float speed = Vector3.Dot(other.Velocity - Velocity, axis);
        if (MathF.Abs(speed) < 0.001f)
            return MathF.Abs(distance) <= room;
        float one = (-room - distance) / speed, another = (room - distance) / speed;
        from = MathF.Max(from, MathF.Min(one, another));
        to = MathF.Min(to, MathF.Max(one, another));
        return from <= to;
    }

    float Reach(Vector3 axis) => MathF.Abs(Vector3.Dot(Forward, axis)) * Extents.Z + MathF.Abs(Vector3.Dot(Right, axis)) * Extents.X;
}
