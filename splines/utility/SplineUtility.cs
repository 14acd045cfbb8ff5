using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// The parameters of a spline and the numbers of its handles. A time runs from 0 to 1 with an equal share for every span
/// between two segments; spans are counted from 1.
/// </summary>
public static class SplineUtility
{
    const int FirstHandleId = 1000;

    // ---- time ----

    /// <summary>The span that a time lies in.</summary>
    public static int GetSegmentIndex(int segmentCount, float time)
    {
        var place = (segmentCount - 1) * time;
        return float.IsInfinity(place) ? 1 : Math.Max(Math.Min((int)MathF.Ceiling(place), segmentCount - 1), 1);
    }

    /// <summary>How far into the span the time lies, 0 to 1.</summary>
    public static float GetSegmentTime(int span, int segmentCount, float time) => time > 0 ? (segmentCount - 1) * time - (span - 1) : 0;

    /// <summary>Wraps on a loop, else stops at the ends. Not-a-number counts as the end.</summary>
    public static float GetValidatedTime(float time, bool loop)
    {
        if (!loop) return time < 1 ? Math.Max(time, 0) : 1;
        if (time < 0) return 1 - MathF.Abs(time);
        return time > 1 ? time - MathF.Floor(time) : time;
    }

    // ---- metres along the spline ----

    public static Vector3 GetValidatedPosition(Vector3 splinePosition, float splineLength, bool loop)
    {
        if (!loop) return splinePosition;
        var z = splinePosition.Z;
        if (z >= splineLength) z -= MathF.Floor(z / splineLength) * splineLength;
        if (z < 0) z += MathF.Ceiling(-z / splineLength) * splineLength;
        return splinePosition with { Z = z };
    }

    /// <summary>From the first point to the second, on a loop the shorter way round.</summary>
    public static float GetValidatedZDistance(Vector3 point1, Vector3 point2, float splineLength, bool loop)
    {
        var ahead = GetValidatedPosition(point2, splineLength, loop).Z - GetValidatedPosition(point1, splineLength, loop).Z;
        if (!loop) return ahead;
        var shortest = MathF.Abs(ahead) < MathF.Abs(ahead + splineLength) ? ahead : ahead + splineLength;
        return MathF.Abs(shortest) < MathF.Abs(ahead - splineLength) ? shortest : ahead - splineLength;
    }

    // ---- numbers of handles ----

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

    public static Spline? GetNearestSpline(Vector3 point, HashSet<Spline> splines, float distanceToBounds, out float time, out Vector3 nearestPoint) =>
        SplineSearch.Nearest(point, splines, distanceToBounds, out time, out nearestPoint);

    /// <summary>The first spline whose box of control points the ray hits.</summary>
    public static Spline? GetIntersectingSpline(Ray ray, HashSet<Spline> splines) => SplineSearch.Intersecting(ray, splines);

    public static void GetSegmentsAtPointNoAlloc(List<Segment> result, HashSet<Spline> splines, Vector3 worldPoint, float epsilon) =>
        SplineSearch.SegmentsAt(result, splines, worldPoint, epsilon);

    /// <summary>The closest pair of points of two splines given in the world.</summary>
    public static SplineClosestResult GetNearestPoints(NativeSegment[] records1, float length1, NativeSegment[] records2, float length2, int precision, float stepsPer100Meter)
    {
        if (records1.Length < 2 || records2.Length < 2) throw new ArgumentException("Both splines must contain at least 2 segments.");
        return NearestPointsSplinesJob.Run(records1, length1, records2, length2, stepsPer100Meter, precision);
    }

    /// <summary>The first spline on the transform or above it.</summary>
    public static Spline? TryFindSpline(Transform? transform)
    {
        for (var level = 0; transform is not null && level < SplineObjectParents.MostLevels; level++, transform = transform.Parent)
            if (transform.Object.Get<Spline>() is { } spline) return spline;
        return null;
    }

    /// <summary>The farthest spline above this one.</summary>
    public static Spline? TryGetParentSpline(Spline spline)
    {
        var (found, above) = ((Spline?)null, spline.Transform.Parent);
        for (var level = 0; above is not null && level < SplineObjectParents.MostLevels; level++, above = above.Parent)
            found = above.Object.Get<Spline>() ?? found;
        return found;
    }
}
