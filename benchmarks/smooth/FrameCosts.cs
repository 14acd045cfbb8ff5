using System.Diagnostics;
using System.Runtime;
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Bench;

/// <summary>What somebody took over many frames.</summary>
sealed class Share
{
    public double Milliseconds;
    public long Bytes;
}

/// <summary>Adds up the pieces of a frame between <see cref="Begin"/> and <see cref="End"/>.</summary>
sealed class FrameCosts : IFrameWatch
{
    /// <summary>Milliseconds. Asking for the thread's own time costs more than most pieces do, so shorter ones go by the wall.</summary>
    const double Short = 0.03;

    /// <summary>Since <see cref="Forget"/>, by who took it.</summary>
    public readonly Dictionary<object, Share> Shares = [];

    FrameCost frame;
    long frameStart, pieceStart, allocated;
    (double Own, double Lost) times;
    TimeSpan paused, compiled;

    public void Forget() => Shares.Clear();

    public void Begin()
    {
        frame = default;
        (paused, compiled) = (GC.GetTotalPauseDuration(), JitInfo.GetCompilationTime(currentThread: true));
        (allocated, times) = (GC.GetAllocatedBytesForCurrentThread(), ThreadClock.Times);
        frameStart = pieceStart = Stopwatch.GetTimestamp();
    }

    public void Done(object who)
    {
        var milliseconds = Stopwatch.GetElapsedTime(pieceStart).TotalMilliseconds;
        if (milliseconds < Short) times.Own += milliseconds;
        else milliseconds = LookInto(who, milliseconds);
        if (who is not GameRun.Drawing) frame.Work += milliseconds;
        if (BringsRoads(who)) frame.Roads += milliseconds;
        if (!Shares.TryGetValue(who, out var share)) share = Shares[who] = new Share();
        share.Milliseconds += milliseconds;
        share.Bytes += BytesOfPiece();
        pieceStart = Stopwatch.GetTimestamp();
    }

    /// <summary>The milliseconds of work in it.</summary>
    double LookInto(object who, double onTheWall)
    {
        var (before, pausedUntilNow, compiledUntilNow) = (times, GC.GetTotalPauseDuration(), JitInfo.GetCompilationTime(currentThread: true));
        times = ThreadClock.Times;
        var (own, lost) = (Math.Clamp(times.Own - before.Own, 0, onTheWall), Math.Clamp(times.Lost - before.Lost, 0, onTheWall));
        var piece = new Piece(who, onTheWall, Math.Min((pausedUntilNow - paused).TotalMilliseconds, onTheWall),
            (compiledUntilNow - compiled).TotalMilliseconds, Math.Max(0, onTheWall - own - lost), lost);
        (paused, compiled) = (pausedUntilNow, compiledUntilNow);
        frame.Pause += piece.Pause;
        if (who is GameRun.Drawing) frame.Drawing = piece;
        else if (piece.Work > frame.Largest.Work) frame.Largest = piece;
        return piece.Work;
    }

    /// <summary>Whoever asks for roads, and the routines that add them and take them away.</summary>
    static bool BringsRoads(object who) =>
        who is Type type && (type == typeof(TrafficManager) || type.DeclaringType == typeof(MapRoads) || type.DeclaringType == typeof(RuntimeRoadManagerCustom));

    long BytesOfPiece()
    {
        var bytes = GC.GetAllocatedBytesForCurrentThread() - allocated;
        allocated += bytes;
        frame.Bytes += bytes;
        return bytes;
    }

    public FrameCost End() => frame with { OnTheWall = Stopwatch.GetElapsedTime(frameStart).TotalMilliseconds };

    /// <summary>The steps of a routine are named after the method that yields them.</summary>
    public static string NameOf(object? who) => who switch
    {
        Type { Name: ['<', ..] name, DeclaringType: { } owner } => $"{owner.Name}.{name[1..name.IndexOf('>')]}",
        Type type => type.Name,
        _ => who?.ToString() ?? "nobody",
    };
}
