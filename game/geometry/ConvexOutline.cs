namespace Streethaul.Geometry;

/// <summary>Computes the convex outline around points on a plane (Andrew's monotone chain algorithm).</summary>
public static class ConvexOutline
{
    /// <summary>Returns a counter-clockwise ring, if x points right and y up. It is empty if all points lie on one line.</summary>
    public static Vector2d[] Around(IEnumerable<Vector2d> points)
    {
        Vector2d[] sorted = [.. points.Distinct().OrderBy(p => p.x).ThenBy(p => p.y)];
        if (sorted.Length < 3)
            return [];
        Vector2d[] hull = [.. Chain(sorted), .. Chain(sorted.Reverse())];
        return hull.Length < 3 ? [] : hull;
    }

    /// <summary>Returns one side of the outline. Its last point is left out, because it is the first one of the other side.</summary>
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
