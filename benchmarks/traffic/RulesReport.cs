/*
 * Run plays every scene whose name starts with "traffic-rules" and passes one set of missing
 * reasons through all runs. Watch steps a scene and has Update strike out each reason that a car
 * shows, while the wreck watches follow the cars that pass. Only the first run of a scene is
 * judged for passing; later seeds serve just to find reasons that are still missing.
 */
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

    /// <summary>
    /// Times that all scenes run at most until every reason has occurred. For one, two cars have to want the same lane at once, which
    /// happens in about every second run.
    /// </summary>
    const int MostRuns = 8;

    public static void Run()
    {
        string[] scenes = [.. StartScenes.All.Keys.Where(name => name.StartsWith("traffic-rules"))];
        // Starts with all reasons but Undefined and only shrinks, so an empty set means that each
        // has occurred.
        HashSet<ObstacleType> missing = [.. Enum.GetValues<ObstacleType>().Where(type => type != ObstacleType.Undefined)];
        foreach (var scene in scenes)
            Show(scene, Watch(scene, seed: 1, missing));
        // The set is checked between seeds, so a seed that has begun still runs through all
        // scenes.
        for (var seed = 2; seed <= MostRuns && missing.Count > 0; seed++)
            foreach (var scene in scenes)
                Watch(scene, seed, missing);
        Figures.Show("reasons to wait that never occurred", missing.Count, 0, "");
        if (missing.Count > 0)
            Figures.Note("    " + string.Join(", ", missing));
    }

    static WreckWatch[] Watch(string scene, int seed, HashSet<ObstacleType> missing)
    {
        using var host = new Host { Random = new Random(seed) };
        StartScenes.Define(host);
        host.Load(scene);
        // The wrecks are found by the name of their object, so renaming it in a scene would leave
        // this empty and Show would report nothing.
        WreckWatch[] wrecks = [..
            from car in host.FindAll<HybridEntityRuntimeAuthoring>()
            where car.Object.Name == "Broken-down car"
            select new WreckWatch(car.Transform)];
        for (var frame = 0; frame * FrameTime < Seconds; frame++)
        {
            host.Step(FrameTime);
            // At 30 frames a second, every third frame gives ten checks a second. A reason that
            // lasts for less than a tenth of a second can be missed.
            if (frame % FramesPerCheck == 0 && host.EntityWorld?.Entities is { } entities)
                Update(entities, wrecks, missing);
        }
        return wrecks;
    }

    static void Show(string scene, WreckWatch[] wrecks)
    {
        if (wrecks.Length == 0)
            return;
        Figures.AtLeast($"{scene}: cars that passed a broken-down one on its left", wrecks.Sum(wreck => wreck.OnLeft), 1, "");
        Figures.AtLeast($"{scene}: on its right", wrecks.Sum(wreck => wreck.OnRight), 1, "");
        // The share counts only cars that got well past, not all that passed: with 20 well past
        // and 19 of them back in a lane it is 95 %, above the limit of 90.
        Figures.AtLeast(
            $"{scene}: of these, back in the middle of a lane soon after",
            100.0 * wrecks.Sum(wreck => wreck.BackInLane) / wrecks.Sum(wreck => wreck.WellPast),
            90,
            "%");
    }

    static void Update(EntityManager entities, WreckWatch[] wrecks, HashSet<ObstacleType> missing)
    {
        // The wreck watches need the graph to find the middle of a lane, so nothing is recorded
        // until it exists.
        if (!entities.TryGetSingleton(out Sim.Roads.PathGraphSystem.Singleton? graph) || graph is null)
            return;
        foreach (var chunk in entities.Query().All<TrafficTag, TrafficObstacleComponent, LocalTransform, TrafficPathComponent>())
        {
            var obstacles = chunk.Read<TrafficObstacleComponent>();
            var places = chunk.Read<LocalTransform>();
            var paths = chunk.Read<TrafficPathComponent>();
            foreach (var i in chunk)
            {
                missing.Remove(obstacles[i].ObstacleType);
                foreach (var wreck in wrecks)
                    wreck.Update(chunk.Entities[i], places[i], paths[i].CurrentGlobalPathIndex, graph);
            }
        }
    }
}
