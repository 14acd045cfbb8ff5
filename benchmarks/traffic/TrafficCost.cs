using System.Diagnostics;
using Streethaul.Entities;
using Streethaul.Tests.Sim;

namespace Streethaul.Bench;

/// <summary>What a step of traffic costs, after two minutes of warming up.</summary>
sealed record TrafficCost(
    double UpdatesPerSecond,
    double BytesPerStep,
    double AllCoresMs,
    double MeanKmh,
    double StandingPercent,
    (string System, double Share)[] Systems)
{
    const int WarmUpSteps = 6000, Shown = 12;

    /// <summary>One cycle of the lights, since cars that wait are cheaper.</summary>
    const int Steps = 2000;

    public static TrafficCost Measure(TrafficWorld traffic)
    {
        int cores = JobScheduler.ThreadCount;
        for (int i = 0; i < WarmUpSteps; i++)
            Step(traffic);
        var pace = new PaceWatch();
        // The middle one of all steps: other programs on the machine hold some of them up.
        double allCores = Figures.Median([.. Enumerable.Range(0, Steps).Select(_ => Stopwatches.Once(() => traffic.Step()))]);
        WatchPace(traffic, pace);

        // What all threads have shared has to fit into the lists of one.
        JobScheduler.ThreadCount = 1;
        traffic.Step(Steps / 2);
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        double start = ThreadClock.Milliseconds;
        traffic.Step(Steps);
        double spent = ThreadClock.Milliseconds - start;
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        var systems = SystemTimes.Measure(traffic.World, () => traffic.Step(Steps / 10));
        JobScheduler.ThreadCount = cores;
        return new TrafficCost(
            (double)traffic.Cars.Count * Steps / spent * 1000,
            (double)bytes / Steps,
            allCores,
            pace.MeanKmh,
            pace.StandingPercent,
            [.. systems.Take(Shown)]);
    }

    static void Step(TrafficWorld traffic)
    {
        traffic.Step();
        traffic.ReplaceCars();
    }

    static void WatchPace(TrafficWorld traffic, PaceWatch pace)
    {
        var poses = new List<CarPose>();
        for (int i = 0; i < Steps; i++)
        {
            Step(traffic);
            CarPose.ReadAll(traffic, poses);
            pace.Look(poses, traffic.World.Time.ElapsedTime, TrafficWorld.FrameTime);
        }
    }
}
