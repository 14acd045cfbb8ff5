using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Starts the lane change of vehicles that stand and wait for it, as soon as the other lane is free. At a red light they first wait for
/// green: while a vehicle changes lanes, it doesn't look at lights, and would never drive on.
/// </summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class TrafficWaitForChangeLaneEventSystem : BeginSimulationSystemBase
{
    Query vehicles = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        vehicles = Entities.Query()
            .All<TrafficWaitForChangeLaneTag, TrafficChangeLaneRequestedPositionComponent, LocalTransform, TrafficDestinationComponent>()
            .All<TrafficPathComponent, TrafficChangeLaneComponent, TrafficTargetDirectionComponent, TrafficStateComponent>()
            .Present<TrafficIdleTag>()
            .Off<TrafficChangingLaneEventTag>();
        RunsOnlyWith(vehicles);
        RunsOnlyWith<TrafficObstacleSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        var cars = Entities.Singleton<TrafficObstacleSystem.Singleton>().CarHashMap;
        var config = Entities.Singleton<TrafficChangeLaneConfigReference>().Config;
        var defaultLaneSpeed = Entities.Singleton<TrafficCommonSettingsConfigBlobReference>().Reference.DefaultLaneSpeed;
        foreach (var chunk in vehicles)
        {
            var requests = chunk.Read<TrafficChangeLaneRequestedPositionComponent>();
            var changesLane = chunk.Enabled<TrafficChangingLaneEventTag>();
            foreach (var i in chunk)
            {
                ref readonly var request = ref requests[i];
                var vehicle = chunk.Entities[i];
                if (chunk.Read<TrafficStateComponent>()[i].HasIdleState(TrafficIdleState.IsWaitingForGreenLight)
                    || !TrafficChangeLaneUtils.CalcTargetLaneObstacles(
                        graph,
                        vehicle,
                        request.Destination,
                        request.TargetPathKey,
                        request.TargetPathNodeIndex,
                        request.TargetSourceLaneEntity,
                        defaultLaneSpeed,
                        ref chunk.Write<TrafficDestinationComponent>()[i],
                        ref chunk.Write<TrafficPathComponent>()[i],
                        ref chunk.Write<TrafficChangeLaneComponent>()[i],
                        ref chunk.Write<TrafficTargetDirectionComponent>()[i],
                        chunk.Read<LocalTransform>()[i],
                        cars,
                        config,
                        ignoreCars: false,
                        request.CheckNextPaths))
                    continue;
                GetCommandBuffer().Remove<TrafficChangeLaneRequestedPositionComponent>(vehicle);
                changesLane[i] = true;
                chunk.Write<TrafficStateComponent>()[i].RemoveIdleState<TrafficWaitForChangeLaneTag>(Entities, GetCommandBuffer(), vehicle,
                    TrafficIdleState.WaitForChangeLane);
            }
        }
    }
}
