/*
 * Builds the right, up and forward axes of a spline at a curve time, and uses them to convert
 * rotations between spline space and world space. GetNormalNonAlloc takes local axes from one of
 * two helpers and turns them to world space on request. The rotation converters take a fixed time
 * instead and reach the axes through RotationAt.
 */
using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Computes the rotation of a spline at a point.</summary>
public static class SplineFrames
{
    /// <summary>Writes the directions right, up and forward to <paramref name="normals"/>.</summary>
    public static void GetNormalNonAlloc(this Spline spline, Span<Vector3> normals, float time, Space space,
        RotationMode rotationMode = RotationMode.FOLLOW_SPLINE)
    {
        // A single segment has no neighbour to interpolate with; TwistedFrame would read
        // segments[1], which doesn't exist then.
        var (right, up, forward) = spline.SegmentCount == 1 ? FrameOfSingleSegment(spline) : TwistedFrame(spline, time, rotationMode);
        if (space == Space.World)
        {
            var rotation = spline.Transform.Rotation;
            right = Vector3.Transform(right, rotation);
            up = Vector3.Transform(up, rotation);
            forward = Vector3.Transform(forward, rotation);
        }
        // This happens when a single segment points straight up: the cross product is then zero
        // and gives no usable right.
        if (GeneralUtility.IsEqual(forward, up, GeneralUtility.Tolerance))
        {
            right = Vector3.UnitX;
            up = Vector3.UnitY;
            forward = Vector3.UnitZ;
        }
        normals[0] = right;
        normals[1] = up;
        normals[2] = forward;
    }

    static (Vector3 Right, Vector3 Up, Vector3 Forward) FrameOfSingleSegment(Spline spline)
    {
        var forward = spline.segments[0].GetDirection(Space.Self);
        return (Vector3.Cross(Vector3.UnitY, forward).Normalized(), Vector3.UnitY, forward);
    }

    static (Vector3 Right, Vector3 Up, Vector3 Forward) TwistedFrame(Spline spline, float time, RotationMode rotationMode)
    {
        var span = spline.GetSegment(time);
        var (right, up, forward) = SplineUtilityNative.GetNormal(span, SplineUtility.GetSegmentTime(span, spline.SegmentCount, time), false,
            spline.NativeSegmentsLocal, spline.NormalsLocal, spline.NormalsMapLocal, rotationMode);
        // Forward is the axis of the turn, so only right and up change. With forward along z, a
        // twist of 90 degrees turns right from +x to -y and up from +y to +x.
        var twist = Quaternion.CreateFromAxisAngle(forward, -spline.GetZRotationDegrees(time));
        return (Vector3.Transform(right, twist), Vector3.Transform(up, twist), forward);
    }

    /// <summary>Returns the twist at a point. HACK: it is in radians, although the name says degrees. Callers rely on it.</summary>
    public static float GetZRotationDegrees(this Spline spline, float time)
    {
        var span = spline.GetSegment(time);
        var from = spline.segments[span - 1];
        var to = spline.segments[span];
        var share = SplineUtilityNative.Contrasted(
            from.Contrast,
            to.Contrast,
            SplineUtility.GetSegmentTime(span, spline.SegmentCount, time));
        // The angles are mixed as plain numbers, not by the shortest way: a share of 0.5 between
        // 350 and 10 gives 180 degrees.
        return Rotations.Radians(float.Lerp(from.ZRotation, to.ZRotation, share));
    }

    public static Quaternion SplineRotationToWorldRotation(this Spline spline, Quaternion rotation, float fixedTime) =>
        spline.RotationAt(fixedTime) * rotation;

    /// <summary>
    /// Undoes SplineRotationToWorldRotation if fixedTime is the same. The inverse must stay on the
    /// left, because the order of quaternion products matters.
    /// </summary>
    public static Quaternion WorldRotationToSplineRotation(this Spline spline, Quaternion rotation, float fixedTime) =>
        Quaternion.Inverse(spline.RotationAt(fixedTime)) * rotation;

    static Quaternion RotationAt(this Spline spline, float fixedTime)
    {
        Span<Vector3> frame = stackalloc Vector3[3];
        spline.GetNormalNonAlloc(frame, spline.FixedTimeToTime(fixedTime), Space.World);
        return Rotations.Look(frame[2], frame[1]);
    }
}
