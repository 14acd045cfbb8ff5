using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Calculations with rings of points on the ground. The last point is connected to the first, and may also repeat it.</summary>
static class Rings
{
    /// <summary>Returns one edge for each point. The last one leads back to the first point.</summary>
    public static Edge[] Edges(IReadOnlyList<Vector3> ring)
    {
        var edges = new Edge[ring.Count];
        for (var i = 0; i < edges.Length; i++)
            edges[i] = new Edge(ring[i], ring[(i + 1) % edges.Length]);
        return edges;
    }

    public static Vector3 Mean(IReadOnlyList<Vector3> points)
    {
        var sum = Vector3.Zero;
        for (var i = 0; i < points.Count; i++)
            sum += points[i];
        return points.Count > 0 ? sum / points.Count : Vector3.Zero;
    }

    public static bool Contains(ReadOnlySpan<Vector3> ring, Vector3 point)
    {
        var inside = false;
        if (ring.IsEmpty)
            return false;
        var before = ring[^1];
        foreach (var corner in ring)
        {
            if (IsCrossedRightOf(point.X, point.Z, corner.X, corner.Z, before.X, before.Z))
                inside = !inside;
            before = corner;
        }
        return inside;
    }

    /// <summary>
    /// True if the edge from a to b is crossed by a horizontal ray from the point to the right. An odd number of such edges means that the
    /// point is inside.
    /// </summary>
    public static bool IsCrossedRightOf(float x, float y, float aX, float aY, float bX, float bY) =>
        y < bY != y < aY && x < aX + (y - aY) * (bX - aX) / (bY - aY);

    public static bool ContainsAll(ReadOnlySpan<Vector3> ring, ReadOnlySpan<Vector3> points)
    {
        foreach (var point in points)
            if (!Contains(ring, point))
                return false;
        return true;
    }

    public static bool ContainsAny(ReadOnlySpan<Vector3> ring, ReadOnlySpan<Vector3> points)
    {
        foreach (var point in points)
            if (Contains(ring, point))
                return true;
        return false;
    }

    /// <summary>The area is positive if the ring runs counter-clockwise, as seen from above.</summary>
    public static float SignedArea(ReadOnlySpan<Vector3> ring)
    {
        // Positions are taken relative to the first point. Kilometres away from the origin, rounding errors would be larger than a small
        // house.
        var doubled = 0f;
        for (var i = 2; i < ring.Length; i++)
            doubled += GeneralGeometry.flatCross(ring[i - 1] - ring[0], ring[i] - ring[0]);
        return doubled * 0.5f;
    }

    public static float Area(ReadOnlySpan<Vector3> ring) => MathF.Abs(SignedArea(ring));
}
