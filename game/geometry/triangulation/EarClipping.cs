using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// Triangulates a ring by cutting off one corner after the other. A corner can be cut off if no other point lies in its triangle.
/// </summary>
static class EarClipping
{
    public static List<int>? Clip(ReadOnlySpan<Vector3> points)
    {
        if (points.Length < 3)
            return null;
        var ring = new List<int>(points.Length);
        for (var i = 0; i < points.Length; i++)
            ring.Add(i);
        var triangles = new List<int>((points.Length - 2) * 3);
        while (ring.Count > 3)
        {
            var ear = FindEar(points, Spans.Of(ring));
            if (ear == -1)
                return triangles;
            triangles.AddRange(ring[(ear + ring.Count - 1) % ring.Count], ring[ear], ring[(ear + 1) % ring.Count]);
            ring.RemoveAt(ear);
        }
        triangles.AddRange(ring);
        return triangles;
    }

    static int FindEar(ReadOnlySpan<Vector3> points, ReadOnlySpan<int> ring)
    {
        for (var i = 0; i < ring.Length; i++)
            if (IsEar(points, ring[i == 0 ? ^1 : i - 1], ring[i], ring[i + 1 == ring.Length ? 0 : i + 1], ring))
                return i;
        return -1;
    }

    static bool IsEar(ReadOnlySpan<Vector3> points, int prev, int curr, int next, ReadOnlySpan<int> ring)
    {
        var a = points[prev];
        var b = points[curr];
        var c = points[next];
        if (!IsConvex(a, b, c))
            return false;
        var (low, high) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
        foreach (var index in ring)
        {
            // PERF: most points lie outside the triangle's bounding box, which is quick to test.
            var p = points[index];
            if (!IsInBox(p, low, high) || index == prev || index == curr || index == next)
                continue;
            if (IsPointInTriangle(p, a, b, c))
                return false;
        }
        return true;
    }

    static bool IsInBox(Vector3 p, Vector3 low, Vector3 high) => p.X >= low.X && p.X <= high.X && p.Z >= low.Z && p.Z <= high.Z;

    /// <summary>True if the corner turns clockwise as seen from above, or is straight.</summary>
    public static bool IsConvex(Vector3 a, Vector3 b, Vector3 c) => (b.Z - a.Z) * (c.X - a.X) - (b.X - a.X) * (c.Z - a.Z) >= 0;

    /// <summary>Points on the sides or corners count as inside.</summary>
    static bool IsPointInTriangle(Vector3 p, Vector3 a, Vector3 b, Vector3 c)
    {
        var e0 = c - a;
        var e1 = b - a;
        var e2 = p - a;
        var d00 = Vector3.Dot(e0, e0);
        var d01 = Vector3.Dot(e0, e1);
        var d11 = Vector3.Dot(e1, e1);
        var d02 = Vector3.Dot(e2, e0);
        var d12 = Vector3.Dot(e2, e1);
        var scale = 1 / (d00 * d11 - d01 * d01);
        var (u, v) = ((d11 * d02 - d01 * d12) * scale, (d00 * d12 - d01 * d02) * scale);
        return u >= 0 && v >= 0 && u + v <= 1;
    }
}
