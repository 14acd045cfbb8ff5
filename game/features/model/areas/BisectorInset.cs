using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Shrinks or grows a ring by moving each corner along the bisector of its angle. This is quick but wrong where the ring is narrow, so the
/// result is rejected if it intersects the ring or itself.
/// </summary>
static class BisectorInset
{
    /// <summary>
    /// Returns one point for each point of the ring, or an empty list if the result is rejected. A negative distance shrinks the ring. No
    /// point moves more than <paramref name="longest"/> metres.
    /// </summary>
    public static List<Vector3> Calculate(List<Vector3> ring, float distance, float longest)
    {
        var inset = new List<Vector3>(ring.Count);
        for (var i = 0; i < ring.Count; i++)
            inset.Add(ring[i] + Offset(ring, i, distance, longest));
        FixReversedEdges(inset);
        var edges = Rings.Edges(inset);
        return PolygonExtensions.DoEdgeArraysIntersect(edges, Rings.Edges(ring)) || SelfIntersects(edges) ? [] : inset;
    }

    static Vector3 Offset(List<Vector3> ring, int i, float distance, float longest)
    {
        var corner = ring[i];
        var previous = ring[(i + ring.Count - 1) % ring.Count];
        var next = ring[(i + 1) % ring.Count];
        var (u, v) = ((corner - previous).Normalized(), (corner - next).Normalized());
        var offset = (u + v).Normalized() * distance;
        if (u.Z * v.X - u.X * v.Z > 0)
            offset = -offset;
        return offset.Length() > longest ? offset.Normalized() * longest : offset;
    }

    /// <summary>If moving the corners has reversed an edge, swaps the ends of that edge.</summary>
    static void FixReversedEdges(List<Vector3> ring)
    {
        var count = ring.Count;
        for (var i = count - 1; i >= 0; i--)
        {
            var before = (i + count - 1) % count;
            var next = (i + 1) % count;
            var afterNext = (i + 2) % count;
            if (PolygonExtensions.DoEdgesIntersect(ring[i], ring[before], ring[next], ring[afterNext]))
                (ring[i], ring[next]) = (ring[next], ring[i]);
        }
    }

    /// <summary>Tests all pairs of edges except neighbours, which always touch.</summary>
    public static bool SelfIntersects(Edge[] edges)
    {
        for (var i = 0; i + 2 < edges.Length; i++)
        {
            var others = edges.AsSpan(i + 2, edges.Length - i - (i == 0 ? 3 : 2));
            if (PolygonExtensions.DoEdgeArraysIntersect(edges.AsSpan(i, 1), others))
                return true;
        }
        return false;
    }
}
