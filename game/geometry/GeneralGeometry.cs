using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Small questions about points and rings. Rings are closed for the tests (the last point repeats the first).</summary>
public static class GeneralGeometry
{
    /// <summary>A hole is looked for in the latest outline and in those before it, this many in all.</summary>
    public const int HOLE_TRIES = 8;

    const float SamePointSquared = 1e-10f;

    public static float cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    public static float flatCross(Vector3 a, Vector3 b) => a.X * b.Z - a.Z * b.X;

    /// <summary>On the ground; corners and borders count as inside, whichever way the triangle turns.</summary>
    public static bool flatPointInTriangle(Vector3 point, Vector3 a, Vector3 b, Vector3 c)
    {
        var d1 = flatCross(b - a, point - a);
        var d2 = flatCross(c - b, point - b);
        var d3 = flatCross(a - c, point - c);
        return !(MathF.Min(d1, MathF.Min(d2, d3)) < 0 && MathF.Max(d1, MathF.Max(d2, d3)) > 0);
    }

    /// <summary>Where the line reaches a height. An all but level line answers with its middle.</summary>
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

    /// <summary>Looks at the turn of the leftmost point, which is always a bulge.</summary>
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

    /// <summary>True when the point lies in the box that the two others span, with a small tolerance.</summary>
    public static bool isBetween(Vector2 point, Vector2 a, Vector2 b)
    {
        var tolerance = new Vector2(MathF.Max(MathF.Abs(point.X), MathF.Abs(point.Y)) / 1000000);
        var (low, high) = (Vector2.Min(a, b) - tolerance, Vector2.Max(a, b));
        return point.X - tolerance.X <= high.X && point.Y - tolerance.Y <= high.Y && point.X >= low.X && point.Y >= low.Y;
    }

    /// <summary>Sorts unit directions by angle, counter-clockwise from west, without trigonometry.</summary>
    public static float getAngleOrder(Vector2 v)
    {
        var side = MathF.Sign(v.Y);
        return side == 0 ? v.X : side + 1 - v.X * side;
    }
}
