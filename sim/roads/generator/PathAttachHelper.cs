namespace Streethaul.Sim.Roads;

/// <summary>Calculates the control points that bend a path between two lanes.</summary>
public static partial class PathAttachHelper
{
    /// <summary>
    /// Distance of the inner control points from the ends, for a cubic curve that is almost a quarter circle with radius 1.
    /// </summary>
    const float CircleStretch = 0.55191505f;

    /// <summary>Where a path starts at its first node. Zero for a path without one.</summary>
    public static Vector3 GetSourceAttachPosition(Path path, int laneIndex, bool sourceExternal) =>
        path.SourceTrafficNode?.GetLanePosition(laneIndex, leftLane: sourceExternal) ?? Vector3.Zero;

    /// <summary>Where a path ends at its last node. Zero for a path without one.</summary>
    public static Vector3 GetTargetAttachPosition(Path path, int laneIndex, bool connectedExternal)
    {
        var inverse = !path.InversedSideConnection || path.CanUseInverseConnection ^ path.IsExternal;
        return path.ConnectedTrafficNode?.GetLanePosition(laneIndex, leftLane: connectedExternal != inverse) ?? Vector3.Zero;
    }

    /// <summary>
    /// The corner of a turn that leaves the source in the first direction and arrives at the target in the second. If the two lines pass
    /// each other at different heights, the point between them counts as the corner only if <paramref name="allowClosestPoint"/> is true.
    /// Otherwise they are treated like lines that don't meet.
    /// </summary>
    public static Vector3 GetSplineCornerPoint(Vector3 sourcePoint, Vector3 targetPoint, Vector3 dir, Vector3 dir2, bool allowClosestPoint)
    {
        var meets = VectorExtensions.LineLineIntersection(sourcePoint, dir, targetPoint, dir2, out var corner);
        if (corner.IsNone())
            return CornerHalfway(sourcePoint, targetPoint, dir, dir2);
        corner = Corrected(corner, sourcePoint, targetPoint, dir, dir2);
        return !corner.IsNone() && (meets || allowClosestPoint) ? corner : CornerHalfway(sourcePoint, targetPoint, dir, dir2);
    }

    /// <summary>Removes or moves a corner that would make the path run backwards.</summary>
    static Vector3 Corrected(Vector3 corner, Vector3 sourcePoint, Vector3 targetPoint, Vector3 dir, Vector3 dir2)
    {
        var directionCosine = Vector3.Dot(dir, dir2);
        if (directionCosine < 0.5f)
        {
            var toSource = (sourcePoint - corner).Normalized();
            var fromTarget = (corner - targetPoint).Normalized();
            var bothOnOneSide = Vector3.Dot(toSource, fromTarget) < -0.8f;
            return bothOnOneSide ? Vector3.Zero : corner;
        }
        var across = Vector3.Cross(dir2, Vector3.UnitY);
        var liesBehindSource = Vector3.Dot(dir, (corner - sourcePoint).Normalized()) < -0.8f;
        if (liesBehindSource)
            corner = 2 * ProjectOnTargetLine(corner) - corner;
        if (directionCosine < 0.95f)
            return corner;
        var onTargetLine = ProjectOnTargetLine(corner);
        return onTargetLine + (corner - onTargetLine).Normalized() * (2 * Vector3.Distance(sourcePoint, targetPoint));

        Vector3 ProjectOnTargetLine(Vector3 point) => targetPoint + across * Vector3.Dot(across, point - targetPoint);
    }

    /// <summary>
    /// For lines that don't meet. A line through the middle between both points, at a right angle to the source's direction, meets the
    /// target's line at the corner.
    /// </summary>
    static Vector3 CornerHalfway(Vector3 sourcePoint, Vector3 targetPoint, Vector3 dir, Vector3 dir2)
    {
        VectorExtensions.LineLineIntersection(
            (sourcePoint + targetPoint) / 2,
            Vector3.Cross(Vector3.UnitY, dir),
            targetPoint,
            dir2,
            out var corner);
        return corner;
    }

    /// <summary>The two inner control points of a cubic turn, halfway to its corner.</summary>
    public static (Vector3 First, Vector3 Second) GetSplineTwoCornerPoint(
        Vector3 sourcePoint,
        Vector3 targetPoint,
        Vector3 dir,
        Vector3 dir2,
        bool allowClosestPoint)
    {
        var corner = GetSplineCornerPoint(sourcePoint, targetPoint, dir, dir2, allowClosestPoint);
        return ((sourcePoint + corner) / 2, (targetPoint + corner) / 2);
    }

    /// <summary>
    /// The two inner control points of a cubic arc that bulges to the right of its direction, or to the left for direction -1. A larger
    /// angle, in degrees, makes the arc wider.
    /// </summary>
    public static (Vector3 First, Vector3 Second) GetArcControlPoints(
        Vector3 startPos,
        Vector3 endPos,
        float stretchFactor = 1,
        float angle = 0,
        int direction = 1)
    {
        var offset = endPos - startPos;
        var reference = Angles.Between(offset, Vector3.UnitY) > 1 ? Vector3.UnitY : Vector3.UnitZ;
        var left = Vector3.Cross(offset, reference).Normalized();
        var bulge = offset.Length() * 2 * stretchFactor * direction * CircleStretch;
        return (
            startPos - Vector3.Transform(left, Rotations.Yaw(angle)) * bulge,
            endPos - Vector3.Transform(left, Rotations.Yaw(-angle)) * bulge);
    }
}
