using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>What every closed ring of points is asked for, seen from above.</summary>
static class Rings
{
    /// <summary>One edge per point; the last one closes the ring.</summary>
    public static Edge[] Edges(IReadOnlyList<Vector3> ring)
    {
        var edges = new Edge[ring.Count];
        for (var i = 0; i < edges.Length; i++) edges[i] = new Edge(ring[i], ring[(i + 1) % edges.Length]);
        return edges;
    }

    /// <summary>Even-odd test on x and z.</summary>
    public static bool Contains(IReadOnlyList<Vector3> ring, Vector3 point)
    {
        var inside = false;
        for (int i = 0, j = ring.Count - 1; i < ring.Count; j = i++)
        {
            var (a, b) = (ring[i], ring[j]);
            if (point.Z < b.Z != point.Z < a.Z && point.X < a.X + (point.Z - a.Z) * (b.X - a.X) / (b.Z - a.Z)) inside = !inside;
        }
        return inside;
    }

    public static float Area(IReadOnlyList<Vector3> ring)
    {
        if (ring.Count < 3) return 0;
        var sum = 0f;
        for (var i = 0; i < ring.Count; i++)
        {
            var (a, b) = (ring[i], ring[(i + 1) % ring.Count]);
            sum += a.X * b.Z - a.Z * b.X;
        }
        return MathF.Abs(sum) * 0.5f;
    }

    public static Vector3 Mean(IReadOnlyList<Vector3> points)
    {
        var sum = Vector3.Zero;
        for (var i = 0; i < points.Count; i++) sum += points[i];
        return points.Count > 0 ? sum / points.Count : Vector3.Zero;
    }
}
