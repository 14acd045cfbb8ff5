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
        foreach (var chunk in vehicles)
        {
            var states = chunk.Write<TrafficStateComponent>();
            var changesLane = chunk.Enabled<TrafficChangingLaneEventTag>();
            foreach (var i in chunk)
            {
                if (states[i].HasIdleState(TrafficIdleState.IsWaitingForGreenLight) || !TryToSetOff(chunk, i))
                    continue;
                var vehicle = chunk.Entities[i];
                GetCommandBuffer().Remove<TrafficChangeLaneRequestedPositionComponent>(vehicle);
                changesLane[i] = true;
                states[i].RemoveIdleState<TrafficWaitForChangeLaneTag>(
                    Entities,
                    GetCommandBuffer(),
                    vehicle,
                    TrafficIdleState.WaitForChangeLane);
            }
        }
    }

    /// <summary>Sends the vehicle to the other lane. Returns false if others are in the way.</summary>
    bool TryToSetOff(Chunk chunk, int i)
    {
        ref readonly var request = ref chunk.Read<TrafficChangeLaneRequestedPositionComponent>()[i];
        return TrafficChangeLaneUtils.CalcTargetLaneObstacles(
            Entities.Singleton<PathGraphSystem.Singleton>(),
            chunk.Entities[i],
            request.Destination,
            request.TargetPathKey,
            request.TargetPathNodeIndex,
            request.TargetSourceLaneEntity,
            Entities.Singleton<TrafficCommonSettingsConfigBlobReference>().Reference.DefaultLaneSpeed,
            ref chunk.Write<TrafficDestinationComponent>()[i],
            ref chunk.Write<TrafficPathComponent>()[i],
            ref chunk.Write<TrafficChangeLaneComponent>()[i],
            ref chunk.Write<TrafficTargetDirectionComponent>()[i],
            chunk.Read<LocalTransform>()[i],
            Entities.Singleton<TrafficObstacleSystem.Singleton>().CarHashMap,
            Entities.Singleton<TrafficChangeLaneConfigReference>().Config,
            ignoreCars: false,
            request.CheckNextPaths);
    }
}
