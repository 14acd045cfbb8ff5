/*
 * Measures where the ends of an object lie along the spline, finds the closest point for each, and
 * decides for each end separately whether it snaps. The result also carries the measured ends,
 * which SnapData.Stretch needs to move the positions between them.
 */
using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Finds the points on the spline to which the ends of an object are moved.</summary>
public static class SplineObjectSnapping
{
    const float outOfReach = 99999;

    public static SnapData CalculateSnapData(this SplineObject so)
    {
        if (so.meshContainers.Count == 0 || so.meshContainers[0].originMesh is not { } mesh)
            return default;
        var settings = so.SnapSettings;
        var (start, end) = EndsAlongSpline(so, mesh.Bounds);
        var (startPoint, startDistance) = ClosestPoint(so, start);
        var (endPoint, endDistance) = ClosestPoint(so, end);
        // An end snaps only to a point on its own side of the middle, so that both can't collapse
        // onto one point. From 4.8 to 5.8 with a point at 5, the middle is 5.3: only the start
        // snaps, although both ends are within 1.
        var middle = (start + end) / 2;
        return new SnapData
        {
            start = startPoint < middle && startDistance < settings.startSnapDistance,
            end = endPoint > middle && endDistance < settings.endSnapDistance,
            snapStartPoint = startPoint + settings.startSnapOffset,
            snapEndPoint = endPoint + settings.endSnapOffset,
            soStartPoint = start,
            soEndPoint = end,
        };
    }

    static (float Start, float End) EndsAlongSpline(SplineObject so, Bounds mesh)
    {
        var turned = Matrix4x4.CreateScale(so.Transform.LocalScale) * Matrix4x4.CreateFromQuaternion(so.localSplineRotation);
        var center = so.splinePosition.Z + mesh.Transformed(turned).Center.Z;
        // The parents' matrix is used just for the half length, on which its translation has no
        // effect; the center already contains the position.
        var half = mesh.Transformed(SplineObjectUtility.GetCombinedParentMatrixs(so, false)).Extents.Z;
        return (center - half, center + half);
    }

    static (float Point, float Distance) ClosestPoint(SplineObject so, float z)
    {
        var settings = so.SnapSettings;
        if (settings.snapMode == SnapMode.SPLINE_POINT)
            return (settings.snapTargetPoint, MathF.Abs(settings.snapTargetPoint - z));
        var closest = (Point: 0f, Distance: outOfReach);
        if (settings.snapMode != SnapMode.CONTROL_POINTS)
            return closest;
        foreach (var segment in so.splineParent!.segments)
        {
            if (segment.IgnoreSnapping)
                continue;
            // On a spline of length 100, a segment at 30 counts as 70 when measured from the end.
            var point = so.AlignToEnd ? so.splineParent.Length - segment.zPosition : segment.zPosition;
            if (MathF.Abs(point - z) < closest.Distance)
                closest = (point, MathF.Abs(point - z));
        }
        return closest;
    }
}
