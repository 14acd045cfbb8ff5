using System.Numerics;
using static Streethaul.Splines.GeneralUtility;

namespace Streethaul.Splines;

/// <summary>
/// Calculations with a spline whose segments are given as an array, so that jobs can call them. Spans are counted from 1: the first one is
/// the curve between the segments 0 and 1.
/// </summary>
public static class SplineUtilityNative
{
    const float NearEnd = 1e-5f;

    // ---- converting a fraction of the length to the curve parameter ----

    /// <summary>Returns the curve parameter at a fraction of the length.</summary>
    public static float TimeToFixedTime(ReadOnlySpan<float> distanceMap, float step, float x, bool loop)
    {
        var index = SplineUtility.GetValidatedTime(x, loop) / step;
        if (!(index <= distanceMap.Length - 1))
            index = distanceMap.Length - 1;
        if (index < 0)
            index = 0;
        var i = Math.Min((int)index, distanceMap.Length - 2);
        return distanceMap[i] + (index - i) * (distanceMap[i + 1] - distanceMap[i]);
    }

    /// <summary>Does the same as <see cref="TimeToFixedTime"/>.</summary>
    public static float FixedTimeToTime(ReadOnlySpan<float> distanceMap, float step, float x, bool loop) =>
        TimeToFixedTime(distanceMap, step, x, loop);

    // ---- positions ----

    public static Vector3 GetPosition(ReadOnlySpan<NativeSegment> records, float time)
    {
        var span = SplineUtility.GetSegmentIndex(records.Length, time);
        return GetSegmentPosition(records, span - 1, SplineUtility.GetSegmentTime(span, records.Length, time));
    }

    public static Vector3 GetSegmentPosition(ReadOnlySpan<NativeSegment> records, int k, float t)
    {
        k = Math.Clamp(k, 0, records.Length - 2);
        ref readonly var from = ref records[k];
        ref readonly var to = ref records[k + 1];
        return BezierUtility.Cubic(from.anchor, from.tangentA, to.tangentB, to.anchor, t);
    }

    /// <summary>Interpolates between sampled points instead of evaluating the curve, which is quicker.</summary>
    public static Vector3 GetPositionFast(ReadOnlySpan<Vector3> positionMap, float time)
    {
        var index = (time < 1 ? Math.Max(time, 0) : 1) * (positionMap.Length - 1);
        var i = Math.Min((int)index, positionMap.Length - 2);
        return Vector3.Lerp(positionMap[i], positionMap[i + 1], index - i);
    }

    /// <summary>Returns a position at or beyond an end. There the spline continues straight.</summary>
    public static Vector3 GetPositionExtended(ReadOnlySpan<NativeSegment> records, float splineLength, float time)
    {
        var k = time >= 1 ? records.Length - 1 : 0;
        var anchor = records[k].anchor;
        var backwards = GetSegmentDirection(records, k);
        if (time < 0)
            return anchor + backwards * (-time * splineLength);
        return time > 1 ? anchor - backwards * ((time - 1) * splineLength) : anchor;
    }

    // ---- directions ----

    /// <summary>The direction of a segment, against the direction of the spline.</summary>
    public static Vector3 GetSegmentDirection(ReadOnlySpan<NativeSegment> records, int k) =>
        Unit(k == 0 ? records[0].tangentB - records[0].anchor : records[k].anchor - records[k].tangentA);

    public static Vector3 GetDirection(ReadOnlySpan<NativeSegment> records, float time)
    {
        if (time <= NearEnd)
            return Unit(records[0].anchor - records[0].tangentB);
        if (time >= 1 - NearEnd)
            return Unit(records[^1].tangentA - records[^1].anchor);
        var span = SplineUtility.GetSegmentIndex(records.Length, time);
        return GetSpanDirection(records, span, SplineUtility.GetSegmentTime(span, records.Length, time));
    }

    static Vector3 GetSpanDirection(ReadOnlySpan<NativeSegment> records, int span, float t)
    {
        ref readonly var from = ref records[span - 1];
        ref readonly var to = ref records[span];
        return BezierUtility.GetDirection(from.anchor, from.tangentA, to.tangentB, to.anchor, t);
    }

