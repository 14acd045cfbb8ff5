namespace Streethaul.Sim;

/// <summary>A curve stored as evenly spaced samples, which is fast enough for every vehicle in every step.</summary>
public sealed class AnimationCurveBlob
{
    readonly float[] sampledValues;
    readonly Vector2 timeRange;

    AnimationCurveBlob(float[] sampledValues, Vector2 timeRange)
    {
        this.sampledValues = sampledValues;
        this.timeRange = timeRange;
    }

    /// <summary>The times of the curve's first and last key.</summary>
    public Vector2 TimeRange => timeRange;

    /// <summary>The curve's first and last key must have different times. A curve without keys is 0 everywhere.</summary>
    public static AnimationCurveBlob Build(Curve curve, int intervalCount)
    {
        var samples = new float[intervalCount + 1];
        if (curve.Keys.Count == 0)
            return new AnimationCurveBlob(samples, Vector2.Zero);
        var first = curve.Keys[0].Time;
        var last = curve.Keys[^1].Time;
        var step = (last - first) / intervalCount;
        // With an interval count of 0 the step is infinite, so the first sample must not use it.
        for (var i = 0; i <= intervalCount; i++)
            samples[i] = curve.Evaluate(i == 0 ? first : first + step * i);
        return new AnimationCurveBlob(samples, new Vector2(first, last));
    }

    public float Evaluate(float time)
    {
        var last = sampledValues.Length - 1;
        if (!(time < timeRange.Y))
            return sampledValues[last];
        var place = (Math.Max(time, timeRange.X) - timeRange.X) / (timeRange.Y - timeRange.X) * last;
        var i = (int)place;
        return i >= last ? sampledValues[last] : sampledValues[i] + (place - i) * (sampledValues[i + 1] - sampledValues[i]);
    }
}
