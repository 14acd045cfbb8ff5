using System.Diagnostics;

namespace Streethaul.Bench;

/// <summary>
/// How long a read takes that nothing can foresee. A frame is bound by such reads, so the same code takes three times as long on a machine
/// whose memory is slow or shared.
/// </summary>
static class MemorySpeed
{
    /// <summary>The cache hands over this many bytes at once.</summary>
    const int LineBytes = 64;

    /// <summary>So few that a round seldom waits for another program, and so many rounds that it doesn't matter if some do.</summary>
    const int Reads = 50_000, Rounds = 41;

    public static void Show()
    {
        foreach (var megabytes in (int[])[4, 64])
            Figures.Tell($"a random read within {megabytes} MB, on this machine and now", NanosecondsWithin(megabytes), "ns");
    }

    static double NanosecondsWithin(int megabytes)
    {
        var next = RandomCircle(megabytes * 1024 * 1024 / LineBytes);
        var at = 0;
        return Figures.Median(Enumerable.Range(0, Rounds).Select(_ => NanosecondsOfRound(next, ref at)).ToArray());
    }

    /// <summary>Each read says where the next one is, so the processor can't begin it early. The next round goes on from there.</summary>
    static double NanosecondsOfRound(int[] next, ref int at)
    {
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < Reads; i++)
            at = next[at];
        return Stopwatch.GetElapsedTime(start).TotalNanoseconds / Reads;
    }

    /// <summary>One circle through all lines of the cache, each of which holds the index of the next one.</summary>
    static int[] RandomCircle(int lines)
    {
        const int IntsInLine = LineBytes / sizeof(int);
        var order = Enumerable.Range(0, lines).ToArray();
        new Random(1).Shuffle(order);
        var next = new int[lines * IntsInLine];
        for (var i = 0; i < lines; i++)
            next[order[i] * IntsInLine] = order[(i + 1) % lines] * IntsInLine;
        return next;
    }
}
