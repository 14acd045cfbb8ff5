/*
 * Chooses between bending and following by comparing the box around an object's mesh with the
 * anchors of the spline. The box is first brought into the space of the straightened spline, where
 * only its two ends along z matter. The parts of the spline between them are then collected and
 * tested for lying in one line. Even there, an object that can snap is bent, because snapping
 * stretches it.
 */
using System.Numerics;
using static Streethaul.Splines.GeneralUtility;

namespace Streethaul.Splines;

/// <summary>
/// Tells whether an object must be bent. If it lies beyond an end of the spline or on a straight part, it can be a follower, which takes
/// less time.
/// </summary>
static class AutoType
{
    const float straight = 0.001f, outOfReach = 99999;

    public static SplineObjectType Of(SplineObject so)
    {
        var spline = so.splineParent;
        if (OriginMesh(so) is not { } mesh || spline is null)
        {
            Log.Error($"[Ormveld] Could not find origin mesh on {so.Object.Name} for calculating auto type.");
            return so.Type;
        }
        // The flag places the object by its spline position even if it is a follower now, so the
        // box doesn't depend on its present type.
        var box = mesh.Bounds.Transformed(SplineObjectUtility.GetCombinedParentMatrixs(so, true));
        var start = box.Min.Z;
        var end = box.Max.Z;
        if (end < 0 || start > spline.Length)
            return SplineObjectType.FOLLOWER;

        var touched = Touched(so, spline, start, end, out var nearestAnchor);
        if (touched.Count == 0)
        {
            Log.Error($"[Ormveld] Could not find valid segments for {so.Object.Name}, cant calculate auto type.");
            return so.Type;
        }
        if (!AreInLine(touched, so.AlignToEnd, nearestAnchor))
            return SplineObjectType.DEFORMATION;
        var snap = so.SnapSettings;
        // A distance of zero can't snap, because CalculateSnapData tests for strictly less; one
        // other distance is enough for bending.
        var snaps = snap.snapMode != SnapMode.NONE
            && !(IsZero(snap.startSnapDistance, Tolerance) && IsZero(snap.endSnapDistance, Tolerance));
        return snaps ? SplineObjectType.DEFORMATION : SplineObjectType.FOLLOWER;
    }

    /// <summary>
    /// If there is a container, the components aren't asked, even if its origin mesh is null.
    /// </summary>
    static Mesh? OriginMesh(SplineObject so) =>
        so.meshContainers.Count > 0 ? so.meshContainers[0].originMesh : so.Get<MeshRenderer>()?.Mesh ?? so.Get<MeshCollider>()?.Mesh;

    /// <summary>Returns the segments at both ends of every part of the spline that the object touches.</summary>
    static List<Segment> Touched(SplineObject so, Spline spline, float start, float end, out float nearestAnchor)
    {
        var touched = new List<Segment>();
        nearestAnchor = outOfReach;
        for (var i = 1; i < spline.SegmentCount; i++)
        {
            var last = so.AlignToEnd ? spline.SegmentCount - i : i;
            var a = spline.segments[last - 1];
            var b = spline.segments[last];
            foreach (var segment in (ReadOnlySpan<Segment>)[a, b])
                nearestAnchor = Math.Min(nearestAnchor, Math.Min(MathF.Abs(end - segment.zPosition), MathF.Abs(start - segment.zPosition)));
            // With anchors at 0, 10 and 20, an object from 4 to 12 touches both parts; the anchor
            // at 10 is added once, and nearestAnchor becomes 2.
            if (a.zPosition > end || b.zPosition < start)
                continue;
            if (!touched.Contains(a))
                touched.Add(a);
            if (!touched.Contains(b))
                touched.Add(b);
        }
        return touched;
    }

    static bool AreInLine(List<Segment> touched, bool alignToEnd, float nearestAnchor)
    {
        var first = touched[0];
        var origin = first.GetPosition(ControlHandle.ANCHOR, Space.World);
        var direction = first.GetDirection(Space.World);
        for (var i = 1; i < touched.Count; i++)
        {
            var other = touched[i];
            if (first.interpolationType == InterpolationType.LINE && other.interpolationType == InterpolationType.LINE)
            {
                // Two lines aren't compared by direction. Instead, both ends of the object must be
                // farther from the anchors than a hundredth of the summed lengths: 20 and 30 give
                // 0.5, so a distance of 0.4 means bending.
                if ((first.length + other.length) / 100 >= nearestAnchor)
                    return false;
                continue;
            }
            var anchor = other.GetPosition(ControlHandle.ANCHOR, Space.World);
            // From origin (0, 0, 0) with direction (0, 0, 1), an anchor at (3, 0, 4) is 5 away, so
            // (0, 0, 5) is expected and the test fails.
            var expected = origin + direction * (Vector3.Distance(anchor, origin) * (alignToEnd ? -1 : 1));
            if (!IsEqual(anchor, expected, straight) || !IsEqual(other.GetDirection(Space.World), direction, straight))
                return false;
        }
        return true;
    }
}
