using System.Diagnostics;

namespace Streethaul.Bench;

/// <summary>One piece of work in a frame, and how its elapsed time was spent, in milliseconds.</summary>
/// <param name="Start">A time stamp of the stopwatch, like <paramref name="End"/>.</param>
/// <param name="Lost">Time in which other programs used this thread's processor.</param>
/// <param name="Sleeping">Time in which the thread waited for others.</param>
readonly record struct Piece(object? By, long Start, long End, double Compiling, double Sleeping, double Lost)
{
    public double Elapsed => (End - Start) * 1e3 / Stopwatch.Frequency;

    /// <summary>Time in which garbage collection stopped all threads. It is known only a tenth of a second later.</summary>
    public double Collecting => CollectorPauses.Between(Start, End);

    /// <summary>The elapsed time without delays by the machine and without the pause for garbage collection.</summary>
    public double Work => Elapsed - Lost - Pause;

    /// <summary>
    /// The pause for garbage collection, without the part that is already in <see cref="Lost"/>. Only a thread that collects itself can
    /// lose time to other programs meanwhile; the others sleep.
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
        $"of {Elapsed:F1} ms: {Collecting:F1} collecting, {Compiling:F1} compiling, {Sleeping:F1} waiting for threads, {Lost:F1} without a processor";
}

/// <summary>
/// What one frame cost the main thread. Times are in milliseconds. Only <see cref="Elapsed"/> includes the time in which the thread was
/// ready but had no processor. Read the others only a tenth of a second after the frame, when all pauses are known.
/// </summary>
record struct FrameCost
{
    double work, roads;
    Piece longest;

    /// <summary>Pieces of work that may include a pause for garbage collection.</summary>
    List<Piece>? doubtful;

    /// <summary>The whole drawing of the frame.</summary>
    public Piece Drawing;

    /// <summary>The delay of the next frame, from when it was due until it began.</summary>
    public Piece Late;

    public double Elapsed;

    /// <summary>Whether roads are being added to the city or removed.</summary>
    public bool RoadsChange;

    /// <summary>Bytes allocated by the main thread.</summary>
    public long Bytes;

    /// <summary>Everything but drawing and pauses for garbage collection.</summary>
    public readonly double Work => work + Sum(static piece => piece.Work);

    /// <summary>The part of the work that adds and removes the traffic's roads.</summary>
    public readonly double Roads => roads + Sum(static piece => FrameCosts.BringsRoads(piece.By) ? piece.Work : 0);

    /// <summary>The piece with the most work, without drawing.</summary>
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
        var milliseconds = piece.Elapsed - piece.Lost;
        Add(piece.By!, milliseconds);
        if (milliseconds > longest.Elapsed - longest.Lost)
            longest = piece;
    }

    readonly double Sum(Func<Piece, double> part) => doubtful?.Sum(part) ?? 0;
}
