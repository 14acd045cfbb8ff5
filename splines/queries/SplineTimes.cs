namespace Streethaul.Splines;

/// <summary>
/// Converts between the two parameters of a spline, which both run from 0 to 1. A "time" is the curve parameter: the parts between two
/// segments have equal shares of it, whatever their length is. A "fixed time" is a fraction of the length. Methods that return positions
/// need a time.
/// </summary>
public static class SplineTimes
{
    /// <summary>The index of the next segment after this time; at least 1.</summary>
    public static int GetSegment(this Spline spline, float time) => SplineUtility.GetSegmentIndex(spline.SegmentCount, time);

    /// <summary>HACK: the name is wrong. It converts a fixed time to a time, like <see cref="FixedTimeToTime"/>.</summary>
    public static float TimeToFixedTime(this Spline spline, float value) =>
        SplineUtilityNative.TimeToFixedTime(spline.DistanceMap, spline.cache.TimeStep, value, spline.Loop);

    public static float FixedTimeToTime(this Spline spline, float value) => spline.TimeToFixedTime(value);

    // ---- density of the samples ----

    /// <param name="raw">
    /// If true, returns the number of samples. Otherwise returns the step between two of them, as a curve parameter.
    /// </param>
    public static float GetSplineResolution(this Spline spline, bool raw = false) => raw ? spline.cache.Resolution : spline.cache.TimeStep;

    public static void SetSplineResolution(this Spline spline, float value) => Set(spline, ref spline.cache.Resolution, value);

    /// <param name="raw">
    /// If true, returns how many steps are measured between two samples. Otherwise returns the length of such a step, as a curve parameter.
    /// </param>
    public static float GetSamplingStepDistanceMap(this Spline spline, bool raw = false) =>
        raw ? spline.cache.SamplingSteps : spline.cache.TimeStep / spline.cache.SamplingSteps;

    public static void SetSamplingStepDistanceMap(this Spline spline, float value) =>
        Set(spline, ref spline.cache.SamplingSteps, Math.Clamp(value, 3, 1000));

    /// <summary>At how many points of each 100 metres the directions of the spline are stored.</summary>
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
