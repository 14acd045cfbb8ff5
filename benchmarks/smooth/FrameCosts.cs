using System.Diagnostics;
using System.Runtime;
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Bench;

/// <summary>The time and memory of one part of the game, such as a system or a routine, over many frames.</summary>
sealed class Share
{
    /// <summary>Processor time, without waits.</summary>
    public double Milliseconds;
    public long Bytes;
}

/// <summary>Adds up the pieces of work between <see cref="Begin"/> and <see cref="End"/> of a frame.</summary>
sealed class FrameCosts : IFrameWatch
{
    /// <summary>
    /// Milliseconds. Shorter pieces are measured by elapsed time, because reading the thread's clock takes too long for them.
    /// </summary>
    const double Short = 0.03;

    /// <summary>Sums since <see cref="Forget"/>, by what was passed to <see cref="Done"/>.</summary>
    public readonly Dictionary<object, Share> Shares = [];

    FrameCost frame;
    long frameStart, pieceStart, allocated;
    (double Own, double Lost) times;
    TimeSpan compiled;
    int collections;

    public FrameCosts() => CollectorPauses.Watch();

    public void Forget() => Shares.Clear();

    public void Begin()
    {
        frame = default;
        compiled = JitInfo.GetCompilationTime(currentThread: true);
        collections = GC.CollectionCount(0);
        allocated = GC.GetAllocatedBytesForCurrentThread();
        times = ThreadClock.Times;
        frameStart = pieceStart = Stopwatch.GetTimestamp();
    }

    public void Done(object who)
    {
        var milliseconds = Stopwatch.GetElapsedTime(pieceStart).TotalMilliseconds;
        if (!Shares.TryGetValue(who, out var share))
            share = Shares[who] = new Share();
        share.Bytes += BytesOfPiece();
        if (milliseconds < Short)
        {
            times.Own += milliseconds;
            frame.Add(who, milliseconds);
        }
        else
        {
            milliseconds = AddLongPiece(who);
        }
        share.Milliseconds += milliseconds;
        pieceStart = Stopwatch.GetTimestamp();
    }

    /// <summary>Adds a longer piece of work with its details, and returns its processor time in milliseconds.</summary>
    double AddLongPiece(object who)
    {
        var end = Stopwatch.GetTimestamp();
        var before = times;
        var compiledBefore = compiled;
        var collectionsBefore = collections;
        times = ThreadClock.Times;
        compiled = JitInfo.GetCompilationTime(currentThread: true);
        collections = GC.CollectionCount(0);
        var elapsed = Stopwatch.GetElapsedTime(pieceStart, end).TotalMilliseconds;
        var own = Math.Clamp(times.Own - before.Own, 0, elapsed);
        var lost = Math.Clamp(times.Lost - before.Lost, 0, elapsed);
        var piece = new Piece(
            who,
            pieceStart,
            end,
            (compiled - compiledBefore).TotalMilliseconds,
            Math.Max(0, elapsed - own - lost),
            lost);
        if (who is GameRun.Drawing)
            frame.Drawing = piece;
        else
            frame.Add(piece, isDoubtful: piece.Sleeping > Short || collections > collectionsBefore);
        return own;
    }

    /// <summary>Whether this is the component that requests roads, or a routine that adds or removes them.</summary>
    public static bool BringsRoads(object? who) =>
        who is Type type
        && (type == typeof(TrafficManager)
            || type.DeclaringType == typeof(MapRoads)
            || type.DeclaringType == typeof(RuntimeRoadManagerCustom));

    long BytesOfPiece()
    {
        var bytes = GC.GetAllocatedBytesForCurrentThread() - allocated;
        allocated += bytes;
        frame.Bytes += bytes;
        return bytes;
    }

    public FrameCost End() => frame with { Elapsed = Stopwatch.GetElapsedTime(frameStart).TotalMilliseconds };

    /// <summary>Returns the name of a system or routine. The steps of a routine are named after the method that yields them.</summary>
    public static string NameOf(object? who) => who switch
    {
        Type { Name: ['<', ..] name, DeclaringType: { } owner } => $"{owner.Name}.{name[1..name.IndexOf('>')]}",
        Type type => type.Name,
        _ => who?.ToString() ?? "none",
    };
}
