using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Vector operations that stay defined where System.Numerics gives not-a-number.</summary>
public static class Vectors
{
    public const float ShortestDirection = 1e-5f;

    /// <summary>The zero vector for a length of 1e-5 or less.</summary>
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

    /// <summary>The direction turned a quarter to the right in the ground plane.</summary>
    public static Vector3 RightOnGround(this Vector3 v) => new(v.Z, 0, -v.X);

    public static Vector3 LeftOnGround(this Vector3 v) => new(-v.Z, 0, v.X);

    public static Vector3 OnGround(this Vector3 v) => new(v.X, 0, v.Z);
}
