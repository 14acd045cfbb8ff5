/*
 * Finds where two polylines meet by testing each segment of the first against the segments of the
 * second, and stops at the first pair that matches. A pair must pass a cheap box test on X and Z
 * before the exact crossing is tried, and only then the distance between segment ends and the
 * other segment. The result is therefore the earliest match in segment order, not the closest
 * approach.
 */
using System.Runtime.InteropServices;

namespace Streethaul.Sim.Roads;

/// <summary>Measures paths against each other.</summary>
public static class PathHelper
{
    const float LeastLengthSquared = 1e-4f;

    /// <summary>The first place where two lines cross or come within reach of each other, with the stretch of each that does; zero if there is none.</summary>
    public static Vector3 GetPathIntersection(List<Vector3>? points1, List<Vector3>? points2, out int index1, out int index2, float maxProjectDistance)
    {
        // AsSpan turns a null list into an empty span, so a missing line gives the zero point and
        // indices of -1.
        TryGetPathIntersection(CollectionsMarshal.AsSpan(points1), CollectionsMarshal.AsSpan(points2), maxProjectDistance, out var point, out index1, out index2);
        return point;
    }

    /// <summary>The same, and it also tells of a crossing that lies at the world's origin.</summary>
    internal static bool TryGetPathIntersection(ReadOnlySpan<Vector3> points1, ReadOnlySpan<Vector3> points2, float reach,
        out Vector3 point, out int index1, out int index2)
    {
        for (index1 = 0; index1 + 1 < points1.Length; index1++)
            for (index2 = 0; index2 + 1 < points2.Length; index2++)
            {
                var a = (Start: points1[index1], End: points1[index1 + 1]);
                var b = (Start: points2[index2], End: points2[index2 + 1]);
                if (Overlap(a.Start.X, a.End.X, b.Start.X, b.End.X, reach) && Overlap(a.Start.Z, a.End.Z, b.Start.Z, b.End.Z, reach)
                    && (Cross(a.Start, a.End, b.Start, b.End, out point) || Touch(a.Start, a.End, b.Start, b.End, reach, out point)))
                    return true;
            }
        // The loops leave their counters past the last segment, so both are reset to mark that
        // nothing was found.
        point = default;
        index1 = index2 = -1;
        return false;
    }

    static bool Overlap(float a1, float a2, float b1, float b2, float reach) =>
        Math.Min(a1, a2) - reach <= Math.Max(b1, b2) && Math.Min(b1, b2) <= Math.Max(a1, a2) + reach;

    static bool Cross(Vector3 a1, Vector3 a2, Vector3 b1, Vector3 b2, out Vector3 point)
    {
        Vector3? crossing = VectorExtensions.FindCrossing(a1, a2, b1, b2, flat: false);
        point = crossing.GetValueOrDefault();
        return crossing is not null;
    }

    /// <summary>
    /// Tries the four segment ends in turn and returns the first one within reach, so the point is
    /// an end of a segment and not the middle of the gap.
    /// </summary>
    static bool Touch(Vector3 a1, Vector3 a2, Vector3 b1, Vector3 b2, float reach, out Vector3 point)
    {
        point = a1;
        if (reach <= 0) return false;
        if (IsNear(a1, b1, b2, reach)) return true;
        point = a2;
        if (IsNear(a2, b1, b2, reach)) return true;
        point = b1;
        if (IsNear(b1, a1, a2, reach)) return true;
        point = b2;
        return IsNear(b2, a1, a2, reach);
    }

    /// <summary>
    /// The nearest place on the segment is found on X and Z, but the distance includes height. For
    /// a segment from (0,0,0) to (10,0,0) and the point (4,0,3), along is 40 / 100 = 0.4, the
    /// nearest place is (4,0,0) and the squared distance is 9, so a reach of 3 just suffices. A
    /// segment shorter than 0.01 on the ground counts as its start, which avoids dividing by almost
    /// zero.
    /// </summary>
    static bool IsNear(Vector3 point, Vector3 start, Vector3 end, float reach)
    {
        var segment = end - start;
        float lengthSquared = segment.X * segment.X + segment.Z * segment.Z;
        var toPoint = point - start;
        float along = lengthSquared < LeastLengthSquared ? 0 : Math.Clamp((toPoint.X * segment.X + toPoint.Z * segment.Z) / lengthSquared, 0, 1);
        return Vector3.DistanceSquared(point, start + segment * along) <= reach * reach;
    }
}
