using System.Numerics;
using System.Runtime.InteropServices;

namespace Streethaul.Splines;

/// <summary>A place on a spline: the point, how the spline is turned there, and between which anchors values are blended.</summary>
readonly record struct CurvePlace(float Time, int Span, float Blend, Vector3 Point, Vector3 Right, Vector3 Up, Vector3 Forward);

/// <summary>The cached curve as jobs read it. It must not be kept longer than a job's turn.</summary>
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

    /// <param name="z">Metres from the start, or from the end.</param>
    public CurvePlace At(float z, bool alignToEnd, RotationMode rotationMode)
    {
        var share = (alignToEnd ? Length - z : z) / Length;
        var time = SplineUtilityNative.TimeToFixedTime(distanceMap, timeStep, share, loop);
        var span = SplineUtility.GetSegmentIndex(Segments.Length, time);
        var within = SplineUtility.GetSegmentTime(span, Segments.Length, time);
        var point = loop || share is > 0 and < 1
            ? SplineUtilityNative.GetPositionFast(positionMap, time)
            : SplineUtilityNative.GetPositionExtended(Segments, Length, share);
        var (right, up, forward) = SplineUtilityNative.GetNormal(span, within, alignToEnd, Segments, frames, frameMap, rotationMode);
        return new CurvePlace(time, span, BlendAt(span, within), point, right, up, forward);
    }

    /// <summary>PERF: two powers for every vertex, which streets never need: all their anchors have the same values.</summary>
    float BlendAt(int span, float within)
    {
        ref readonly var from = ref Segments[span - 1];
        ref readonly var to = ref Segments[span];
        var isEven = from.zRot == to.zRot && from.scale == to.scale && from.saddleSkew == to.saddleSkew && from.noise == to.noise;
        return isEven ? 0 : SplineUtilityNative.GetContrastedSegmentTime(Segments, span, within);
    }

    /// <summary>Of the cross-section at a place.</summary>
    public Vector2 ScaleAt(in CurvePlace place, bool withProfile = true)
    {
        var scale = SplineUtilityNative.GetScale(Segments, place.Span, place.Blend);
        return withProfile && !scaleProfile.IsEmpty
            ? scale * Math.Clamp(HermiteUtility.Evaluate(scaleProfile, place.Time), 0, largestProfile)
            : scale;
    }

    public Vector2 SkewAt(in CurvePlace place) => SplineUtilityNative.GetSadleSkew(Segments, place.Span, place.Blend);

    /// <summary>The twist about the forward axis.</summary>
    public Quaternion TwistAt(in CurvePlace place, bool alignToEnd)
    {
        var twist = SplineUtilityNative.GetZRotation(Segments, place.Forward, place.Time, place.Blend);
        return alignToEnd ? twist : Quaternion.Conjugate(twist);
    }

    public float NoiseShareAt(in CurvePlace place) => SplineUtilityNative.GetNoise(Segments, place.Span, place.Blend);

    public float NoiseHeight(Vector3 point, float share) =>
        Noises.IsEmpty ? 0 : NoiseUtility.GetNoiseValue(Noises, point, share, centerAroundZero: true, useYScale: true);

    /// <summary>Lifts and pulls in the sides of a cross-section; the new height already counts for the second step.</summary>
    public static Vector2 Skew(Vector2 offset, Vector2 skew)
    {
        offset.Y += skew.Y * offset.X * offset.X;
        offset.X -= Side(offset.X) * skew.X * offset.Y * offset.Y;
        return offset;
    }

    /// <summary>-1, 0 or 1. The library's own throws for not-a-number.</summary>
    public static float Side(float x) => x > 0 ? 1 : x < 0 ? -1 : 0;
}
