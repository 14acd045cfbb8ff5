namespace Streethaul.Splines;

/// <summary>
/// The two parameters of a spline. A time is the curve's own: every span between two segments has the same share. A fixed
/// time is the share of the way. Positions want a time.
/// </summary>
public static class SplineTimes
{
    /// <summary>The span that a time lies in, counted from 1.</summary>
    public static int GetSegment(this Spline spline, float time) => SplineUtility.GetSegmentIndex(spline.SegmentCount, time);

    /// <summary>Takes a fixed time and gives the time there, as <see cref="FixedTimeToTime"/> does.</summary>
    public static float TimeToFixedTime(this Spline spline, float value) =>
        SplineUtilityNative.TimeToFixedTime(spline.DistanceMap, spline.cache.TimeStep, value, spline.Loop);

    public static float FixedTimeToTime(this Spline spline, float value) => spline.TimeToFixedTime(value);

    // ---- how finely the spline is sampled ----

    /// <param name="raw">The number of samples in place of the step between them.</param>
    public static float GetSplineResolution(this Spline spline, bool raw = false) => raw ? spline.cache.Resolution : spline.cache.TimeStep;

    public static void SetSplineResolution(this Spline spline, float value) => Set(spline, ref spline.cache.Resolution, value);

    /// <param name="raw">The number of steps measured between two samples in place of the step itself.</param>
    public static float GetSamplingStepDistanceMap(this Spline spline, bool raw = false) =>
        raw ? spline.cache.SamplingSteps : spline.cache.TimeStep / spline.cache.SamplingSteps;

    public static void SetSamplingStepDistanceMap(this Spline spline, float value) =>
        Set(spline, ref spline.cache.SamplingSteps, Math.Clamp(value, 3, 1000));

    /// <summary>Frames per 100 metres.</summary>
    public static float GetNormalResolution(this Spline spline) => spline.cache.FrameResolution;

    public static void SetResolutionNormal(this Spline spline, float value) => Set(spline, ref spline.cache.FrameResolution, value);

    static void Set(Spline spline, ref float stored, float value)
    {
        if (GeneralUtility.IsEqual(stored, value, GeneralUtility.Tolerance))
            return;
        stored = value;
        spline.MarkCacheDirty();
    }
}
