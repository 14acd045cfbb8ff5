/*
 * Splits a frame into consecutive stages by moving one shared mark, stageStart. Begin publishes
 * the figures of the previous frame and clears them; each End method of a stage then takes the
 * time since the mark, so they must be called in the order in which the stages run. Physics is
 * timed apart from that, through two events of the host.
 */
using System.Diagnostics;
using Streethaul.Desktop;
using Streethaul.Engine;

namespace Streethaul.App;

/// <summary>Measures the stages of each frame. It only reads the clock a few times, so it always runs.</summary>
sealed class FrameMeter
{
    long frameStart, stageStart, stepsStart, allocatedBefore;
    FrameFigures now;

    public FrameMeter(Host host)
    {
        host.FixedStepsBegin += () => stepsStart = Stopwatch.GetTimestamp();
        host.FixedStepsEnd += EndPhysics;
    }

    /// <summary>The figures of the last complete frame.</summary>
    public FrameFigures Last { get; private set; }

    void EndPhysics()
    {
        // Zero means that no start is pending, so an end without a begin changes nothing.
        if (stepsStart != 0)
            now.Physics = Since(stepsStart);
        stepsStart = 0;
    }

    public void Begin()
    {
        var time = Stopwatch.GetTimestamp();
        // The first call has no earlier frame to publish, so Last keeps its zeros.
        if (frameStart != 0)
            Last = now with { Whole = Since(frameStart) };
        now = default;
        frameStart = time;
        stageStart = time;
        allocatedBefore = GC.GetAllocatedBytesForCurrentThread();
    }

    float EndStage()
    {
        var taken = Since(stageStart);
        stageStart = Stopwatch.GetTimestamp();
        return taken;
    }

    /// <summary>
    /// Physics runs within this stage and is subtracted so that it isn't counted twice: 10 ms with
    /// 4 ms of physics give 6.
    /// </summary>
    public void EndGame() => now.Game = EndStage() - now.Physics;
    public void EndPicture() => now.Picture = EndStage();

    public void EndDrawing(DrawingFigures drawn)
    {
        now.Drawing = EndStage();
        now.AllocatedBytes = GC.GetAllocatedBytesForCurrentThread() - allocatedBefore;
        now.DrawCalls = drawn.DrawCalls;
        now.Triangles = drawn.Triangles;
        now.Objects = drawn.Objects;
    }

    public void EndWaiting() => now.Waiting = EndStage();

    static float Since(long start) => (float)Stopwatch.GetElapsedTime(start).TotalMilliseconds;
}
