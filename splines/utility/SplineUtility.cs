using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// Calculations with curve parameters and handles, and searches. A "time" is the curve parameter from 0 to 1. The parts between two
/// segments, called spans, have equal shares of it. Spans are counted from 1.
/// </summary>
public static class SplineUtility
{
    const int FirstHandleId = 1000;

    // ---- time ----

    /// <summary>The span that contains the time.</summary>
    public static int GetSegmentIndex(int segmentCount, float time)
    {
        var position = (segmentCount - 1) * time;
        return float.IsInfinity(position) ? 1 : Math.Max(Math.Min((int)MathF.Ceiling(position), segmentCount - 1), 1);
    }

    /// <summary>The position of the time within the span, from 0 to 1.</summary>
    public static float GetSegmentTime(int span, int segmentCount, float time) => time > 0 ? (segmentCount - 1) * time - (span - 1) : 0;

    /// <summary>Limits the time to the range from 0 to 1, where NaN becomes 1. If the spline is closed, wraps the time instead.</summary>
    public static float GetValidatedTime(float time, bool loop)
    {
        if (!loop)
            return time < 1 ? Math.Max(time, 0) : 1;
        if (time < 0)
            return 1 - MathF.Abs(time);
        return time > 1 ? time - MathF.Floor(time) : time;
    }

    // ---- distances along the spline, in metres ----

    public static Vector3 GetValidatedPosition(Vector3 splinePosition, float splineLength, bool loop)
    {
        if (!loop)
            return splinePosition;
        var z = splinePosition.Z;
        if (z >= splineLength)
            z -= MathF.Floor(z / splineLength) * splineLength;
        if (z < 0)
            z += MathF.Ceiling(-z / splineLength) * splineLength;
        return splinePosition with { Z = z };
    }

    /// <summary>The distance from the first point to the second. On a closed spline, it is the distance in the shorter direction.</summary>
    public static float GetValidatedZDistance(Vector3 point1, Vector3 point2, float splineLength, bool loop)
    {
        var ahead = GetValidatedPosition(point2, splineLength, loop).Z - GetValidatedPosition(point1, splineLength, loop).Z;
        if (!loop)
            return ahead;
        var shortest = MathF.Abs(ahead) < MathF.Abs(ahead + splineLength) ? ahead : ahead + splineLength;
        return MathF.Abs(shortest) < MathF.Abs(ahead - splineLength) ? shortest : ahead - splineLength;
    }

    // ---- ids of handles ----

    public static int SegmentIndexToControlPointId(int index, ControlHandle handle) => 3 * index + (int)handle + FirstHandleId - 1;

    public static int ControlPointIdToSegmentIndex(int id) => (id - FirstHandleId) / 3;

    public static ControlHandle GetControlHandleType(int id) => id == 0 ? ControlHandle.NONE : (id % 3) switch
    {
        1 => ControlHandle.ANCHOR,
        2 => ControlHandle.TANGENT_A,
        _ => ControlHandle.TANGENT_B,
    };

    public static ControlHandle GetOppositeTangentType(ControlHandle handle) =>
        handle == ControlHandle.TANGENT_A ? ControlHandle.TANGENT_B : ControlHandle.TANGENT_A;

    // ---- searches ----

    public static Spline? GetNearestSpline(
        Vector3 point,
        HashSet<Spline> splines,
        float distanceToBounds,
        out float time,
        out Vector3 nearestPoint) =>
        SplineSearch.Nearest(point, splines, distanceToBounds, out time, out nearestPoint);

    /// <summary>Returns the first spline for which the ray intersects the box around its control points.</summary>
    public static Spline? GetIntersectingSpline(Ray ray, HashSet<Spline> splines) => SplineSearch.Intersecting(ray, splines);

    public static void GetSegmentsAtPointNoAlloc(List<Segment> result, HashSet<Spline> splines, Vector3 worldPoint, float epsilon) =>
        SplineSearch.SegmentsAt(result, splines, worldPoint, epsilon);

    /// <summary>Returns the nearest points of two splines, whose data must be in world space.</summary>
    public static SplineClosestResult GetNearestPoints(NativeSegment[] records1, float length1, NativeSegment[] records2,
        float length2, int precision, float stepsPer100Meter)
    {
        if (records1.Length < 2 || records2.Length < 2)
            throw new ArgumentException("Both splines must contain at least 2 segments.");
        return NearestPointsSplinesJob.Run(records1, length1, records2, length2, stepsPer100Meter, precision);
    }

    /// <summary>Returns the first spline on the transform or its parents.</summary>
    public static Spline? TryFindSpline(Transform? transform)
    {
        for (var level = 0; transform is not null && level < SplineObjectParents.MostLevels; level++, transform = transform.Parent)
            if (transform.Object.Get<Spline>() is { } spline)
                return spline;
        return null;
    }

