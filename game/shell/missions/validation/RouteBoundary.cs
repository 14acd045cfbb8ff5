namespace Streethaul.Shell;

/// <summary>A convex outline round both legs of a job with room beside the streets, in latitude and longitude.</summary>
static class RouteBoundary
{
    const float SegmentWidth = 7, LengthBuffer = 200, WidthBuffer = 300;

    public static Vector2d[] Around(params Vector2d[]?[] routes)
    {
        var corners = new List<Vector2d>();
        foreach (var route in routes) AddSegmentBufferPoints(route ?? [], corners);
        return ConvexHull(corners);
    }

    public static Vector2d[] RectangleAround(Vector2d[] points)
    {
        if (points.Length == 0) return [];
        var (low, high) = (new Vector2d(points.Min(p => p.x), points.Min(p => p.y)), new Vector2d(points.Max(p => p.x), points.Max(p => p.y)));
        return [high, new(high.x, low.y), low, new(low.x, high.y)];
    }

    static void AddSegmentBufferPoints(Vector2d[] route, List<Vector2d> corners)
    {
        for (var i = 1; i < route.Length; i++)
        {
            PolygonExtensions.GeneratePolygonPointsFromSegmentCoordinateSpace(route[i - 1], route[i], out var points, SegmentWidth, LengthBuffer, WidthBuffer);
            corners.AddRange(points);
        }
    }

    /// <summary>Counter-clockwise with x to the right; empty for points on one line.</summary>
    public static Vector2d[] ConvexHull(IEnumerable<Vector2d> points)
    {
        Vector2d[] sorted = [.. points.Distinct().OrderBy(p => p.x).ThenBy(p => p.y)];
        if (sorted.Length < 3) return [];
        Vector2d[] hull = [.. Chain(sorted), .. Chain(sorted.Reverse())];
        return hull.Length < 3 ? [] : hull;
    }

    /// <summary>One side of the hull without its last point, which begins the other side.</summary>
    static IEnumerable<Vector2d> Chain(IEnumerable<Vector2d> points)
    {
        var chain = new List<Vector2d>();
        foreach (var p in points)
        {
            while (chain is [.., var a, var b] && Turn(a, b, p) <= 0) chain.RemoveAt(chain.Count - 1);
            chain.Add(p);
        }
        return chain.SkipLast(1);
    }

    static double Turn(Vector2d a, Vector2d b, Vector2d c) => (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}
