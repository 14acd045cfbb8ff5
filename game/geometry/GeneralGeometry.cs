using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Basic calculations with points and rings. The methods that test rings expect the last point to equal the first.</summary>
public static class GeneralGeometry
{
    /// <summary>How many outlines are searched for the one that contains a hole, from the latest one backwards.</summary>
    public const int HOLE_TRIES = 8;

    const float SamePointSquared = 1e-10f;

    public static float cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    public static float flatCross(Vector3 a, Vector3 b) => a.X * b.Z - a.Z * b.X;

    /// <summary>
    /// True if the point lies in the triangle as seen from above, or on its border. The triangle may run clockwise or counter-clockwise.
    /// </summary>
    public static bool flatPointInTriangle(Vector3 point, Vector3 a, Vector3 b, Vector3 c)
    {
        var d1 = flatCross(b - a, point - a);
        var d2 = flatCross(c - b, point - b);
        var d3 = flatCross(a - c, point - c);
        return !(MathF.Min(d1, MathF.Min(d2, d3)) < 0 && MathF.Max(d1, MathF.Max(d2, d3)) > 0);
    }

    /// <summary>The x at which the line reaches the given y. For a nearly horizontal line it is the middle.</summary>
    public static float horizontalIntersection((Vector2 start, Vector2 end) line, float point) =>
        horizontalIntersection(line.start, line.end, point);

    internal static float horizontalIntersection(Vector2 start, Vector2 end, float y)
    {
        var width = end.X - start.X;
        var rise = end.Y - start.Y;
        var t = MathF.Abs(rise) <= MathF.Abs(width) * 0.00001f ? 0.5f : (y - start.Y) / rise;
        return start.X + width * Math.Clamp(t, 0, 1);
    }

    public static bool inPolygon(Vector2 point, Vector2[] polygon)
    {
        var inside = false;
        for (var i = 0; i + 1 < polygon.Length; i++)
        {
            var a = polygon[i];
            var b = polygon[i + 1];
            if (a.Y > point.Y != b.Y > point.Y && horizontalIntersection(a, b, point.Y) > point.X)
                inside = !inside;
        }
        return inside;
    }

    public static bool anyPointInPolygon(Vector2[] a, Vector2[] b) => Array.Exists(a, p => inPolygon(p, b));

    public static bool polygonInPolygon(Vector2[] a, Vector2[] b) => Array.TrueForAll(a, p => inPolygon(p, b));

    /// <summary>Checks the corner at the leftmost point, because that corner is always convex.</summary>
    public static bool isCounterClockwise(Vector2[] polygon)
    {
        var count = OpenRing.Count(polygon);
        var leftmost = 0;
        for (var i = 1; i < count; i++)
            if (polygon[i].X < polygon[leftmost].X)
                leftmost = i;
        var point = polygon[leftmost];
        return cross(polygon[(leftmost + count - 1) % count] - point, polygon[(leftmost + 1) % count] - point) < 0;
    }

    public static (Vector2[] points, (int start, int end)[] edges) toEdgesAndPoints(Vector2[] polygon) => toEdgesAndPointsBig([polygon]);

    public static (Vector2[] points, (int start, int end)[] edges) toEdgesAndPointsBig(Vector2[][] polygons)
    {
        var points = new List<Vector2>();
        var edges = new List<(int, int)>();
        foreach (var ring in polygons)
        {
            var start = points.Count;
            var count = OpenRing.Count(ring, SamePointSquared);
            points.AddRange(ring.AsSpan(0, count));
            for (var i = 0; i < count; i++)
                edges.Add((start + i, start + (i + 1) % count));
        }
        return ([.. points], [.. edges]);
    }

    public static (Vector2[] points, (int start, int end)[] edges) union(
        (Vector2[] points, (int start, int end)[] edges) a, (Vector2[] points, (int start, int end)[] edges) b)
    {
        var shift = a.edges.Length;
        return ([.. a.points, .. b.points], [.. a.edges, .. b.edges.Select(e => (e.start + shift, e.end + shift))]);
    }

    public static List<List<Vector2[]>> collectHoles(List<Vector2[]> polygons) => HoleCollection.Collect(polygons);

    /// <summary>True if the point lies in the rectangle between the two others, with a small tolerance.</summary>
    public static bool isBetween(Vector2 point, Vector2 a, Vector2 b)
    {
        var tolerance = new Vector2(MathF.Max(MathF.Abs(point.X), MathF.Abs(point.Y)) / 1000000);
        var (low, high) = (Vector2.Min(a, b) - tolerance, Vector2.Max(a, b));
        return point.X - tolerance.X <= high.X && point.Y - tolerance.Y <= high.Y && point.X >= low.X && point.Y >= low.Y;
    }

    /// <summary>
    /// A number by which unit vectors can be sorted counter-clockwise, beginning in the west. It is faster than an angle.
    /// </summary>
    public static float getAngleOrder(Vector2 v)
    {
        var side = MathF.Sign(v.Y);
        return side == 0 ? v.X : side + 1 - v.X * side;
    }
}
