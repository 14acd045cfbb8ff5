using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// Converts between world space and spline space. In spline space, z is the distance along the spline, x the distance to its right, and y
/// the height above it, all in metres.
/// </summary>
public static class SplineSpace
{
    /// <param name="canExtend">If true, points beyond the ends get a z below 0 or above the spline's length.</param>
    public static Vector3 WorldPositionToSplinePosition(
        this Spline spline,
        Vector3 worldPosition,
        int precision,
        float steps,
        bool canExtend)
    {
        if (spline.SegmentCount == 1)
            return worldPosition;
        var nearest = spline.GetNearestPointFixedTime(worldPosition, out var fixedTime, precision, steps);
        var time = spline.GetNearestTime(worldPosition, precision, steps);
        var beyond = 0f;
        if (canExtend && !spline.Loop)
            beyond = DistanceBeyondEnds(spline, worldPosition, Vector3.Distance(worldPosition, nearest), ref time, ref fixedTime);

        Span<Vector3> frame = stackalloc Vector3[3];
        spline.GetNormalNonAlloc(frame, time, Space.World);
        var origin = spline.GetPosition(Math.Clamp(time, 0, 1));
        var scale = spline.Transform.LocalScale;
        return new Vector3(Vector3.Dot(worldPosition - origin, frame[0]) / scale.X, Vector3.Dot(worldPosition - origin, frame[1]) / scale.Y,
            beyond + spline.Length * fixedTime);
    }

    /// <summary>
    /// Returns how far the point lies beyond an end, along the straight continuation of the spline. It is negative before the start, and 0
    /// if the spline itself is nearer.
    /// </summary>
    static float DistanceBeyondEnds(Spline spline, Vector3 point, float toSpline, ref float time, ref float fixedTime)
    {
        var first = spline.segments[0];
        var last = spline.segments[^1];
        var start = first.GetPosition(ControlHandle.ANCHOR, Space.World);
        var end = last.GetPosition(ControlHandle.ANCHOR, Space.World);
        var before = LineUtility.GetNearestPoint(start, -first.GetDirection(Space.World), point, out var distanceBefore);
        var after = LineUtility.GetNearestPoint(end, last.GetDirection(Space.World), point, out var distanceAfter);
        var toBefore = Vector3.Distance(point, before);
        var toAfter = Vector3.Distance(point, after);
        if (time == 0 || (toBefore < toAfter && toBefore < toSpline && distanceBefore >= 0))
        {
            time = 0;
            fixedTime = 0;
            return -Vector3.Distance(before, start);
        }
        if (time != 1 && !(toBefore > toAfter && toAfter < toSpline && distanceAfter >= 0))
            return 0;
        time = 1;
        fixedTime = 1;
        return Vector3.Distance(after, end);
    }

    public static Vector3 SplinePositionToWorldPosition(this Spline spline, Vector3 splinePosition) =>
        spline.SplinePositionToWorldPosition(
            splinePosition,
            spline.Transform,
            Matrix4x4.Identity,
            alignToEnd: false,
            RotationMode.FOLLOW_SPLINE);

    /// <param name="parentTransform">
    /// Converts the result to world space. If it is null, the result stays in the space of <paramref name="splinePosition"/>.
    /// </param>
    /// <param name="matrix">The matrix from the space of <paramref name="splinePosition"/> to spline space.</param>
    public static Vector3 SplinePositionToWorldPosition(
        this Spline spline,
        Vector3 splinePosition,
        Transform? parentTransform,
        in Matrix4x4 matrix,
        bool alignToEnd,
        RotationMode rotationMode)
    {
        var placed = PlacedPoint.Of(
            new CachedCurve(spline.cache, spline.Loop),
            Vector3.Transform(splinePosition, matrix),
            alignToEnd,
            rotationMode).Point;
        if (!matrix.IsIdentity && Matrix4x4.Invert(matrix, out var back))
            placed = Vector3.Transform(placed, back);
        return parentTransform?.ToWorld(placed) ?? placed;
    }
}
