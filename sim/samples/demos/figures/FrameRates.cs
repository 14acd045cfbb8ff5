namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// Counts how often each frame rate was measured, in steps of 0.1 frames per second. It calculates the mean of the lowest rates.
/// </summary>
sealed class FrameRates
{
    public const int Buckets = 10000;

    readonly int[] counts = new int[Buckets];
    int lowest = int.MaxValue, highest;

    public void Add(float rate)
    {
        var bucket = BucketOf(MathF.Round(rate, 1));
        lowest = Math.Min(lowest, bucket);
        highest = Math.Max(highest, bucket);
        counts[bucket]++;
    }

    public void Clear()
    {
        Array.Clear(counts);
        lowest = int.MaxValue;
        highest = 0;
    }

    /// <summary>
    /// The mean of the lowest rates. It includes at least the given number of rates, and always all that were counted as equal. 0 if fewer
    /// rates were measured.
    /// </summary>
    public float MeanOfLowest(int minimumCount)
    {
        var count = 0;
        long sum = 0;
        for (var bucket = lowest; bucket <= highest; bucket++)
        {
            if (counts[bucket] == 0)
                continue;
            count += counts[bucket];
            sum += (long)bucket * counts[bucket];
            if (count >= minimumCount)
                return (float)sum / count * 0.1f;
        }
        return 0;
    }

    public static int BucketOf(float rate) => !float.IsFinite(rate) ? 0 : (int)Math.Clamp(MathF.Round(rate * 10), 0, Buckets - 1);
}
