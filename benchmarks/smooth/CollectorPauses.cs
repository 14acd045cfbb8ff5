using System.Diagnostics;
using System.Diagnostics.Tracing;

namespace Streethaul.Bench;

/// <summary>
/// Records when garbage collection suspended all threads. The runtime's own sum can't be used for each piece of work: a background
/// collection adds its pauses only when it ends, many frames later. Events are exact, but arrive up to a tenth of a second late.
/// </summary>
sealed class CollectorPauses : EventListener
{
    const string Runtime = "Microsoft-Windows-DotNETRuntime", Begins = "GCSuspendEEBegin_V1", Ends = "GCRestartEEEnd_V1";
    const EventKeywords AboutCollections = (EventKeywords)1;

    // Reasons of a suspension. Threads are also suspended when code is replaced, which is no garbage collection.
    const uint ForCollection = 1;
    const uint ForBackgroundCollection = 6;

    static readonly (long Stamp, DateTime Time) now = (Stopwatch.GetTimestamp(), DateTime.UtcNow);
    static readonly CollectorPauses all = new();

    readonly List<(long Start, long End)> pauses = [];
    long start;

    /// <summary>Starts recording. Earlier pauses are unknown.</summary>
    public static void Watch() => _ = all;

    /// <summary>Milliseconds of pauses between two time stamps of the stopwatch.</summary>
    public static double Between(long from, long to)
    {
        long sum = 0;
        lock (all.pauses)
        {
            for (var i = all.pauses.Count - 1; i >= 0 && all.pauses[i].End > from; i--)
                sum += Math.Max(0, Math.Min(to, all.pauses[i].End) - Math.Max(from, all.pauses[i].Start));
        }
        return sum * 1e3 / Stopwatch.Frequency;
    }

    protected override void OnEventSourceCreated(EventSource source)
    {
        if (source.Name == Runtime)
            EnableEvents(source, EventLevel.Informational, AboutCollections);
    }

    protected override void OnEventWritten(EventWrittenEventArgs told)
    {
        if (told.EventName == Begins)
            start = told.Payload![0] is ForCollection or ForBackgroundCollection ? StampOf(told.TimeStamp) : 0;
        if (told.EventName != Ends || start == 0)
            return;
        lock (pauses)
            pauses.Add((start, StampOf(told.TimeStamp)));
        start = 0;
    }

    static long StampOf(DateTime time) => now.Stamp + (time - now.Time).Ticks * (Stopwatch.Frequency / TimeSpan.TicksPerSecond);
}
