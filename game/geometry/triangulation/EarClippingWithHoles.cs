using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// Triangulates a ring that <see cref="HoleBridges"/> has connected to its holes. This ring contains some points twice, so a triangle may
/// be cut off even if points lie on its border.
/// </summary>
static class EarClippingWithHoles
{
    /// <summary>
    /// Returns null if some of the ring can't be triangulated. Points from <paramref name="firstHolePoint"/> on belong to holes.
    /// </summary>
    public static List<int>? Clip(ReadOnlySpan<Vector3> allPoints, List<int> polygonIndices, int firstHolePoint)
    {
        var triangles = new List<int>(polygonIndices.Count * 3);
        while (polygonIndices.Count > 2)
        {
            var ear = FindEar(allPoints, Spans.Of(polygonIndices), firstHolePoint, triangles);
            if (ear == -1)
                return null;
            polygonIndices.RemoveAt(ear);
        }
        return triangles;
    }

    static int FindEar(ReadOnlySpan<Vector3> points, ReadOnlySpan<int> ring, int firstHolePoint, List<int> triangles)
    {
        for (var i = 0; i < ring.Length; i++)
        {
            var prev = ring[i == 0 ? ^1 : i - 1];
            var curr = ring[i];
            var next = ring[i + 1 == ring.Length ? 0 : i + 1];
            if (!IsEarWithHoles(points, prev, curr, next, ring, firstHolePoint))
                continue;
            triangles.AddRange(prev, curr, next);
            return i;
        }
        return -1;
    }

    static bool IsEarWithHoles(ReadOnlySpan<Vector3> points, int prev, int curr, int next, ReadOnlySpan<int> ring, int firstHolePoint)
    {
        var a = points[prev];
        var b = points[curr];
        var c = points[next];
        if (!EarClipping.IsConvex(a, b, c))
            return false;
        foreach (var index in ring)
            if (index != prev && index != curr && index != next && PointInTriangle(points[index], a, b, c))
                return false;

        // If a hole couldn't be connected, its points aren't in the ring. Even so, no triangle may cover the hole.
        foreach (var point in points[firstHolePoint..])
            if (PointInTriangle(point, a, b, c))
                return false;
        return true;
    }

    static bool PointInTriangle(Vector3 pt, Vector3 a, Vector3 b, Vector3 c)
    {
        var d1 = Side(pt, a, b) < 0;
        var d2 = Side(pt, b, c) < 0;
        var d3 = Side(pt, c, a) < 0;
        return d1 == d2 && d2 == d3;
    }

    static float Side(Vector3 p, Vector3 q, Vector3 r) => (p.X - r.X) * (q.Z - r.Z) - (q.X - r.X) * (p.Z - r.Z);
}
