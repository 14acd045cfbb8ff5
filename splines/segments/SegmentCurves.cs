using System.Numerics;
using static Streethaul.Splines.GeneralUtility;

namespace Streethaul.Splines;

/// <summary>Changes segments between straight lines and smooth curves.</summary>
public static class SegmentCurves
{
    const float shortestKept = 0.5f, plainHandle = 3, lineHandle = 0.1f;

    /// <summary>A straight line needs no handles. They are stored, and restored when the segment becomes a curve again.</summary>
    public static void SetInterpolationType(this Segment s, InterpolationType type)
    {
        if (s.splineParent is not { } spline || s.interpolationType == type)
            return;
        if (type == InterpolationType.LINE)
            RememberHandles(s);
        s.interpolationType = type;
        if (spline.SegmentCount == 1)
            return;
        if (type == InterpolationType.SPLINE)
            RecallHandles(s);
        s.MarkDirty();
    }

    static void RememberHandles(Segment s)
    {
        s.oldDisTangentA = s.TangentADistance;
        s.oldDisTangentB = s.TangentBDistance;
        s.oldDirTangentA = (s.tangentA - s.anchor).Normalized();
        s.oldDirTangentB = (s.tangentB - s.anchor).Normalized();
    }

    static void RecallHandles(Segment s)
    {
        var a = s.oldDirTangentA * s.oldDisTangentA;
        var b = s.oldDirTangentB * s.oldDisTangentB;
        var wereTooShort = IsZero(s.oldDirTangentA, Tolerance) || IsZero(s.oldDirTangentB, Tolerance)
            || s.oldDisTangentA < shortestKept || s.oldDisTangentB < shortestKept;
        if (wereTooShort)
        {
            a = Forward(s) * plainHandle;
            b = Forward(s) * -plainHandle;
        }
        s.SetLocalPosition(ControlHandle.TANGENT_A, s.anchor + a);
        s.SetLocalPosition(ControlHandle.TANGENT_B, s.anchor + b);
    }

    static Vector3 Forward(Segment s) => Vector3.Transform(Vector3.UnitZ, s.rotation);

    /// <summary>
    /// Directs the short handles of a straight line towards the next segment. This is done each time the cache is rebuilt. For two
    /// neighbouring lines, it takes several times until the direction is exact.
    /// </summary>
    internal static void UpdateLineOrientation(this Segment s)
    {
        if (s.interpolationType != InterpolationType.LINE || s.splineParent is not { SegmentCount: > 1 } spline)
            return;
        var isLast = s.indexInSpline == spline.SegmentCount - 1;
        var backwards = isLast
            ? spline.segments[s.indexInSpline - 1].tangentA - s.anchor
            : s.anchor - spline.segments[s.indexInSpline + 1].tangentB;
        var handle = backwards.Normalized() * lineHandle;
        s.SetLocalPosition(ControlHandle.TANGENT_A, s.anchor - handle);
        s.SetLocalPosition(ControlHandle.TANGENT_B, s.anchor + handle);
        // Once a closed spline was reversed, the copy at its end may be a line, too. Then it has directed itself.
        s.UpdateLoopPosition();
    }

    // ---- smooth curves ----

    /// <summary>Sets the segment's rotation and handles so that the curve is smooth.</summary>
    public static void ApplyAutoSmooth(this Segment s)
    {
        var previous = s.PrevSegment;
        var next = s.NextSegment;
        s.ApplyAutoSmooth(previous?.anchor ?? Vector3.Zero, previous is not null, next?.anchor ?? Vector3.Zero, next is not null);
        // If this is the last segment of a closed spline, it has to stay a copy of the first one.
        s.splineParent!.segments[0].UpdateLoopPosition();
    }

    public static void ApplyAutoSmooth(this Segment s, Vector3 previousAnchor, bool usePrevious, Vector3 nextAnchor, bool useNext)
    {
        var record = new NativeSegment(s.anchor, s.tangentA, s.tangentB, s.rotation, s.IsStatic);
        var smooth = SmoothTangents.CalculateAutoSmoothSegment(Segment.autoSmoothTension, Segment.autoSmoothRoundness, record,
            previousAnchor, usePrevious, nextAnchor, useNext);
        if (s.IsStatic)
            s.SetTangentDirection(Vector3.Transform(Vector3.UnitZ, smooth.rotation));
        else
            s.LocalRotation = smooth.rotation;
        s.SetLocalPosition(ControlHandle.TANGENT_A, smooth.tangentA);
        s.SetLocalPosition(ControlHandle.TANGENT_B, smooth.tangentB);
    }
}
