using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>What a ring of points on the ground is asked for. The last point joins to the first, repeated or not.</summary>
static class Rings
{
    /// <summary>One edge per point; the last one closes the ring.</summary>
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

    /// <summary>One step of the even-odd rule: the side reaches the point's height somewhere to its right.</summary>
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

    /// <summary>Positive for a ring that runs counter-clockwise as seen from above.</summary>
    public static float SignedArea(ReadOnlySpan<Vector3> ring)
    {
        // Measured from its own first point: kilometres from the zero point, rounding would outweigh a small house.
        var doubled = 0f;
        for (var i = 2; i < ring.Length; i++)
            doubled += GeneralGeometry.flatCross(ring[i - 1] - ring[0], ring[i] - ring[0]);
        return doubled * 0.5f;
    }

    public static float Area(ReadOnlySpan<Vector3> ring) => MathF.Abs(SignedArea(ring));
}
