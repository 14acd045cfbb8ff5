namespace Streethaul.Sim;

/// <summary>Curves as samples from time 0 to 1, without interpolation. <see cref="AnimationCurveBlob"/> interpolates.</summary>
public static class BlobCurveUtils
{
    /// <summary>The last sample is one step before time 1.</summary>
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
