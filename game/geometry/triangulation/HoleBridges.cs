using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// Connects holes with their outer ring. The result is one ring that leads from an outer point to the hole, around it, and back to the same
/// point.
/// </summary>
static class HoleBridges
{
    public static List<int> ConnectHolesToOuterPolygon(
        ReadOnlySpan<Vector3> allPoints,
        int outerPolygonSize,
        List<(int start, int count)> holeStartIndices)
    {
        var ring = new List<int>(allPoints.Length + 2 * holeStartIndices.Count);
        for (var i = 0; i < outerPolygonSize; i++)
            ring.Add(i);
        foreach (var (start, count) in holeStartIndices)
        {
            if (!FindInsertionPoint(allPoints, start, count, outerPolygonSize, out var outer, out var first))
            {
                Log.Error("Could not find a valid insertion point for the hole.");
                continue;
            }
            var detour = new List<int>(count + 2);
            for (var i = 0; i <= count; i++)
                detour.Add(start + (first + i) % count);
            detour.Add(outer);
            ring.InsertRange(ring.IndexOf(outer) + 1, detour);
        }
        return ring;
    }

    /// <summary>Finds the first pair of an outer point and a hole's point whose connection crosses no edge.</summary>
    static bool FindInsertionPoint(ReadOnlySpan<Vector3> allPoints, int holeStartIndex, int holeLength, int outerPolygonSize,
        out int intersectionPointIndex, out int holePoint)
    {
        var outer = allPoints[..outerPolygonSize];
        var hole = allPoints.Slice(holeStartIndex, holeLength);
        for (holePoint = 0; holePoint < holeLength; holePoint++)
            for (intersectionPointIndex = 0; intersectionPointIndex < outerPolygonSize; intersectionPointIndex++)
                if (IsClear(outer, intersectionPointIndex, hole[holePoint]) && IsClear(hole, holePoint, outer[intersectionPointIndex]))
                    return true;
        intersectionPointIndex = -1;
        return false;
    }

    /// <summary>
    /// True if the line from a point of the ring to the target crosses no edge of the ring. The two edges at that point aren't tested.
    /// </summary>
    static bool IsClear(ReadOnlySpan<Vector3> ring, int point, Vector3 target)
    {
        for (var i = 0; i < ring.Length; i++)
        {
            var next = (i + 1) % ring.Length;
            if (i != point && next != point && LineMath.LineSegmentsIntersection(ring[point], target, ring[i], ring[next]))
                return false;
        }
        return true;
    }
}
