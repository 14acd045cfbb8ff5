/*
 * Solves the quadratic equation for the points p1 + direction · t on the circle, and accepts only
 * t from 0 to 1.
 */
using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Finds the intersections of a segment with a circle. A segment completely inside the circle has none.</summary>
static class CircleCrossing
{
    public static bool Find(Vector2 p1, Vector2 p2, Vector2 center, float radius, out Vector2 first, out Vector2 second)
    {
        first = Vector2.Zero;
        second = Vector2.Zero;
        var direction = p2 - p1;
        var from = p1 - center;
        var a = Vector2.Dot(direction, direction);
        var b = 2 * Vector2.Dot(from, direction);
        var c = Vector2.Dot(from, from) - radius * radius;
        var discriminant = b * b - 4 * a * c;
        if (discriminant < 0)
            return false;
        var root = MathF.Sqrt(discriminant);
        // From (-2, 0) to (2, 0) with radius 1 round the origin, a = 16, b = -16 and c = 3, so t
        // is 0.25 and 0.75.
        var t1 = (-b - root) / (2 * a);
        var t2 = (root - b) / (2 * a);
        // If p1 equals p2, both t are NaN and fail these tests.
        var hit1 = t1 is >= 0 and <= 1;
        var hit2 = t2 is >= 0 and <= 1;
        if (hit1)
            first = p1 + direction * t1;
        if (hit2)
            second = p1 + direction * t2;
        return hit1 || hit2;
    }
}
