using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Decides how fast each car may approach what is ahead: a slower car, a light, the end of its path, or a lower limit.</summary>
[RunsIn<TrafficSimulationGroup>]
[RunsAfter<TrafficObstacleSystem>]
public sealed class TrafficApproachSystem : EntitySystem
{
    Query cars = null!;
    int frame;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<TrafficTag, HasDriverTag, TrafficApproachDataComponent, TrafficObstacleComponent>()
            .All<TrafficDestinationComponent, TrafficLightDataComponent, SpeedComponent, LocalTransform>()
            .All<BoundsComponent, TrafficPathComponent>()
            .None<TrafficCustomApproachTag>();
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate()
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        cars.RunParallel(new ApproachJob(
            Entities,
            graph,
            Entities.Singleton<TrafficApproachConfigReference>().Config,
            new BodiesAhead(Entities, graph, World.Time.DeltaTime),
            frame++,
            World.Time.DeltaTime));
    }
}
