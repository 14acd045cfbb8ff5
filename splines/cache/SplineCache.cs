using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// Data that is computed from the segments of a spline when they change, in the form that jobs read. Arrays are used again if their size
/// doesn't change.
/// </summary>
sealed class SplineCache
{
    public const float DefaultResolution = 500, DefaultSamplingSteps = 10, DefaultFrameResolution = 1000;

    /// <summary>The number of entries in each map, however long the spline is.</summary>
    public float Resolution = DefaultResolution;

    /// <summary>How many points are measured between two entries of a map.</summary>
    public float SamplingSteps = DefaultSamplingSteps;

    /// <summary>The number of frames for each 100 metres.</summary>
    public float FrameResolution = DefaultFrameResolution;

    public NativeSegment[] Segments = [];

    /// <summary>One entry for each noise layer of the spline. Layers that aren't used are all zero.</summary>
    public NoiseLayer[] Noises = [];
    public HermiteSegment[] ScaleProfile = [];

    /// <summary>The curve parameter at equal distances along the curve.</summary>
    public readonly List<float> DistanceMap = [];

    /// <summary>The position of the curve at equal steps of its parameter, in the spline's local space.</summary>
    public readonly List<Vector3> PositionMap = [];

    /// <summary>The directions right, up and forward for each frame, one after the other.</summary>
    public readonly List<Vector3> Frames = [];

    /// <summary>For each segment, the index at which its frames begin. The last entry is the length of <see cref="Frames"/>.</summary>
    public readonly List<int> FrameMap = [];

    public float Length;
    Curve? profileCurve;

    /// <summary>The step between two map entries, as a curve parameter.</summary>
    public float TimeStep => Math.Clamp(1 / (Resolution - 1), 1e-5f, 0.1f);

    public void UpdateSegments(List<Segment> segments)
    {
        if (Segments.Length != segments.Count)
            Segments = new NativeSegment[segments.Count];
        SplineUtilityNative.CopyToNativeArray(segments, Segments, Space.Self);
    }

    public void UpdateNoises(List<NoiseLayer> layers, NoiseGroup group)
    {
        if (Noises.Length != layers.Count)
            Noises = new NoiseLayer[layers.Count];
        for (var i = 0; i < Noises.Length; i++)
            Noises[i] = layers[i].enabled && layers[i].group == group ? layers[i] : default;
    }

    public void UpdateScaleProfile(Curve? curve)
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
