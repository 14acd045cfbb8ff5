using System.Numerics;
using System.Runtime.InteropServices;

namespace Streethaul.Splines;

/// <summary>
/// A point on a spline, with the rotation of the curve there. <c>Span</c> is the index of the next segment, and <c>Blend</c> tells how to
/// interpolate values between the previous segment and that one.
/// </summary>
readonly record struct CurvePoint(float Time, int Span, float Blend, Vector3 Point, Vector3 Right, Vector3 Up, Vector3 Forward);

/// <summary>The cached data of a curve in the form that jobs read. It must not be kept after the job has ended.</summary>
readonly ref struct CachedCurve(SplineCache cache, bool loop)
{
    const float largestProfile = 10;

    public readonly ReadOnlySpan<NativeSegment> Segments = cache.Segments;
    public readonly ReadOnlySpan<NoiseLayer> Noises = cache.Noises;
    readonly ReadOnlySpan<HermiteSegment> scaleProfile = cache.ScaleProfile;
    readonly ReadOnlySpan<float> distanceMap = CollectionsMarshal.AsSpan(cache.DistanceMap);
    readonly ReadOnlySpan<Vector3> positionMap = CollectionsMarshal.AsSpan(cache.PositionMap),
        frames = CollectionsMarshal.AsSpan(cache.Frames);
    readonly ReadOnlySpan<int> frameMap = CollectionsMarshal.AsSpan(cache.FrameMap);
    readonly float timeStep = cache.TimeStep;
    public readonly float Length = cache.Length;

    /// <param name="z">Distance in metres from the start, or from the end if <paramref name="alignToEnd"/> is true.</param>
    public CurvePoint At(float z, bool alignToEnd, RotationMode rotationMode)
    {
        var share = (alignToEnd ? Length - z : z) / Length;
        var time = SplineUtilityNative.TimeToFixedTime(distanceMap, timeStep, share, loop);
        var span = SplineUtility.GetSegmentIndex(Segments.Length, time);
        var within = SplineUtility.GetSegmentTime(span, Segments.Length, time);
        var point = loop || share is > 0 and < 1
            ? SplineUtilityNative.GetPositionFast(positionMap, time)
            : SplineUtilityNative.GetPositionExtended(Segments, Length, share);
        var (right, up, forward) = SplineUtilityNative.GetNormal(span, within, alignToEnd, Segments, frames, frameMap, rotationMode);
        return new CurvePoint(time, span, BlendAt(span, within), point, right, up, forward);
    }

    /// <summary>
    /// PERF: the interpolation costs two powers for every vertex. It is skipped if both segments have the same values, as in all streets.
    /// </summary>
    float BlendAt(int span, float within)
    {
        ref readonly var from = ref Segments[span - 1];
        ref readonly var to = ref Segments[span];
        var isEven = from.zRot == to.zRot && from.scale == to.scale && from.saddleSkew == to.saddleSkew && from.noise == to.noise;
        return isEven ? 0 : SplineUtilityNative.GetContrastedSegmentTime(Segments, span, within);
    }

    /// <summary>The scale of the cross-section at this point.</summary>
    public Vector2 ScaleAt(in CurvePoint curvePoint, bool withProfile = true)
    {
        var scale = SplineUtilityNative.GetScale(Segments, curvePoint.Span, curvePoint.Blend);
        return withProfile && !scaleProfile.IsEmpty
            ? scale * Math.Clamp(HermiteUtility.Evaluate(scaleProfile, curvePoint.Time), 0, largestProfile)
            : scale;
    }

    public Vector2 SkewAt(in CurvePoint curvePoint) => SplineUtilityNative.GetSadleSkew(Segments, curvePoint.Span, curvePoint.Blend);

    /// <summary>The rotation about the forward axis.</summary>
    public Quaternion TwistAt(in CurvePoint curvePoint, bool alignToEnd)
    {
        var twist = SplineUtilityNative.GetZRotation(Segments, curvePoint.Forward, curvePoint.Time, curvePoint.Blend);
        return alignToEnd ? twist : Quaternion.Conjugate(twist);
    }

    public float NoiseShareAt(in CurvePoint curvePoint) => SplineUtilityNative.GetNoise(Segments, curvePoint.Span, curvePoint.Blend);

    public float NoiseHeight(Vector3 point, float share) =>
        Noises.IsEmpty ? 0 : NoiseUtility.GetNoiseValue(Noises, point, share, centerAroundZero: true, useYScale: true);

    /// <summary>Bends the sides of a cross-section up and inwards. The second step uses the new height.</summary>
    public static Vector2 Skew(Vector2 offset, Vector2 skew)
    {
        offset.Y += skew.Y * offset.X * offset.X;
        offset.X -= Side(offset.X) * skew.X * offset.Y * offset.Y;
        return offset;
    }

    /// <summary>Returns -1, 0 or 1. Math.Sign can't be used, because it throws an exception for NaN.</summary>
    public static float Side(float x) => x > 0 ? 1 : x < 0 ? -1 : 0;
}
