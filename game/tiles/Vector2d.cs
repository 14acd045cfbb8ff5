/*
 * Calculates with pairs of doubles, component by component. The operators and Lerp return new
 * values and leave their operands unchanged, and equality is exact, without a tolerance.
 */
namespace Streethaul.Tiles;

/// <summary>A pair of doubles: latitude and longitude in degrees, or a position or offset in metres.</summary>
public struct Vector2d(double x, double y) : IEquatable<Vector2d>
{
    public const double kEpsilon = 1e-05;

    /// <summary>The single-precision value of 1e-5, written as a double.</summary>
    const double ShortestLength = 9.99999974737875e-06;

    public double x = x, y = y;

    /// <summary>
    /// Divides by the length, so (3, 4) with length 5 gives (0.6, 0.8). A vector no longer than
    /// ShortestLength gives (0, 0), which avoids a division by zero.
    /// </summary>
    public readonly Vector2d normalized
    {
        get
        {
            var length = Math.Sqrt(x * x + y * y);
            return length > ShortestLength ? new Vector2d(x / length, y / length) : default;
        }
    }

    public static Vector2d Lerp(Vector2d from, Vector2d to, float t)
    {
        // Limits t to 0 to 1, so 1.5 counts as 1. NaN fails the comparison and counts as 0.
        t = t > 0 ? Math.Min(t, 1) : 0;
        return new Vector2d(from.x + (to.x - from.x) * t, from.y + (to.y - from.y) * t);
    }

    public static Vector2d operator +(Vector2d a, Vector2d b) => new(a.x + b.x, a.y + b.y);
    public static Vector2d operator -(Vector2d a, Vector2d b) => new(a.x - b.x, a.y - b.y);
    public static Vector2d operator *(Vector2d a, double d) => new(a.x * d, a.y * d);

    public readonly bool Equals(Vector2d other) => x == other.x && y == other.y;
    public override readonly bool Equals(object? obj) => obj is Vector2d other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(x, y);
    public override readonly string ToString() => $"({x}, {y})";
}
