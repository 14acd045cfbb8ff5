/*
 * Steps two hosts with equal seeds in turn, one with a single thread and one with four, and
 * compares the poses of their cars and pedestrians every 50 frames.
 */
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

public class SameTownTwiceTest
{
    const int Frames = 3000, ComparedEvery = 50;

    /// <summary>One host uses a single thread and the other four. Both run at the same time.</summary>
    [Fact]
    public void Two_hosts_with_one_seed_show_the_same_town_on_any_number_of_threads()
    {
        var threads = JobScheduler.ThreadCount;
        using Host alone = Start(), together = Start();
        together.EntityWorld!.Entities.LoopLoad.WorthSharing = 0;
        for (var frame = 1; frame <= Frames; frame++)
        {
            // The thread count is static and thus shared by both hosts, so it is set again before
            // each step and put back at the end.
            JobScheduler.ThreadCount = 1;
            alone.Step(0.02f);
            JobScheduler.ThreadCount = 4;
            together.Step(0.02f);
            if (frame % ComparedEvery > 0)
                continue;
            var expected = Poses(alone);
            var seen = Poses(together);
            // Keeps two empty towns from passing as equal.
            Assert.InRange(expected.Count, 100, 200);
            // The order counts too. If only the order differs, Except finds nothing and the
            // message shows a default value.
            Assert.True(expected.SequenceEqual(seen), $"They differ after {frame} frames: {expected.Except(seen).FirstOrDefault()}");
        }
        JobScheduler.ThreadCount = threads;
        Assert.Equal([], together.LogLines.Errors);
    }

    static Host Start()
    {
        var host = new Host { Random = new Random(5), IsRepeatable = true };
        host.Load("town", Content.TownScene.Fill);
        return host;
    }

    /// <summary>
    /// Cars come first, then pedestrians. Entity indices are part of the comparison, so both hosts
    /// must also create their movers alike.
    /// </summary>
    static List<(int Mover, LocalTransform Pose)> Poses(Host host)
    {
        var entities = host.EntityWorld!.Entities;
        var movers = entities.Query()
            .All<TrafficTag, LocalTransform>().ToArray()
            .Concat(entities.Query().All<PedestrianMovementSettings, LocalTransform>().ToArray());
        return [.. movers.Select(mover => (mover.Index, entities.Read<LocalTransform>(mover)))];
    }
}
