using Streethaul.Entities;

namespace Streethaul.Bench;

/// <summary>Measures a step of traffic, after two minutes to warm up.</summary>
sealed record TrafficCost(
    double UpdatesPerSecond,
    double BytesPerStep,
    double AllCoresMs,
    double MeanKmh,
    double StandingPercent,
    (string System, double Share)[] Systems)
{
    const int WarmUpSteps = 6000, SystemsShown = 12;

    /// <summary>
    /// Steps of a whole cycle of the lights. Cars that wait need less processor time, so a part of the cycle wouldn't be typical.
    /// </summary>
    const int Steps = 2000;

    public static TrafficCost Measure(TrafficWorld traffic)
    {
        var cores = JobScheduler.ThreadCount;
        for (var i = 0; i < WarmUpSteps; i++)
            Step(traffic);
        var pace = new PaceWatch();
        // The median is used, because other programs on the machine delay some steps.
        var allCores = Figures.Median([.. Enumerable.Range(0, Steps).Select(_ => Stopwatches.Once(() => traffic.Step()))]);
        WatchPace(traffic, pace);

        // Each thread has lists of its own. The one thread that is left has to enlarge its lists first, because it now does the work of
        // all.
        JobScheduler.ThreadCount = 1;
        traffic.Step(Steps / 2);
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        var start = ThreadClock.Milliseconds;
        traffic.Step(Steps);
        var spent = ThreadClock.Milliseconds - start;
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        var systems = SystemTimes.Measure(traffic.World, () => traffic.Step(Steps / 10));
        JobScheduler.ThreadCount = cores;
        return new TrafficCost(
            (double)traffic.Cars.Count * Steps / spent * 1000,
            (double)bytes / Steps,
            allCores,
            pace.MeanKmh,
            pace.StandingPercent,
            [.. systems.Take(SystemsShown)]);
    }

    /// <summary>
    /// The time for a step on all cores, relative to that of another world. The two take turns, because the memory of a shared machine is
    /// slower at some times than at others.
    /// </summary>
    public static double Compare(TrafficWorld traffic, TrafficWorld other)
    {
        const int turns = 20, warmUpSteps = 20;
        return Figures.Median([.. Enumerable.Range(0, turns).Select(_ => StepMs(traffic) / StepMs(other))]);

        static double StepMs(TrafficWorld traffic)
        {
            traffic.Step(warmUpSteps);
            return Figures.Median([.. Enumerable.Range(0, Steps / turns).Select(_ => Stopwatches.Once(() => traffic.Step()))]);
        }
    }

    static void Step(TrafficWorld traffic)
    {
        traffic.Step();
        traffic.ReplaceCars();
    }

    static void WatchPace(TrafficWorld traffic, PaceWatch pace)
    {
        var poses = new List<CarPose>();
        for (var i = 0; i < Steps; i++)
        {
            Step(traffic);
            CarPose.ReadAll(traffic, poses);
            pace.Update(poses, traffic.World.Time.ElapsedTime, TrafficWorld.FrameTime);
        }
    }
}
