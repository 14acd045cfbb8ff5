namespace Streethaul.Geometry;

/// <summary>The ring that a rubber band would make round points in a plane (Andrew's monotone chain).</summary>
public static class ConvexOutline
{
    /// <summary>Counter-clockwise with x to the right; empty for points on one line.</summary>
    public static Vector2d[] Around(IEnumerable<Vector2d> points)
    {
        Vector2d[] sorted = [.. points.Distinct().OrderBy(p => p.x).ThenBy(p => p.y)];
        if (sorted.Length < 3)
            return [];
        Vector2d[] hull = [.. Chain(sorted), .. Chain(sorted.Reverse())];
        return hull.Length < 3 ? [] : hull;
    }

    /// <summary>One side of the hull without its last point, which begins the other side.</summary>
    static IEnumerable<Vector2d> Chain(IEnumerable<Vector2d> points)
    {
        var chain = new List<Vector2d>();
        foreach (var p in points)
        {
            while (chain is [.., var a, var b] && Turn(a, b, p) <= 0)
                chain.RemoveAt(chain.Count - 1);
            chain.Add(p);
        }
        return chain.SkipLast(1);
    }

    static double Turn(Vector2d a, Vector2d b, Vector2d c) => (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}