    // ---- values that are interpolated between two anchors ----

    /// <summary>Changes an interpolation parameter from 0 to 1 according to the contrast of the two anchors.</summary>
    public static float GetContrastedSegmentTime(ReadOnlySpan<NativeSegment> records, int s, float t) =>
        Contrasted(records[s - 1].contrast, records[s].contrast, t);

    /// <summary>For a negative contrast, the formula has no result at the start of a span. Then this returns 1.</summary>
    internal static float Contrasted(float contrastFrom, float contrastTo, float t)
    {
        double p = contrastFrom + (contrastTo - contrastFrom) * t;
        var rise = Math.Pow(t, p);
        var fall = Math.Pow(Math.Clamp(1 - t, 0, 1), p);
        var share = (float)(rise / (rise + fall));
        return float.IsNaN(share) ? 1 : share;
    }

    public static Vector2 GetSadleSkew(ReadOnlySpan<NativeSegment> records, int s, float c) =>
        0.1f * Vector2.Lerp(records[s - 1].saddleSkew, records[s].saddleSkew, c);

    public static Vector2 GetScale(ReadOnlySpan<NativeSegment> records, int s, float c) =>
        Vector2.Lerp(records[s - 1].scale, records[s].scale, c);

    public static float GetNoise(ReadOnlySpan<NativeSegment> records, int s, float c) =>
        float.Lerp(records[s - 1].noise, records[s].noise, c);

    public static float GetZRotationRadians(ReadOnlySpan<NativeSegment> records, float time, float c)
    {
        var s = SplineUtility.GetSegmentIndex(records.Length, time);
        return Rotations.Radians(float.Lerp(records[s - 1].zRot, records[s].zRot, c));
    }

    /// <param name="direction">The axis of the rotation, as a unit vector.</param>
    public static Quaternion GetZRotation(ReadOnlySpan<NativeSegment> records, Vector3 direction, float time, float c)
    {
        var (sin, cos) = MathF.SinCos(GetZRotationRadians(records, time, c) / 2);
        return new Quaternion(direction * sin, cos);
    }

    // ---- frames ----

    /// <summary>
    /// Returns the directions right, up and forward. For static segments, which all roads have, and for every rotation mode but <see
    /// cref="RotationMode.FOLLOW_SPLINE"/>, they are computed from the curve and the y axis. Otherwise they are read from the stored
    /// frames.
    /// </summary>
    public static (Vector3 Right, Vector3 Up, Vector3 Forward) GetNormal(
        int s,
        float t,
        bool alignToEnd,
        ReadOnlySpan<NativeSegment> records,
        ReadOnlySpan<Vector3> frames,
        ReadOnlySpan<int> frameMap,
        RotationMode rotationMode) =>
        rotationMode != RotationMode.FOLLOW_SPLINE || (records.Length >= 2 && records[s - 1].isStatic)
            ? FrameFromCurve(s, t, alignToEnd, records, rotationMode)
            : StoredFrame(frames[frameMap[s - 1]..frameMap[s]], t, alignToEnd);

    static (Vector3 Right, Vector3 Up, Vector3 Forward) FrameFromCurve(int s, float t, bool alignToEnd, ReadOnlySpan<NativeSegment> records,
        RotationMode rotationMode)
    {
        var forward = EndsIncluded(records, s, t);
        if (rotationMode is RotationMode.LOCK_UPWARDS or RotationMode.LOCK_UPWARDS_KEEP_Z_ROTATION)
            forward = Unit(forward.OnGround());
        if (alignToEnd)
            forward = -forward;
        var right = Unit(Vector3.Cross(Vector3.UnitY, forward));
        return (right, Unit(Vector3.Cross(forward, right)), forward);
    }

    static Vector3 EndsIncluded(ReadOnlySpan<NativeSegment> records, int s, float t)
    {
        if (s <= 1 && t <= NearEnd)
            return Unit(records[0].anchor - records[0].tangentB);
        s = Math.Max(s, 1);
        return t >= 1 - NearEnd && s == records.Length - 1
            ? Unit(records[s].tangentA - records[s].anchor)
            : GetSpanDirection(records, s, t);
    }

