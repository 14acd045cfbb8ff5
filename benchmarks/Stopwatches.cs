using System.Diagnostics;

namespace Streethaul.Bench;

static class Stopwatches
{
    /// <summary>The middle one of several runs, in milliseconds, after one that warms up.</summary>
    public static double Median(Action action, int runs = 9)
    {
        action();
        var times = new double[runs];
        for (var i = 0; i < runs; i++) times[i] = Once(action);
        Array.Sort(times);
        return times[runs / 2];
    }

    public static double Once(Action action)
    {
        var start = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
