using Streethaul.App;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Traffic;

namespace Streethaul.Bench;

/// <summary>
/// Runs each scene that shows traffic rules for two minutes: checks whether cars get past
/// a broken-down one, and whether every reason to wait occurs.
/// </summary>
static class RulesReport
{
    const float FrameTime = 1 / 30f, Seconds = 120;
    const int FramesPerCheck = 3;

    public static void Run()
    {
        HashSet<ObstacleType> seen = [];
        foreach (var scene in StartScenes.All.Keys.Where(name => name.StartsWith("traffic-rules")))
            Watch(scene, seen);
        ObstacleType[] missing = [.. Enum.GetValues<ObstacleType>().Where(type => type != ObstacleType.Undefined && !seen.Contains(type))];
        Figures.Show("reasons to wait that never occurred", missing.Length, 0, "");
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
        for (var frame = 0; frame * FrameTime < Seconds; frame++)
        {
            host.Step(FrameTime);
            if (frame % FramesPerCheck == 0 && host.EntityWorld?.Entities is { } entities)
                Update(entities, wrecks, seen);
        }
        if (wrecks.Length == 0)
            return;
        Figures.AtLeast($"{scene}: cars that passed a broken-down one on its left", wrecks.Sum(wreck => wreck.OnLeft), 1, "");
        Figures.AtLeast($"{scene}: on its right", wrecks.Sum(wreck => wreck.OnRight), 1, "");
        Figures.AtLeast(
            $"{scene}: of these, back in the middle of a lane soon after",
            100.0 * wrecks.Sum(wreck => wreck.BackInLane) / wrecks.Sum(wreck => wreck.WellPast),
            90,
            "%");
    }

    static void Update(EntityManager entities, WreckWatch[] wrecks, HashSet<ObstacleType> seen)
    {
        if (!entities.TryGetSingleton(out Sim.Roads.PathGraphSystem.Singleton? graph) || graph is null)
            return;
        foreach (var chunk in entities.Query().All<TrafficTag, TrafficObstacleComponent, LocalTransform, TrafficPathComponent>())
        {
            var obstacles = chunk.Read<TrafficObstacleComponent>();
            var places = chunk.Read<LocalTransform>();
            var paths = chunk.Read<TrafficPathComponent>();
            foreach (var i in chunk)
            {
                seen.Add(obstacles[i].ObstacleType);
                foreach (var wreck in wrecks)
                    wreck.Update(chunk.Entities[i], places[i], paths[i].CurrentGlobalPathIndex, graph);
            }
        }
    }
}
