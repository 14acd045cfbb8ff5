namespace Streethaul.Sim;

/// <summary>Angles between directions, in degrees. If a direction has no length, the angle is 0.</summary>
public static class Angles
{
    public static float Between(Vector3 a, Vector3 b)
    {
        var lengths = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
        if (lengths < 1e-15f)
            return 0;
        return Rotations.Degrees(MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / lengths, -1, 1)));
    }

    /// <summary>1 for equal directions, -1 for opposite ones, 0 if one has no length.</summary>
    public static float Cosine(Vector3 a, Vector3 b) => Vector3.Dot(a.Normalized(), b.Normalized());

    /// <summary>Positive if the second direction is to the right of the first, seen from above.</summary>
    public static float Turn(Vector3 from, Vector3 to)
    {
        var angle = Between(from, to);
        return Vector3.Cross(from, to).Y < 0 ? -angle : angle;
    }
}