    /// <summary>Returns the topmost spline among the parents of this one.</summary>
    public static Spline? TryGetParentSpline(Spline spline)
    {
        Spline? found = null;
        var above = spline.Transform.Parent;
        for (var level = 0; above is not null && level < SplineObjectParents.MostLevels; level++, above = above.Parent)
            found = above.Object.Get<Spline>() ?? found;
        return found;
    }

    // ---- creating splines; the colour is for the spline's line, and Color.Clear keeps the default ----

    public static Spline Create(SceneObject o, IReadOnlyList<Vector3> points, Color color, Space space) =>
        SplineCreation.FromPoints(o, points, color, space);

    public static Spline Create(SceneObject o, IReadOnlyList<NativeSegment> records, Color color, Space space) =>
        SplineCreation.FromRecords(o, records, color, space);

    public static Spline Create(SceneObject o, Vector3 anchor1, Vector3 tangentA1, Vector3 tangentB1, Vector3 anchor2,
        Vector3 tangentA2, Vector3 tangentB2, Color color) =>
        SplineCreation.FromPoints(o, [anchor1, tangentA1, tangentB1, anchor2, tangentA2, tangentB2], color, Space.World);

    public static Spline Create(SceneObject o, Vector3 anchor1Pos, float tangentA1Dis, float tangentB1Dis, Quaternion rotation1,
        Vector3 anchor2Pos, float tangentA2Dis, float tangentB2Dis, Quaternion rotation2, Color color)
    {
        var spline = o.Add<Spline>();
        spline.CreateSegment(anchor1Pos, tangentA1Dis, tangentB1Dis, rotation1, Space.World);
        spline.CreateSegment(anchor2Pos, tangentA2Dis, tangentB2Dis, rotation2, Space.World);
        return SplineCreation.Finish(spline, color);
    }

    /// <summary>Returns the part between two times. It always has at least two segments.</summary>
    /// <param name="epsilon">If a cut is nearer to an anchor than this, as a curve parameter, the anchor is used.</param>
    public static List<NativeSegment> CreateSlice(NativeSegment[] records, float startTime, float endTime, float epsilon) =>
        SplineSlice.Cut(records, startTime, endTime, epsilon);

    // ---- smooth curves ----

    public static AutoSmoothData ComputeAutoSmoothData(ReadOnlySpan<NativeSegment> records, float time) =>
        SmoothTangents.ComputeAutoSmoothData(records, time);

    public static Vector3 CalculateAutoSmoothTangent(Vector3 previous, Vector3 current, Vector3 next, float tension) =>
        SmoothTangents.CalculateAutoSmoothTangent(previous, current, next, tension);

    public static NativeSegment CalculateAutoSmoothSegment(
        float tension,
        float roundness,
        NativeSegment record,
        Vector3 prevAnchor,
        bool usePrev,
        Vector3 nextAnchor,
        bool useNext) => SmoothTangents.CalculateAutoSmoothSegment(tension, roundness, record, prevAnchor, usePrev, nextAnchor, useNext);

    /// <summary>Gives all these segments, which have the same anchor, the handles of the first one.</summary>
    public static void AlignTangents(IReadOnlyList<Segment> segments)
    {
        var a = segments[0].GetPosition(ControlHandle.TANGENT_A, Space.World);
        var b = segments[0].GetPosition(ControlHandle.TANGENT_B, Space.World);
        var direction = segments[0].GetDirection(Space.World);
        for (var i = 1; i < segments.Count; i++)
        {
            var isOpposite = Vector3.Dot(direction, segments[i].GetDirection(Space.World)) < 0;
            segments[i].SetPosition(ControlHandle.TANGENT_A, isOpposite ? b : a, Space.World);
            segments[i].SetPosition(ControlHandle.TANGENT_B, isOpposite ? a : b, Space.World);
        }
    }

    public static int GetSegmentLinesCount(
        Vector3 anchorA,
        Vector3 tangentA,
        Vector3 tangentB,
        Vector3 anchorB,
        float segmentLength,
        Camera camera,
        bool skipFrustumCheck) => SpanLines.Count(anchorA, tangentA, tangentB, anchorB, segmentLength, camera, skipFrustumCheck);

    /// <summary>
    /// Returns into how many straight lines the curve between two segments is divided when it is drawn. It is 0 if the curve is out of
    /// view.
    /// </summary>
    public static int GetSegmentLinesCount(Segment segmentFrom, Segment segmentTo, Camera camera, bool skipFrustumCheck) =>
        SpanLines.Count(
            segmentFrom.GetPosition(ControlHandle.ANCHOR, Space.World),
            segmentFrom.GetPosition(ControlHandle.TANGENT_A, Space.World),
            segmentTo.GetPosition(ControlHandle.TANGENT_B, Space.World),
            segmentTo.GetPosition(ControlHandle.ANCHOR, Space.World),
            segmentFrom.Length,
            camera,
            skipFrustumCheck);
}
