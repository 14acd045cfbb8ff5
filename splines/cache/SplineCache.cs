using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// What is worked out from a spline's segments once per change, as plain data that jobs read. Buffers keep their memory
/// when the sizes stay the same.
/// </summary>
sealed class SplineCache
{
    public const float DefaultResolution = 500, DefaultSamplingSteps = 10, DefaultFrameResolution = 1000;

    /// <summary>Entries of the maps, steps measured between two of them, and frames per 100 metres.</summary>
    public float Resolution = DefaultResolution, SamplingSteps = DefaultSamplingSteps, FrameResolution = DefaultFrameResolution;

    public NativeSegment[] Segments = [];

    /// <summary>As long as the spline's list; layers that don't apply are all zero.</summary>
    public NoiseLayer[] Noises = [];
    public HermiteSegment[] ScaleProfile = [];

    /// <summary>The curve parameter at equal steps of the way.</summary>
    public readonly List<float> DistanceMap = [];

    /// <summary>The curve's points at equal steps of its parameter, in the spline's own space.</summary>
    public readonly List<Vector3> PositionMap = [];

    /// <summary>Right, up and forward in turn; the map tells where a span's frames begin and ends with their number.</summary>
    public readonly List<Vector3> Frames = [];
    public readonly List<int> FrameMap = [];

    public float Length;
    Curve? profileCurve;

    /// <summary>The maps' step in curve parameter.</summary>
    public float TimeStep => Math.Clamp(1 / (Resolution - 1), 1e-5f, 0.1f);

    public void TakeSegments(List<Segment> segments)
    {
        if (Segments.Length != segments.Count)
            Segments = new NativeSegment[segments.Count];
        SplineUtilityNative.CopyToNativeArray(segments, Segments, Space.Self);
    }

    public void TakeNoises(List<NoiseLayer> layers, NoiseGroup group)
    {
        if (Noises.Length != layers.Count)
            Noises = new NoiseLayer[layers.Count];
        for (var i = 0; i < Noises.Length; i++)
            Noises[i] = layers[i].enabled && layers[i].group == group ? layers[i] : default;
    }

    public void TakeScaleProfile(Curve? curve)
    {
        if (profileCurve != curve)
            ScaleProfile = HermiteUtility.ConvertToNative(curve);
        profileCurve = curve;
    }

    public void Measure(List<Segment> segments)
    {
        Length = SplineDataJob.Run(Segments, TimeStep, TimeStep / SamplingSteps, PositionMap, DistanceMap);
        for (var i = 0; i < Segments.Length; i++)
        {
            segments[i].length = Segments[i].length;
            segments[i].zPosition = Segments[i].zPosition;
        }
    }

    public void BuildFrames(bool isDynamic)
    {
        if (isDynamic)
            LegacyNormalsJob.Run(Segments, FrameResolution, Frames, FrameMap);
        else
            NormalsJob.Run(Segments, FrameResolution, Frames, FrameMap);
    }

    public void Dispose()
    {
        Segments = [];
        Noises = [];
        ScaleProfile = [];
        profileCurve = null;
        DistanceMap.Clear();
        PositionMap.Clear();
        Frames.Clear();
        FrameMap.Clear();
    }
}
