using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Vector operations that return a defined value where those of System.Numerics return not-a-number.</summary>
public static class Vectors
{
    public const float ShortestDirection = 1e-5f;

    /// <summary>Whether the vector is too short to have a direction.</summary>
    public static bool IsZero(this Vector3 v) => v.LengthSquared() < ShortestDirection * ShortestDirection;

    /// <summary>The vector with length 1, or the zero vector if its length is 1e-5 or less.</summary>
    public static Vector3 Normalized(this Vector3 v)
    {
        var length = v.Length();
        return length > ShortestDirection ? v / length : Vector3.Zero;
    }

    public static Vector2 Normalized(this Vector2 v)
    {
        var length = v.Length();
        return length > ShortestDirection ? v / length : Vector2.Zero;
    }

    /// <summary>The horizontal direction a quarter turn to the right.</summary>
    public static Vector3 RightOnGround(this Vector3 v) => new(v.Z, 0, -v.X);

    public static Vector3 LeftOnGround(this Vector3 v) => new(-v.Z, 0, v.X);

    public static Vector3 OnGround(this Vector3 v) => new(v.X, 0, v.Z);

    /// <summary>Rotates at constant speed from one vector to the other, while the length changes evenly.</summary>
    public static Vector3 Slerp(Vector3 from, Vector3 to, float t)
    {
        t = Math.Clamp(t, 0, 1);
        var start = from.Normalized();
        var end = to.Normalized();
        var cosine = Math.Clamp(Vector3.Dot(start, end), -1, 1);
        var side = (end - start * cosine).Normalized();
        if (start == Vector3.Zero || end == Vector3.Zero || (side == Vector3.Zero && cosine > 0))
            return Vector3.Lerp(from, to, t);
        if (side == Vector3.Zero)
            side = AnyAcross(start);
        var (sin, cos) = MathF.SinCos(MathF.Acos(cosine) * t);
        return (start * cos + side * sin) * float.Lerp(from.Length(), to.Length(), t);
    }

    /// <summary>Any direction at a right angle to the given one.</summary>
    public static Vector3 AnyAcross(Vector3 direction) =>
        Vector3.Cross(direction, MathF.Abs(direction.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX).Normalized();
}
