using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Which end of this spline is joined with which end of the other.</summary>
public enum JoinType
{
    START_TO_START,
    START_TO_END,
    END_TO_START,
    END_TO_END,
}

/// <summary>
/// Joins, splits and moves whole splines. Only <see cref="ProjectSegmentsToSurface"/> changes the positions of segments in the world.
/// </summary>
public static class WholeSplines
{
    /// <summary>
    /// Moves the segments of the other spline to this one. If the joined ends lie close together, the other spline's end segment is left
    /// out. The other spline isn't destroyed.
    /// </summary>
    public static void Join(this Spline spline, Spline other, JoinType type)
    {
        var atStart = type is JoinType.START_TO_START or JoinType.START_TO_END;
        var fromFirst = type is JoinType.START_TO_START or JoinType.END_TO_START;
        var meeting = spline.segments[atStart ? 0 : ^1];
        var met = other.segments[fromFirst ? 0 : ^1];
        var tolerance = Math.Max(0.5f * meeting.Length, 1);
        var meet = Vector3.Distance(
            meeting.GetPosition(ControlHandle.ANCHOR, Space.World),
            met.GetPosition(ControlHandle.ANCHOR, Space.World)) < tolerance;
        for (var i = meet ? 1 : 0; i < other.SegmentCount; i++)
        {
            var segment = other.segments[fromFirst ? i : other.SegmentCount - 1 - i];
            spline.InsertSegment(atStart ? 0 : spline.SegmentCount, segment);
            if (type is JoinType.START_TO_START or JoinType.END_TO_END)
                segment.SwapTangents();
        }
        spline.MarkCacheDirty();
    }

    /// <summary>Moves all segments after the given one to the new spline, which begins with a copy of that segment.</summary>
    public static void Split(this Spline spline, Spline newSpline, int segmentIndex)
    {
        newSpline.segments.Clear();
        SplineShape.CopyOf(spline.segments[segmentIndex], newSpline, 0);
        for (var i = segmentIndex + 1; i < spline.SegmentCount; i++)
            newSpline.AddSegment(spline.segments[i]);
        spline.segments.RemoveRange(segmentIndex + 1, spline.SegmentCount - segmentIndex - 1);
        if (spline.Transform.Parent is { } parent)
            newSpline.Transform.SetParent(parent);
        spline.MarkCacheDirty();
        newSpline.MarkCacheDirty();
    }

    /// <summary>
    /// Moves the spline's origin to the average of its anchors. The curve and the children of the spline keep their positions.
    /// </summary>
    public static void TransformToCenter(this Spline spline, out Vector3 offset)
    {
        var transform = spline.Transform;
        var before = transform.Position;
        transform.Position = spline.GetCenter(Space.World);
        offset = transform.Position - before;
        if (!Matrix4x4.Invert(transform.World, out var toLocal))
            return;
        var localOffset = Vector3.TransformNormal(offset, toLocal);
        // The loop runs backwards, because the first segment of a closed spline also moves its copy at the end, which must not be moved
        // again.
        for (var i = spline.SegmentCount - 1; i >= 0; i--)
            spline.segments[i].TranslateAnchor(localOffset, Space.Self);
        if (!GeneralUtility.IsZero(offset, 0.001f))
            spline.MarkCacheDirty();
        foreach (var child in transform.Children)
            if (child.Object.Get<SplineObject>() is null or { Type: SplineObjectType.NONE })
                child.Position -= offset;
    }

    /// <summary>Moves each anchor down to the surface below it.</summary>
    public static void ProjectSegmentsToSurface(this Spline spline)
    {
        foreach (var segment in spline.segments)
            segment.ProjectToSurface();
    }
}
