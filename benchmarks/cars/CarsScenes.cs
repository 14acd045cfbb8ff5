/*
 * Loads one scene, waits until its city is ready, and then simulates it second by second without a
 * player. After each second it reads the cars, keeps the lowest count, adds up their speeds and
 * lets CarsOffLane look for cars beside their lanes. The results are shown once, at the end.
 */
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Maps;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Bench;

/// <summary>Runs the scenes <c>cars-…</c>: the same town with each type of car physics.</summary>
static class CarsScenes
{
    const float FrameSeconds = 1 / 50f;

    public static readonly string[] Names = [.. StartScenes.All.Keys.Where(name => name.StartsWith("cars-"))];

    public static void Run(string name, double minutes)
    {
        using var host = new Host { Random = new SeededRandom(1) };
        StartScenes.Define(host);
        Servers.Connect(host);
        host.Load(name);
        var start = host.FindAll<SimulationBootstrap>().Single();
        // The world, its path graph and the traffic settings are looked up only after this loop,
        // when the start is complete.
        while (start.Progress < 1)
            host.Step(FrameSeconds);

        var entities = host.EntityWorld!.Entities;
        var cars = entities.Query().All<TrafficTag, LocalTransform, BoundsComponent>().None<TrailerEntityTag>().Off<PooledEventTag>();
        var wanted = host.FindAll<TrafficSettings>().Single().trafficCarSpawnerConfig!.preferableCount;
        var lanes = new CarsOffLane(entities.Singleton<Sim.Roads.PathGraphSystem.Singleton>());
        var poses = new List<CarPose>();
        var fewest = int.MaxValue;
        var driven = 0.0;
        for (var second = 0; second < minutes * 60; second++)
        {
            // Plays about one second of the game, so the outer loop counts in seconds of the game
            // and not of real time.
            for (var time = 0f; time < 1; time += FrameSeconds)
                host.Step(FrameSeconds);
            CarPose.Read(entities, cars, poses);
            fewest = Math.Min(fewest, poses.Count);
            lanes.Update(poses, second);
            // Adds one mean per second, and Average throws if there is no car at all.
            driven += poses.Average(car => entities.Read<SpeedComponent>(car.Car).ValueAbs);
        }
        Figures.AtLeast("fewest cars, relative to the number that is set", 100.0 * fewest / wanted, 90, "%");
        // Dividing by the number of seconds gives metres per second, and 3.6 turns them into km/h:
        // a sum of 6000 over 600 s is 10 m/s, or 36 km/h.
        Figures.Tell("mean speed of the cars", 3.6 * driven / (minutes * 60), "km/h");
        Figures.ShowCases("cars more than 3 m beside their lane for 10 s", lanes.Found);
        Figures.ShowCases("errors in the log", [.. host.LogLines.Errors]);
    }
}
