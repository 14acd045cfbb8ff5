using System.Buffers.Text;
using System.Diagnostics;
using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Streethaul.Bench;

/// <summary>
/// The time for which the calling thread has had a processor: other programs on the machine don't count. Windows tells it too
/// coarsely, so there it is the time on the wall.
/// </summary>
static partial class ThreadClock
{
    /// <summary>Milliseconds. What the heartbeat misses beyond it was taken from the thread; less may be chance.</summary>
    const double Doubtful = 4 * Heartbeat.Beat;

    const string QueueOfThread = "/proc/thread-self/schedstat";

    static readonly bool tellsQueue = File.Exists(QueueOfThread);
    static readonly int clock = OperatingSystem.IsMacOS() ? 16 : 3;

    [ThreadStatic] static Heartbeat? heartbeat;
    [ThreadStatic] static (double Time, double Beats) last;
    [ThreadStatic] static double stolen;
    [ThreadStatic] static SafeFileHandle? queue;

    public static double Milliseconds
    {
        get
        {
            if (OperatingSystem.IsWindows() || Read(clock, out var time) != 0)
                return Stopwatch.GetElapsedTime(0).TotalMilliseconds;
            var milliseconds = time.Seconds * 1e3 + time.Nanoseconds / 1e6;
            NoteStolen(milliseconds);
            return milliseconds - stolen;
        }
    }

    /// <summary>
    /// Besides, the milliseconds for which the thread was ready but others had its processor: programs on this machine, or machines
    /// beside this one. Only Linux tells those.
    /// </summary>
    public static (double Own, double Lost) Times
    {
        get
        {
            var own = Milliseconds;
            return (own, Queued() + stolen);
        }
    }

    /// <summary>A virtual machine that is held up doesn't notice it, and books the time to the thread that it was running.</summary>
    static void NoteStolen(double milliseconds)
    {
        heartbeat ??= new Heartbeat();
        if (!heartbeat.IsAlive)
            return;
        var beats = heartbeat.Milliseconds;
        var passed = milliseconds - last.Time;
        var missing = passed - (beats - last.Beats);
        if (last.Time > 0 && missing > Doubtful + passed / 50)
            stolen += missing;
        last = (milliseconds, beats);
    }

    static double Queued()
    {
        if (!tellsQueue)
            return 0;
        queue ??= File.OpenHandle(QueueOfThread);
        Span<byte> text = stackalloc byte[64];
        text = text[..RandomAccess.Read(queue, text, 0)];
        text = text[(text.IndexOf((byte)' ') + 1)..];
        return Utf8Parser.TryParse(text, out long nanoseconds, out _) ? nanoseconds / 1e6 : 0;
    }

    readonly record struct Time(long Seconds, long Nanoseconds);

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int Read(int clock, out Time time);
}
