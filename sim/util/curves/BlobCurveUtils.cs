namespace Streethaul.Sim;

/// <summary>
/// Curves as plain samples over a time from 0 to 1, read step by step. <see cref="AnimationCurveBlob"/> is the one that interpolates.
/// </summary>
public static class BlobCurveUtils
{
    /// <summary>The last sample is taken one step before the end.</summary>
    public static float[] GenerateCurveArray(Curve curve, int stepCount)
    {
        var values = new float[stepCount];
        for (var i = 0; i < stepCount; i++)
            values[i] = curve.Evaluate((float)i / stepCount);
        return values;
    }

    public static float Evaluate(ReadOnlySpan<float> values, float time)
    {
        var last = values.Length - 1;
        return values[Math.Max(0, Math.Min(HashMapHelper.ToCell(MathF.Floor(last * time)), last))];
    }
}
