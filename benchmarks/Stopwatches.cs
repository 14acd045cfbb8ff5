using System.Diagnostics;
using System.Runtime;

namespace Streethaul.Bench;

static class Stopwatches
{
    /// <summary>
    /// Repeats the work until the runtime has compiled it fully, which takes 30 calls and happens in the background.
    /// </summary>
    public static void WarmUp(Action work)
    {
        const int callsBeforeBestCode = 30, most = 60, settledRuns = 3;
        for (int run = 0, settled = 0; run < most && settled < settledRuns; run++)
        {
            var methods = JitInfo.GetCompiledMethodCount();
            work();
            settled = run >= callsBeforeBestCode && methods == JitInfo.GetCompiledMethodCount() ? settled + 1 : 0;
        }
    }

    /// <summary>The median of several runs in milliseconds, after one run to warm up.</summary>
    public static double Median(Action action, int runs = 9)
    {
        action();
        var times = new double[runs];
        for (var i = 0; i < runs; i++)
            times[i] = Once(action);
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