    static (Vector3 Right, Vector3 Up, Vector3 Forward) StoredFrame(ReadOnlySpan<Vector3> frames, float t, bool alignToEnd)
    {
        var count = frames.Length / 3;
        if (count == 0)
            return (Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ);
        var j = 3 * (int)((t < 1 ? Math.Max(t, 0) : 1) * (count - 1));
        return alignToEnd ? (-frames[j], frames[j + 1], -frames[j + 2]) : (frames[j], frames[j + 1], frames[j + 2]);
    }

    // ---- the nearest point ----

    /// <summary>Returns -1 if no sample was tested.</summary>
    public static float GetNearestTimeRough(ReadOnlySpan<Vector3> positionMap, Vector3 point, float step, bool ignoreYAxel)
    {
        var nearest = 999999f;
        var best = -1f;
        for (var time = 0f; time < 1; time += step)
        {
            var distance = DistanceAt(positionMap, time, point, ignoreYAxel);
            if (distance < nearest)
            {
                nearest = distance;
                best = time;
            }
        }
        return best;
    }

    public static float GetNearestTime(ReadOnlySpan<Vector3> positionMap, float splineLength, bool loop, Vector3 point,
        int precision, float steps, bool ignoreYAxel)
    {
        var step = NearestSearchStep(splineLength, steps);
        var best = GetNearestTimeRough(positionMap, point, step, ignoreYAxel);
        for (var i = 0; i < precision; i++)
        {
            step /= 1.66f;
            var ahead = SplineUtility.GetValidatedTime(best + step, loop);
            var behind = SplineUtility.GetValidatedTime(best - step, loop);
            best = DistanceAt(positionMap, ahead, point, ignoreYAxel) > DistanceAt(positionMap, behind, point, ignoreYAxel)
                ? behind
                : ahead;
        }
        return best;
    }

    /// <summary>The step between samples. There are at least five, however short the spline is.</summary>
    internal static float NearestSearchStep(float splineLength, float stepsPer100Meter) =>
        Math.Max(Math.Min(100 / splineLength / stepsPer100Meter, 0.2f), 1e-4f);

    static float DistanceAt(ReadOnlySpan<Vector3> positionMap, float time, Vector3 point, bool ignoreYAxel)
    {
        var away = GetPositionFast(positionMap, time) - point;
        return ignoreYAxel ? away.OnGround().Length() : away.Length();
    }

    // ---- converting segments to arrays ----

    public static NativeSegment ToNative(
        Vector3 anchor,
        Vector3 tangentA,
        Vector3 tangentB,
        Quaternion localRotation,
        bool isStatic,
        float length,
        float zPosition,
        float zRotation,
        float contrast,
        float noise,
        Vector2 saddleSkew,
        Vector2 scale) =>
        new(anchor, tangentA, tangentB, localRotation, isStatic)
        {
            length = length,
            zPosition = zPosition,
            zRot = zRotation,
            contrast = contrast,
            noise = noise,
            saddleSkew = saddleSkew,
            scale = scale,
        };

    /// <summary>Positions are converted to the given space, but rotations always stay in the spline's local space.</summary>
    public static void CopyToNativeArray(IReadOnlyList<Segment> segments, Span<NativeSegment> records, Space space)
    {
        if (records.Length < segments.Count)
            throw new ArgumentException($"nativeSegments too small: {records.Length} < {segments.Count}");
        for (var i = 0; i < segments.Count; i++)
        {
            var s = segments[i];
            records[i] = ToNative(s.GetPosition(ControlHandle.ANCHOR, space), s.GetPosition(ControlHandle.TANGENT_A, space),
                s.GetPosition(ControlHandle.TANGENT_B, space), s.LocalRotation, s.IsStatic, s.Length, s.ZPosition, s.ZRotation, s.Contrast,
                s.Noise, s.SaddleSkew, s.Scale);
        }
    }

    public static NativeSegment[] CreateNativeArray(IReadOnlyList<Segment> segments, Space space)
    {
        var records = new NativeSegment[segments.Count];
        CopyToNativeArray(segments, records, space);
        return records;
    }
}
