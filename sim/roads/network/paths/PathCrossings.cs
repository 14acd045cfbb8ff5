using System.Runtime.InteropServices;

namespace Streethaul.Sim.Roads;

public static partial class PathHelper
{
    const float LeastLengthSquared = 1e-4f;
    const float Margin = 0.01f; // metres, for rounding

    /// <summary>Paths with ends that are closer than this are neighbours, and don't cross. In square metres.</summary>
    const float SharedEndDistanceSquared = 0.1f;

    public static Vector3 GetPathIntersection(Vector3[] points1, Vector3[] points2, float maxProjectDistance = 0) =>
        GetPathIntersection(points1, points2, out _, out _, maxProjectDistance);

    /// <summary>
    /// Finds the first place where two authored paths cross or nearly touch, and the segment of each; zero if there is none.
    /// Unlike the method for lists, it stops if the paths have a common end, unless their first segments cross.
    /// </summary>
    public static Vector3 GetPathIntersection(
        Vector3[] points1,
        Vector3[] points2,
        out int index1,
        out int index2,
        float maxProjectDistance = 0,
        bool flat = false)
    {
        for (index1 = 0; index1 + 1 < points1.Length; index1++)
            for (index2 = 0; index2 + 1 < points2.Length; index2++)
            {
                var a = (Start: points1[index1], End: points1[index1 + 1]);
                var b = (Start: points2[index2], End: points2[index2 + 1]);
                var areFirst = index1 + index2 == 0;

                // PERF: most segments are far apart, and a junction has thousands of pairs of them.
                var reach = maxProjectDistance + Margin;
                if (!areFirst
                    && !(Overlap(a.Start.X, a.End.X, b.Start.X, b.End.X, reach) && Overlap(a.Start.Z, a.End.Z, b.Start.Z, b.End.Z, reach)))
                    continue;
                var crossing = VectorExtensions.GetIntersectionPointCoordinates3DSpaceWithCheckIntersection(
                    a.Start,
                    a.End,
                    b.Start,
                    b.End,
                    flat);
                if (!crossing.IsNone())
                    return crossing;
                if (areFirst && ShareEnd(points1, points2))
                {
                    index1 = index2 = -1;
                    return Vector3.Zero;
                }
                if (index1 == 0 && IsWithin(a.Start, b.Start, b.End))
                    return a.Start;
                if (IsWithin(a.End, b.Start, b.End))
                    return a.End;
                if (IsWithin(b.Start, a.Start, a.End))
                    return b.Start;
                if (IsWithin(b.End, a.Start, a.End))
                    return b.End;
            }
        index1 = index2 = -1;
        return Vector3.Zero;

        bool IsWithin(Vector3 point, Vector3 start, Vector3 end) =>
            Vector3.Distance(point, Math3d.ProjectPointOnLineSegment(start, end, point)) < maxProjectDistance;
    }

    static bool ShareEnd(Vector3[] points1, Vector3[] points2) =>
        Vector3.DistanceSquared(points1[0], points2[0]) < SharedEndDistanceSquared
        || Vector3.DistanceSquared(points1[0], points2[^1]) < SharedEndDistanceSquared
        || Vector3.DistanceSquared(points1[^1], points2[0]) < SharedEndDistanceSquared;

    /// <summary>
    /// Finds the first place where two lines cross or are closer to each other than <paramref name="maxProjectDistance"/>, and the segment
    /// of each; zero if there is none.
    /// </summary>
    public static Vector3 GetPathIntersection(
        List<Vector3>? points1,
        List<Vector3>? points2,
        out int index1,
        out int index2,
        float maxProjectDistance)
    {
        TryGetPathIntersection(
            CollectionsMarshal.AsSpan(points1),
            CollectionsMarshal.AsSpan(points2),
            maxProjectDistance,
            out var point,
            out index1,
            out index2);
        return point;
    }

    /// <summary>Can also return a crossing at the world's origin, because zero doesn't stand for none.</summary>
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
        point = default;
        index1 = index2 = -1;
        return false;
    }

    static bool Overlap(float a1, float a2, float b1, float b2, float reach) =>
        Math.Min(a1, a2) - reach <= Math.Max(b1, b2) && Math.Min(b1, b2) <= Math.Max(a1, a2) + reach;

    static bool Cross(Vector3 a1, Vector3 a2, Vector3 b1, Vector3 b2, out Vector3 point)
    {
        var crossing = VectorExtensions.FindCrossing(a1, a2, b1, b2, flat: false);
        point = crossing.GetValueOrDefault();
        return crossing is not null;
    }

    static bool Touch(Vector3 a1, Vector3 a2, Vector3 b1, Vector3 b2, float reach, out Vector3 point)
    {
        point = a1;
        if (reach <= 0)
            return false;
        if (IsNear(a1, b1, b2, reach))
            return true;
        point = a2;
        if (IsNear(a2, b1, b2, reach))
            return true;
        point = b1;
        if (IsNear(b1, a1, a2, reach))
            return true;
        point = b2;
        return IsNear(b2, a1, a2, reach);
    }

    static bool IsNear(Vector3 point, Vector3 start, Vector3 end, float reach) =>
        IsPointNearSegment(point, start, end, reach * reach, out _);

    /// <summary>The projection is the point of the segment that is nearest to the point as seen from above.</summary>
    public static bool IsPointNearSegment(Vector3 point, Vector3 start, Vector3 end, float sqrMaxDist, out Vector3 projection)
    {
        var segment = end - start;
        var lengthSquared = segment.X * segment.X + segment.Z * segment.Z;
        var toPoint = point - start;
        var along = lengthSquared < LeastLengthSquared
            ? 0
            : Math.Clamp((toPoint.X * segment.X + toPoint.Z * segment.Z) / lengthSquared, 0, 1);
        projection = start + segment * along;
        return Vector3.DistanceSquared(point, projection) <= sqrMaxDist;
    }
}
