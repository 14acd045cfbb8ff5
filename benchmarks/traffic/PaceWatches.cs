/*
 * One Update a frame reads the poses of the cars once and passes them to the pace and crosswalk
 * watches, while the bump watch works from the host. When the host has another world, Begin builds
 * a new query and forgets the tracked cars, but the totals go on. Show then reports one result
 * over all drives.
 */
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Bench;

/// <summary>All values of ./bench pace for the cars of a scene. Each drive creates a new world.</summary>
sealed class PaceWatches(Host host)
{
    readonly List<CarPose> poses = [];
    readonly PaceWatch pace = new();
    readonly BumpWatch bumps = new(host);
    readonly CrosswalkWatch crosswalks = new();
    EntityWorld? world;
    Query cars = null!;

    public double Seconds { get; private set; }

    public void Update(float seconds)
    {
        // This also holds on the first call, where it sets the query before it is read. The host
        // must have a world by then.
        if (host.EntityWorld != world)
            Begin(host.EntityWorld!);
        Seconds += seconds;
        CarPose.Read(world!.Entities, cars, poses);
        pace.Update(poses, Seconds, seconds);
        bumps.Update();
        crosswalks.Update(world.Entities, poses, seconds);
    }

    void Begin(EntityWorld running)
    {
        world = running;
        cars = running.Entities.Query()
            .All<TrafficTag, LocalTransform, BoundsComponent, SpeedComponent>()
            .None<TrailerEntityTag>()
            .Off<PooledEventTag>();
        pace.Forget();
        crosswalks.Forget();
    }

    public void Show(string where)
    {
        Figures.Tell(where + "mean speed of the cars", pace.MeanKmh, "km/h", $"{pace.StandingPercent:0.0} % stand");
        Figures.Tell(where + "time in which cars moved less than 5 m in 90 s", pace.StuckPercent, "%");
        // Car-minutes times 60 gives car-seconds, the unit that the share needs.
        Figures.Tell(where + "time that cars stand on crosswalks without lights", 100 * crosswalks.Unlit / (pace.CarMinutes * 60), "%");
        Figures.Tell(where + "cars that drove into each other, per 1,000 car-minutes", bumps.Found.Count * 1000 / pace.CarMinutes, "");
        foreach (var one in bumps.Found.Take(5))
            Figures.Note("    " + one);
    }
}
