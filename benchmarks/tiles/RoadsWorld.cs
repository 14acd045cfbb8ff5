using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Bench;

/// <summary>A running city that only has roads, which are added and removed as in a drive.</summary>
sealed class RoadsWorld : IDisposable
{
    readonly Host host = new();
    readonly RuntimeRoadManagerCustom manager;
    readonly Query[] roadEntities;

    public RoadsWorld()
    {
        RuntimeRoadManagerCustom? made = null;
        host.Load("Roads", scene => made = scene.Create("roads").Add<RuntimeRoadManagerCustom>());
        manager = made!;
        Entities.Add(Entities.Create(), new PathGraphReference());
        while (!manager.Init)
            host.Step(0.02f);
        MapRoads.ReserveMemory(manager);
        manager.MillisecondsPerFrame = MapRoads.MillisecondsPerFrame;
        roadEntities =
        [
            Entities.Query().Present<TrafficNodeComponent>(),
            Entities.Query().Present<NodeSettingsComponent>(),
            Entities.Query().Present<LightHandlerComponent>(),
        ];
    }

    public RuntimeRoadManagerCustom Manager => manager;
    public EntityManager Entities => DefaultWorldHolder.Of(host).Entities;
    public int Errors => host.LogLines.Errors.Count();

    public int RoadEntities => roadEntities.Sum(query => query.Count);

    /// <summary>These numbers must not grow when the same roads are added and removed repeatedly.</summary>
    public (int Paths, int Joints, int Entities, int Links) Size =>
        (Entities.Singleton<PathGraphSystem.Singleton>().allPaths.Count, manager.Roads.Joints.SlotCount, RoadEntities, Links.Count());

    public int DeadLinks => Links.Count(link => !Entities.Exists(link));

    IEnumerable<Entity> Links => Entities.Query()
        .Present<NodeSettingsComponent>().ToArray()
        .SelectMany(node => Entities.Read<DynamicBuffer<NodeConnectionDataElement>>(node).AsSpan().ToArray())
        .Select(link => link.ConnectedEntity);

    public void Dispose() => host.Dispose();

    /// <returns>Milliseconds of the main thread for each frame in which roads were added.</returns>
    public List<double> Add(List<RuntimeSegmentCustom> roads)
    {
        manager.AddSegmentsBatched(roads, null, MapRoads.PreparedAtOnce);
        return StepWhile(() => manager.InProgress);
    }

    public List<double> Remove(List<RuntimeSegmentCustom> roads)
    {
        var isOver = false;
        manager.RemoveSegmentsBatched(roads, () => isOver = true, MapRoads.RemovedPerFrame);
        return StepWhile(() => !isOver);
    }

    /// <summary>
    /// Runs frames, and returns the milliseconds of each. Those that only wait for the worker task are left out, since such short frames
    /// would lower the median.
    /// </summary>
    List<double> StepWhile(Func<bool> isGoingOn)
    {
        List<double> times = [];
        while (isGoingOn())
        {
            var before = RoadEntities;
            var start = ThreadClock.Milliseconds;
            host.Step(0.02f);
            var time = ThreadClock.Milliseconds - start;
            if (RoadEntities != before)
                times.Add(time);
        }
        return times;
    }
}
