using System.Diagnostics;

namespace Streethaul.Bench;

/// <summary>What became of the time on the wall while somebody had his part of a frame, in milliseconds.</summary>
/// <param name="Start">A time stamp of the stopwatch, as <paramref name="End"/>.</param>
/// <param name="Lost">Others had this thread's processor.</param>
/// <param name="Sleeping">The thread waited for others.</param>
readonly record struct Piece(object? By, long Start, long End, double Compiling, double Sleeping, double Lost)
{
    public double OnTheWall => (End - Start) * 1e3 / Stopwatch.Frequency;

    /// <summary>Here, or on another thread for which this one had to wait. It is known a tenth of a second later.</summary>
    public double Collecting => CollectorPauses.Between(Start, End);

    /// <summary>All but what the machine is to blame for and the garbage collector's pause, which is a figure of its own.</summary>
    public double Work => OnTheWall - Lost - Pause;

    /// <summary>
    /// As far as the machine didn't draw it out: it can only where this very thread collected, since one that sleeps loses nothing.
    /// </summary>
    public double Pause
    {
        get
        {
            var collecting = Collecting;
            return collecting - Math.Min(Lost, Math.Max(0, collecting - Sleeping));
        }
    }

    public string Causes =>
        $"of {OnTheWall:F1} ms: {Collecting:F1} collecting, {Compiling:F1} compiling, {Sleeping:F1} waiting for threads, {Lost:F1} without a processor";
}

/// <summary>
/// One frame of the main thread, in milliseconds without those in which it was ready and had no processor. Read it a tenth of a second
/// after the frame, when all pauses are known.
/// </summary>
record struct FrameCost
{
    double work, roads;
    Piece longest;

    /// <summary>Those in which the garbage collector may have held up the thread.</summary>
    List<Piece>? doubtful;

    /// <summary>The whole of it.</summary>
    public Piece Drawing;

    /// <summary>From when the frame after this one was due until it began.</summary>
    public Piece Late;

    public double OnTheWall;

    /// <summary>Roads are on their way into the city or out of it.</summary>
    public bool RoadsChange;

    /// <summary>Allocated by the main thread.</summary>
    public long Bytes;

    /// <summary>Everything but the drawing and the garbage collector's pause.</summary>
    public readonly double Work => work + Sum(static piece => piece.Work);

    /// <summary>The part of the work in which the traffic's roads came and went.</summary>
    public readonly double Roads => roads + Sum(static piece => FrameCosts.BringsRoads(piece.By) ? piece.Work : 0);

    /// <summary>The one with the most work, but for the drawing.</summary>
    public readonly Piece Largest => doubtful?.Append(longest).MaxBy(static piece => piece.Work) ?? longest;

    public readonly double Pause => Sum(static piece => piece.Pause) + Drawing.Pause + Late.Collecting;

    public readonly double Whole => Work + Drawing.Work + Pause;

    public void Add(object who, double milliseconds)
    {
        work += milliseconds;
        if (FrameCosts.BringsRoads(who))
            roads += milliseconds;
    }

    public void Add(Piece piece, bool isDoubtful)
    {
        if (isDoubtful)
        {
            (doubtful ??= []).Add(piece);
            return;
        }
        var milliseconds = piece.OnTheWall - piece.Lost;
        Add(piece.By!, milliseconds);
        if (milliseconds > longest.OnTheWall - longest.Lost)
            longest = piece;
    }

    readonly double Sum(Func<Piece, double> part) => doubtful?.Sum(part) ?? 0;
}
