using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// Adds segments to a spline, reverses it, and closes or opens it. The spline's cache isn't rebuilt until the spline is next updated.
/// </summary>
public static class SplineShape
{
    public static Segment CreateSegment(this Spline spline, Vector3 anchorPosition, float tangentADis, float tangentBDis, Space space) =>
        spline.CreateSegment(spline.SegmentCount, anchorPosition, tangentADis, tangentBDis, Quaternion.Identity, space);

    public static Segment CreateSegment(
        this Spline spline,
        Vector3 anchorPosition,
        float tangentADis,
        float tangentBDis,
        Quaternion rotation,
        Space space) =>
        spline.CreateSegment(spline.SegmentCount, anchorPosition, tangentADis, tangentBDis, rotation, space);

    public static Segment CreateSegment(this Spline spline, int index, Vector3 anchorPosition, float tangentADis, float tangentBDis,
        Quaternion rotation, Space space) =>
        Insert(spline, index, new Segment(spline, anchorPosition, tangentADis, tangentBDis, rotation, space, index));

    /// <summary>Creates a segment whose upper side always points upwards in the spline's local space.</summary>
    public static Segment CreateStaticSegment(this Spline spline, Vector3 anchor, Vector3 tangentA, Vector3 tangentB, Space space) =>
        spline.CreateStaticSegment(spline.SegmentCount, anchor, tangentA, tangentB, space);

    public static Segment CreateStaticSegment(
        this Spline spline,
        int index,
        Vector3 anchor,
        Vector3 tangentA,
        Vector3 tangentB,
        Space space) =>
        Insert(spline, index, new Segment(spline, anchor, tangentA, tangentB, space, index));

    static Segment Insert(Spline spline, int index, Segment segment)
    {
        spline.InsertSegment(index, segment);
        return segment;
    }

    /// <summary>Adds a segment on the curve without changing the curve's shape.</summary>
    public static Segment CreateSegmentAutoSmooth(this Spline spline, float time)
    {
        var cut = SmoothTangents.ComputeAutoSmoothData(spline.NativeSegmentsLocal, time);
        spline.segments[cut.index - 1].SetLocalPosition(ControlHandle.TANGENT_A, cut.prevTangentA);
        spline.segments[cut.index].SetLocalPosition(ControlHandle.TANGENT_B, cut.nextTangentB);
        if (spline.Loop && cut.index + 1 == spline.SegmentCount)
            spline.segments[0].SetLocalPosition(ControlHandle.TANGENT_B, cut.nextTangentB);

        Span<Vector3> frame = stackalloc Vector3[3];
        spline.GetNormalNonAlloc(frame, time, Space.Self);
        return spline.CreateSegment(
            cut.index,
            cut.anchor,
            Vector3.Distance(cut.anchor, cut.tangentA),
            Vector3.Distance(cut.anchor, cut.tangentB),
            Rotations.Look(frame[2], frame[1]),
            Space.Self);
    }

    public static void ReverseSegments(this Spline spline)
    {
        spline.segments.Reverse();
        foreach (var segment in spline.segments)
            segment.SwapTangents();
        spline.MarkCacheDirty();
    }

    /// <summary>Doesn't update the copy at the end of a closed spline, because the handles of that one are swapped as well.</summary>
    internal static void SwapTangents(this Segment segment)
    {
        (segment.tangentA, segment.tangentB) = (segment.tangentB, segment.tangentA);
        segment.UpdateRotation();
        segment.MarkDirty();
    }

    /// <param name="modifySegments">If true, also adds or removes the last segment, which is a copy of the first one.</param>
    public static void SetLoop(this Spline spline, bool enable, bool modifySegments)
    {
        if (spline.Loop == enable)
            return;
        spline.Loop = enable;
        if (!modifySegments)
            return;
        if (enable)
        {
            var first = spline.segments[0];
            CopyOf(first, spline, spline.SegmentCount);
            first.UpdateLoopPosition();
            first.UpdateLoopData();
        }
        else
            spline.RemoveSegmentAt(spline.SegmentCount - 1);
        spline.MarkCacheDirty();
    }

    /// <summary>Copies anchor, handles and rotation, but not the values that are interpolated between anchors.</summary>
    internal static Segment CopyOf(Segment segment, Spline into, int index)
    {
        var anchor = segment.GetPosition(ControlHandle.ANCHOR, Space.World);
        return into.CreateSegment(index, anchor, Vector3.Distance(anchor, segment.GetPosition(ControlHandle.TANGENT_A, Space.World)),
            Vector3.Distance(anchor, segment.GetPosition(ControlHandle.TANGENT_B, Space.World)), segment.Rotation, Space.World);
    }
}
