using System.Diagnostics;
using System.Runtime;
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Bench;

/// <summary>One frame of the main thread. Times are milliseconds on its own clock, without the garbage collector's pause.</summary>
record struct FrameCost
{
    /// <summary>Everything but the drawing, and the largest piece of that with who did it.</summary>
    public double Work, LargestPiece;
    public object? LargestBy;

    public double Drawing, Pause, OnTheWall;

    /// <summary>The part of the work in which the traffic's roads came and went.</summary>
    public double Roads;

    /// <summary>Roads are on their way into the city or out of it.</summary>
    public bool RoadsChange;

    /// <summary>The part of work and drawing in which the runtime compiled methods for their first use.</summary>
    public double Compiling;

    /// <summary>Allocated by the main thread.</summary>
    public long Bytes;

    public readonly double Whole => Work + Drawing + Pause;
}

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
    double threadTime;
    TimeSpan paused, compiled;
    int collections;

    public void Forget() => Shares.Clear();

    public void Begin()
    {
        frame = default;
        (paused, compiled, collections) = (GC.GetTotalPauseDuration(), JitInfo.GetCompilationTime(currentThread: true), GC.CollectionCount(0));
        (allocated, threadTime) = (GC.GetAllocatedBytesForCurrentThread(), ThreadClock.Milliseconds);
        frameStart = pieceStart = Stopwatch.GetTimestamp();
    }

    public void Done(object who)
    {
        var milliseconds = Stopwatch.GetElapsedTime(pieceStart).TotalMilliseconds;
        if (milliseconds < Short) threadTime += milliseconds;
        else milliseconds = OwnTime(milliseconds);
        AddTime(who, milliseconds);
        if (!Shares.TryGetValue(who, out var share)) share = Shares[who] = new Share();
        share.Milliseconds += milliseconds;
        share.Bytes += BytesOfPiece();
        pieceStart = Stopwatch.GetTimestamp();
    }

    /// <summary>This thread may have done a collection itself, or only waited for it: neither is the piece's work.</summary>
    double OwnTime(double onTheWall)
    {
        var before = threadTime;
        threadTime = ThreadClock.Milliseconds;
        var own = Math.Clamp(threadTime - before, 0, onTheWall);
        if (collections == GC.CollectionCount(0)) return own;
        collections = GC.CollectionCount(0);
        return Math.Max(0, own - (GC.GetTotalPauseDuration() - paused).TotalMilliseconds);
    }

    void AddTime(object who, double milliseconds)
    {
        if (who is GameRun.Drawing)
        {
            frame.Drawing += milliseconds;
            return;
        }
        frame.Work += milliseconds;
        if (BringsRoads(who)) frame.Roads += milliseconds;
        if (milliseconds > frame.LargestPiece) (frame.LargestPiece, frame.LargestBy) = (milliseconds, who);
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

    public FrameCost End() => frame with
    {
        OnTheWall = Stopwatch.GetElapsedTime(frameStart).TotalMilliseconds,
        Pause = (GC.GetTotalPauseDuration() - paused).TotalMilliseconds,
        Compiling = (JitInfo.GetCompilationTime(currentThread: true) - compiled).TotalMilliseconds,
    };

    /// <summary>The steps of a routine are named after the method that yields them.</summary>
    public static string NameOf(object? who) => who switch
    {
        Type { Name: ['<', ..] name, DeclaringType: { } owner } => $"{owner.Name}.{name[1..name.IndexOf('>')]}",
        Type type => type.Name,
        _ => who?.ToString() ?? "nobody",
    };
}
