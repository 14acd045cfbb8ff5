using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Streethaul.Bench;

/// <summary>
/// The time for which the calling thread has had a processor: other programs on the machine don't count. Windows tells it too
/// coarsely, so there it is the time on the wall.
/// </summary>
static partial class ThreadClock
{
    static readonly int clock = OperatingSystem.IsMacOS() ? 16 : 3;

    public static double Milliseconds
    {
        get
        {
            if (OperatingSystem.IsWindows() || Read(clock, out var time) != 0) return Stopwatch.GetElapsedTime(0).TotalMilliseconds;
            return time.Seconds * 1e3 + time.Nanoseconds / 1e6;
        }
    }

    readonly record struct Time(long Seconds, long Nanoseconds);

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int Read(int clock, out Time time);
}
