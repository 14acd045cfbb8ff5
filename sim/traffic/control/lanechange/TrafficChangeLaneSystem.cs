/*
 * Runs ChangeLaneJob in parallel over cars that have a driver and are neither changing lanes nor
 * waiting to. When the job accepts a lane it enables TrafficChangingLaneEventTag, which takes the
 * car out of this query until TrafficChangeLaneTargetSystem or TrafficChangeLaneReachSystem
 * disables the tag.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Decides which cars change to a lane beside their own, and where they join it.</summary>
[CreatedOnRequest]
[RunsIn<TrafficSimulationGroup>]
[RunsAfter<TrafficObstacleSystem>]
public sealed class TrafficChangeLaneSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<TrafficTag, TrafficDefaultTag, HasDriverTag, LocalTransform>()
            .All<BoundsComponent, TrafficTypeComponent, TrafficChangeLaneComponent, TrafficTargetDirectionComponent>()
            .All<TrafficPathComponent, TrafficDestinationComponent, SpeedComponent>()
            .Off<TrafficChangingLaneEventTag>()
            .None<TrafficChangeLaneRequestedPositionComponent, TrafficIdleTag, TrafficCustomDestinationComponent, TrafficAvoidanceTag>();
        RunsOnlyWith(cars);
        // The job looks up the cars on each lane in this singleton's CarHashMap, which is also why
        // the system runs after TrafficObstacleSystem.
        RunsOnlyWith<TrafficObstacleSystem.Singleton>();
    }

    /// <summary>
    /// The time is read once, so all cars of an update are checked against the same CurrentTime.
    /// </summary>
    protected override void OnUpdate() => cars.RunParallel(new ChangeLaneJob
    {
        Entities = Entities,
        Graph = Entities.Singleton<PathGraphSystem.Singleton>(),
        EntityGraph = Entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>(),
        Cars = Entities.Singleton<TrafficObstacleSystem.Singleton>().CarHashMap,
        Config = Entities.Singleton<TrafficChangeLaneConfigReference>().Config,
        Common = Entities.Singleton<TrafficCommonSettingsConfigBlobReference>().Reference,
        CurrentTime = (float)World.Time.ElapsedTime,
    });
}
