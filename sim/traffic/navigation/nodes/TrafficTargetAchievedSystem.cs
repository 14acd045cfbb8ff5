/*
 * Acts on vehicles whose TrafficAchievedTag is enabled, by the reason in their AchieveState;
 * TrackedVehicles.Achieve sets the two together. OnUpdate clears the tag, and Handle clears the
 * reason and chooses one action for it. Success goes on to
 * TrafficTargetUtils.ProcessAchievedTarget, and vehicles with NoTarget can later be woken by
 * TrafficWaitForResolveNodeSystem. The other reasons lead to a lane change, a point farther back
 * on the lane, or PooledEventTag.
 */
using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Handles vehicles that reached their target in the last frame, or that can't reach it.</summary>
[RunsIn<TrafficProcessNodeGroup>]
public sealed class TrafficTargetAchievedSystem : BeginSimulationSystemBase
{
    /// <summary>
    /// Cosine of the angle to the waypoint below which the waypoint is right beside the vehicle. Only then the vehicle is sent back.
    /// </summary>
    const float BesideDot = 0.1f;

    Query vehicles = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        // A vehicle that still has a switch request or a custom destination is left out, so its
        // tag and reason stay as they are until that is gone. ProcessAchievedTarget enables the
        // two trigger node tags, so vehicles must have them.
        vehicles = Entities.Query()
            .All<TrafficTag, HasDriverTag, TrafficTypeComponent, LocalTransform>()
            .All<SpeedComponent, TrafficDestinationComponent, TrafficPathComponent, TrafficStateComponent>()
            .All<TrafficAchievedTag>()
            .Present<TrafficEnteredTriggerNodeTag, TrafficEnteringTriggerNodeTag>()
            .Present<TrafficIdleTag>()
            .Off<TrafficSwitchTargetNodeRequestTag>()
            .None<TrafficCustomDestinationComponent, TrafficNoTargetTag, TrafficChangingLaneEventTag>();
        RunsOnlyWith(vehicles);
        // ChangeLane reads this singleton to find the source node of the new lane.
        RunsOnlyWith<TrafficNodeResolverSystem.RuntimePathDataRef>();
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in vehicles)
        {
            var achieved = chunk.Enabled<TrafficAchievedTag>();
            foreach (var i in chunk)
            {
                // Cleared for each reason, even if Handle then does nothing, so one result is
                // handled only once.
                achieved[i] = false;
                Handle(chunk.Entities[i], ref chunk.Write<TrafficDestinationComponent>()[i], ref chunk.Write<TrafficPathComponent>()[i],
                    ref chunk.Write<TrafficStateComponent>()[i], chunk.Read<LocalTransform>()[i]);
            }
        }
    }

    void Handle(
        Entity vehicle,
        ref TrafficDestinationComponent destination,
        ref TrafficPathComponent path,
        ref TrafficStateComponent state,
        in LocalTransform transform)
    {
        // Read before the reset in the next line, as the switch needs the old value.
        var reached = destination.AchieveState;
        destination.AchieveState = AchieveState.Default;
        switch (reached)
        {
            case AchieveState.Success:
                // Trams are never aligned with a public stop. The flag has no effect on parking,
                // as Park doesn't get it.
                var isTram = Entities.Read<TrafficTypeComponent>(vehicle).TrafficGroup == TrafficGroupType.Tram;
                TrafficTargetUtils.ProcessAchievedTarget(Entities, GetCommandBuffer(), vehicle, destination, ref state,
                    Entities.Singleton<TrafficParkingConfigReference>().Config, lockAligment: isTram);
                break;
            case AchieveState.NoTarget:
                TrafficNoTargetUtils.AddNoTarget(
                    Entities,
                    GetCommandBuffer(),
                    vehicle,
                    ref state,
                    Entities.Singleton<TrafficDestinationConfigReference>().Config);
                break;
            case AchieveState.ChangeLane:
                ChangeLane(vehicle, ref destination, ref path, ref state, transform);
                break;
            case AchieveState.Backward:
                BackUp(vehicle, destination, path, transform);
                break;
            case AchieveState.Cull:
                // The vehicle goes only if the camera doesn't see it and the waypoint lies behind
                // its direction of travel. Otherwise nothing happens, and since the reason is
                // already cleared, Cull has to be set again for another try.
                if (!Entities.IsEnabled<InViewOfCameraTag>(vehicle) && WaypointAhead(path, transform) < 0)
                    GetCommandBuffer().SetEnabled<PooledEventTag>(vehicle, true);
                break;
        }
    }

    void ChangeLane(
        Entity vehicle,
        ref TrafficDestinationComponent destination,
        ref TrafficPathComponent path,
        ref TrafficStateComponent state,
        in LocalTransform transform)
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        var type = Entities.Read<TrafficTypeComponent>(vehicle);
        // Limits the index to the nodes that have another one after them. With 5 nodes, index 4
        // becomes 3, and 2 stays 2. With a single node, Min gives -1 and Max makes it 0;
        // Math.Clamp would throw there, because its upper limit would be below the lower one.
        var passed = Math.Max(Math.Min(path.LocalPathNodeIndex, graph.GetRouteNodes(path.CurrentGlobalPathIndex).Length - 2), 0);
        // If the lane is open to this type of vehicle at that node, there is no reason to leave
        // it.
        if (graph.IsAvailable(path.CurrentGlobalPathIndex, passed, type))
            return;
        // The result is the index of a path, or -1 if no lane is open. In that case the vehicle
        // keeps its path.
        var lane = graph.FindOpenLane(graph.GetPathData(path.CurrentGlobalPathIndex), type);
        if (lane == -1)
            return;
        TrafficChangeLaneUtils.SetWaitForChangeLane(
            Entities,
            GetCommandBuffer(),
            path.CurrentGlobalPathIndex,
            lane,
            passed,
            vehicle,
            ref path,
            ref destination,
            ref state,
            transform,
            Entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>().TryToGetSourceNode(lane));
    }

    /// <summary>
    /// Sends the vehicle back to a point on its lane before the waypoint. The point is as far from the waypoint as the vehicle is now.
    /// </summary>
    void BackUp(Entity vehicle, in TrafficDestinationComponent destination, in TrafficPathComponent path, in LocalTransform transform)
    {
        // A cosine within 0.1 of zero means that the waypoint is about 84 to 96 degrees off the
        // direction of travel. Vehicles that already drive backward are left alone.
        if (path.PathDirection != PathForwardType.Forward || Math.Abs(WaypointAhead(path, transform)) >= BesideDot)
            return;
        // If both points are the same, the lane has no direction and normalizing gives NaN, which
        // the next check catches.
        var lane = Vector3.Normalize(path.DestinationWayPoint - path.PreviousDestination);
        if (float.IsNaN(lane.X))
            return;
        // With the previous waypoint at Z 20, the next at Z 50 and a distance of 4, the vehicle is
        // sent to Z 46. As long as it has this component, the query above skips it.
        GetCommandBuffer().Add(vehicle, new TrafficCustomDestinationComponent
        {
            Destination = path.DestinationWayPoint - lane * destination.DistanceToWaypoint,
        });
    }

    /// <summary>Cosine of the angle to the waypoint: 1 if it is straight ahead in the direction of travel, -1 if it is behind.</summary>
    static float WaypointAhead(in TrafficPathComponent path, in LocalTransform transform)
    {
        var toWaypoint = Vector3.Normalize(path.DestinationWayPoint - transform.Position);
        // A vehicle that backs up travels against the way it faces, so the sign is turned.
        var forward = path.PathDirection == PathForwardType.Backward ? -transform.Forward : transform.Forward;
        // Height is left out here but counts in the normalized length, so a waypoint far above or
        // below gives a value closer to 0.
        return toWaypoint.X * forward.X + toWaypoint.Z * forward.Z;
    }
}
