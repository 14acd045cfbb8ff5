using System.Buffers.Text;
using System.Diagnostics;
using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Streethaul.Bench;

/// <summary>
/// The processor time of the calling thread, which other programs on the machine don't affect. On Windows that value is too coarse, so
/// elapsed time is used there.
/// </summary>
static partial class ThreadClock
{
    /// <summary>
    /// If the thread's clock gets ahead of the heartbeat by more than this many milliseconds and 2 % of the time since the last reading,
    /// the virtual machine was suspended.
    /// </summary>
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
    /// The thread's processor time, and the time for which it was ready but had no processor, because other programs or virtual machines
    /// used it. Both are in milliseconds. The second is only known on Linux, and 0 elsewhere.
    /// </summary>
    public static (double Own, double Lost) Times
    {
        get
        {
            var own = Milliseconds;
            return (own, Queued() + stolen);
        }
    }

    /// <summary>
    /// Adds up the time for which the virtual machine was suspended. The machine doesn't notice that, and counts this time for the thread
    /// that was running.
    /// </summary>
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
