using System.Diagnostics;

namespace Streethaul.Bench;

/// <summary>
/// Measures how long a random memory access takes. Frames are limited by such accesses, so the same code takes three times as long on a
/// machine whose memory is slow or shared.
/// </summary>
static class MemorySpeed
{
    /// <summary>Size of a cache line, which is always loaded as a whole.</summary>
    const int LineBytes = 64;

    /// <summary>A round has so few reads that other programs interrupt only some rounds, which the median ignores.</summary>
    const int ReadsInRound = 50_000;

    const int Rounds = 41;

    public static void Show()
    {
        foreach (var megabytes in (int[])[4, 64])
            Figures.Tell($"a random read within {megabytes} MB, on this machine at present", NanosecondsWithin(megabytes), "ns");
    }

    static double NanosecondsWithin(int megabytes)
    {
        var next = RandomCircle(megabytes * 1024 * 1024 / LineBytes);
        var at = 0;
        return Figures.Median(Enumerable.Range(0, Rounds).Select(_ => NanosecondsOfRound(next, ref at)).ToArray());
    }

    /// <summary>Returns the time of one read. Each read returns the index of the next one, so the processor can't start it early.</summary>
    static double NanosecondsOfRound(int[] next, ref int at)
    {
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < ReadsInRound; i++)
            at = next[at];
        return Stopwatch.GetElapsedTime(start).TotalNanoseconds / ReadsInRound;
    }

    /// <summary>A random circle through all cache lines, each of which holds the index of the next.</summary>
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
