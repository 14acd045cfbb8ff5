using System.Numerics;
using static Streethaul.Splines.GeneralUtility;

namespace Streethaul.Splines;

/// <summary>
/// Computes frames along the curve: the directions right, up and forward at many points. Between two segments the frames first follow the
/// curve without twisting. Then the difference to the rotation of the next segment is distributed among them, according to the contrast of
/// both segments.
/// </summary>
static class NormalsJob
{
    public static void Run(NativeSegment[] segments, float resolution, List<Vector3> frames, List<int> frameMap)
    {
        frames.Clear();
        frameMap.Clear();
        frameMap.Add(0);
        for (var k = 0; k + 1 < segments.Length; k++)
        {
            if (!segments[k].isStatic)
                AddSpan(segments, k, resolution, frames);
            frameMap.Add(frames.Count);
        }
    }

    static void AddSpan(NativeSegment[] segments, int k, float resolution, List<Vector3> frames)
    {
        var first = frames.Count;
        var start = k == 0 ? Unit(segments[0].anchor - segments[0].tangentB) : FrameCarrier.DirectionAt(segments, k, 0);
        var carrier = new FrameCarrier(RightOf(segments[k].rotation, start), start);
        carrier.AppendTo(frames);

        var step = FrameCarrier.Step(segments[k].length, resolution);
        for (var t = step; t < 1; t += step)
        {
            var isLast = k == segments.Length - 2 && t + step >= 1;
            carrier.MoveOn(isLast ? Unit(segments[^1].tangentA - segments[^1].anchor) : FrameCarrier.DirectionAt(segments, k, t));
            carrier.AppendTo(frames);
        }
        Untwist(segments, k, frames, first);
    }

    static Vector3 RightOf(Quaternion rotation, Vector3 direction) =>
        Unit(Vector3.Cross(Vector3.Transform(Vector3.UnitY, rotation), direction));

    static void Untwist(NativeSegment[] segments, int k, List<Vector3> frames, int first)
    {
        var end = FrameCarrier.DirectionAt(segments, k, 1);
        var wantedUp = Unit(Vector3.Cross(end, RightOf(segments[k + 1].rotation, end)));
        var angle = SignedAngle(frames[^2], wantedUp, end);
        var count = (frames.Count - first) / 3;
        if (count < 2 || !(MathF.Abs(angle) > Tolerance))
            return;
        for (var j = 0; j < count; j++)
        {
            var share = SplineUtilityNative.Contrasted(segments[k].contrast, segments[k + 1].contrast, j / (float)(count - 1));
            var (sin, cos) = MathF.SinCos(Rotations.Radians(angle) * share);
            var right = frames[first + 3 * j];
            var up = frames[first + 3 * j + 1];
            frames[first + 3 * j] = right * cos + up * sin;
            frames[first + 3 * j + 1] = up * cos - right * sin;
        }
    }
}

/// <summary>
/// Computes frames for splines whose segments rotate all the time. They follow the curve without twisting, and ignore the segments'
/// rotation.
/// </summary>
static class LegacyNormalsJob
{
    public static void Run(NativeSegment[] segments, float resolution, List<Vector3> frames, List<int> frameMap)
    {
        frames.Clear();
        frameMap.Clear();
        frameMap.Add(0);
        var start = FrameCarrier.DirectionAt(segments, 0, 0);
        var carrier = new FrameCarrier(Unit(Vector3.Cross(Vector3.UnitY, start)), start);
        carrier.AppendTo(frames);
        for (var k = 0; k + 1 < segments.Length; k++)
        {
            var step = FrameCarrier.Step(segments[k].length, resolution);
            for (var t = step; t < 1; t += step)
            {
                carrier.MoveOn(FrameCarrier.DirectionAt(segments, k, t));
                carrier.AppendTo(frames);
            }
            frameMap.Add(frames.Count);
        }
    }
}

/// <summary>Moves a frame along a curve without twisting it.</summary>
struct FrameCarrier(Vector3 right, Vector3 forward)
{
    public void MoveOn(Vector3 direction)
    {
        var between = Unit(forward + direction);
        right -= 2 * Vector3.Dot(between, right) * between;
        forward = direction;
    }

    public readonly void AppendTo(List<Vector3> frames)
    {
        frames.Add(right);
        frames.Add(Unit(Vector3.Cross(forward, right)));
        frames.Add(forward);
    }

    public static Vector3 DirectionAt(NativeSegment[] segments, int k, float t) =>
        BezierUtility.GetDirection(segments[k].anchor, segments[k].tangentA, segments[k + 1].tangentB, segments[k + 1].anchor, t);

    /// <summary>The step between two frames, as a curve parameter. There are at least four frames between two segments.</summary>
    public static float Step(float spanLength, float framesPer100Metres) =>
        Math.Clamp(1 / (spanLength / 100 * framesPer100Metres), 1e-5f, 0.25f);
}
