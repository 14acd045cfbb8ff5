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
        var request = BeyondThoseWhoLetIn(
            chunk.Read<TrafficChangeLaneRequestedPositionComponent>()[i],
            chunk.Entities[i],
            chunk.Read<LocalTransform>()[i].Position);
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

    /// <summary>
    /// Moves the place where the vehicle joins the lane so far ahead that it is past those who let it in when it is halfway across, or else
    /// to the end of the lane. Long vehicles would otherwise turn into those beside them.
    /// </summary>
    TrafficChangeLaneRequestedPositionComponent BeyondThoseWhoLetIn(
        TrafficChangeLaneRequestedPositionComponent request,
        Entity vehicle,
        Vector3 position)
    {
        var cars = Entities.Singleton<TrafficObstacleSystem.Singleton>().CarHashMap;
        var lane = request.TargetPathKey;
        var metres = Vector3.Distance(position, request.Destination);
        var needed = metres;
        foreach (ref readonly var car in cars[lane])
            if (cars.LetsIn(car, vehicle, out var toPass))
                needed = MathF.Max(needed, 2 * (toPass + Entities.Read<BoundsComponent>(vehicle).Extents.Z));
        if (needed == metres)
            return request;
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        if (!TrafficChangeLaneUtils.GetTargetLanePositionAndIndex(
            graph,
            request.Destination,
            lane,
            lane,
            request.TargetPathNodeIndex - 1,
            needed - metres,
            out request.TargetPathNodeIndex,
            out request.Destination))
        {
            request.TargetPathNodeIndex = graph.GetRouteNodes(lane).Length - 1;
            request.Destination = graph.GetEndPosition(lane);
        }
        return request;
    }
}
