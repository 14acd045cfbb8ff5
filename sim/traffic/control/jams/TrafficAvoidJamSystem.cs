using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Gives cars that wait too long at a junction another path, or lets them go first.</summary>
[CreatedOnRequest]
[RunsIn<TrafficLateSimulationGroup>]
public sealed class TrafficAvoidJamSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<TrafficTag, HasDriverTag, TrafficAtLightNodeTag, TrafficStateComponent>()
            .All<TrafficObstacleComponent, TrafficTypeComponent, LocalTransform, TrafficDestinationComponent>()
            .All<TrafficPathComponent, TrafficAtLightData, TrafficDefaultTag>()
            .None<TrafficCustomDestinationComponent, TrafficChangingLaneEventTag>();
        RunsOnlyWith(cars);
        RunsOnlyWith<PathGraphSystem.Singleton>();
    }

    protected override void OnUpdate() => cars.RunParallel(new AvoidJamJob
    {
        Entities = Entities,
        Graph = Entities.Singleton<PathGraphSystem.Singleton>(),
        EntityGraph = Entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>(),
        Obstacles = Entities.Singleton<TrafficObstacleConfigReference>().Config,
        MaxDistanceFromNodeSq = Entities.Singleton<TrafficDestinationConfigReference>().Config.MaxDistanceFromPreviousLightSQ,
        NoPhysics = Entities.Singleton<TrafficCommonSettingsConfigBlobReference>().Reference.EntityType.IsNoPhysics(),
        Now = (float)World.Time.ElapsedTime,
    });
}
