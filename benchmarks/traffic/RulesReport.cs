using Streethaul.App;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Traffic;

namespace Streethaul.Bench;

/// <summary>
/// Two minutes of each scene in which cars show their rules: whether they get past
/// what has broken down, and whether every reason to wait comes up.
/// </summary>
static class RulesReport
{
    const float FrameTime = 1 / 30f, Seconds = 120;
    const int FramesPerLook = 3;

    public static void Run()
    {
        HashSet<ObstacleType> seen = [];
        foreach (string scene in StartScenes.All.Keys.Where(name => name.StartsWith("traffic-rules")))
            Watch(scene, seen);
        ObstacleType[] missing = [.. Enum.GetValues<ObstacleType>().Where(type => type != ObstacleType.Undefined && !seen.Contains(type))];
        Figures.Show("reasons to wait that never came up", missing.Length, 0, "");
        if (missing.Length > 0)
            Figures.Note("    " + string.Join(", ", missing));
    }

    static void Watch(string scene, HashSet<ObstacleType> seen)
    {
        using var host = new Host { Random = new Random(1) };
        StartScenes.Define(host);
        host.Load(scene);
        WreckWatch[] wrecks = [..
            from car in host.FindAll<HybridEntityRuntimeAuthoring>()
            where car.Object.Name == "Broken-down car"
            select new WreckWatch(car.Transform)];
        for (int frame = 0; frame * FrameTime < Seconds; frame++)
        {
            host.Step(FrameTime);
            if (frame % FramesPerLook == 0 && host.EntityWorld?.Entities is { } entities)
                Look(entities, wrecks, seen);
        }
        if (wrecks.Length == 0)
            return;
        Figures.AtLeast($"{scene}: cars that passed a broken-down one on its left", wrecks.Sum(wreck => wreck.OnLeft), 1, "");
        Figures.AtLeast($"{scene}: on its right", wrecks.Sum(wreck => wreck.OnRight), 1, "");
        Figures.AtLeast(
            $"{scene}: of these, in the middle of a lane soon after",
            100.0 * wrecks.Sum(wreck => wreck.BackInLane) / wrecks.Sum(wreck => wreck.WellPast),
            90,
            "%");
    }

    static void Look(EntityManager entities, WreckWatch[] wrecks, HashSet<ObstacleType> seen)
    {
        if (!entities.TryGetSingleton(out Sim.Roads.PathGraphSystem.Singleton? graph) || graph is null)
            return;
        foreach (var chunk in entities.Query().All<TrafficTag, TrafficObstacleComponent, LocalTransform, TrafficPathComponent>())
        {
            var obstacles = chunk.Read<TrafficObstacleComponent>();
            var places = chunk.Read<LocalTransform>();
            var paths = chunk.Read<TrafficPathComponent>();
            foreach (int i in chunk)
            {
                seen.Add(obstacles[i].ObstacleType);
                foreach (var wreck in wrecks)
                    wreck.Look(chunk.Entities[i], places[i], paths[i].CurrentGlobalPathIndex, graph);
            }
        }
    }
}
