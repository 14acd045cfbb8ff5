/*
 * Completes a lane change once TrafficChangeLaneTargetSystem has set ReachedTarget. Join moves the
 * vehicle's path, waypoint, speed limit and destination over to the target lane, and OnUpdate then
 * puts off the next lane check and sets the target anew. Which lane and waypoint to take comes
 * from TrafficChangeLaneComponent, filled by CalcTargetLaneObstacles when the change began.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Puts a car that has reached its new lane onto that lane's path.</summary>
[CreatedOnRequest]
[RunsIn<LateEventGroup>]
public sealed class TrafficChangeLaneReachSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<TrafficTag, TrafficDestinationComponent, TrafficPathComponent, TrafficChangeLaneComponent>()
            .All<TrafficTargetDirectionComponent, SpeedComponent, TrafficChangingLaneEventTag>()
            .Any<TrafficDefaultTag, TrafficPlayerControlTag>();
        RunsOnlyWith(cars);
        RunsOnlyWith<TrafficNodeResolverSystem.RuntimePathDataRef>();
    }

    protected override void OnUpdate()
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        var nodes = Entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>();
        // PlanCheck in ChangeLaneJob returns early while CheckTimeStamp lies in the future, so
        // until this time the car changes again only if it is forced to.
        var nextCheck =
            (float)World.Time.ElapsedTime + Entities.Singleton<TrafficChangeLaneConfigReference>().Config.BlockDurationAfterChangeLane;
        foreach (var chunk in cars)
            foreach (var i in chunk)
            {
                if (!Join(Entities, chunk, i, graph, nodes))
                    continue;
                chunk.Write<TrafficChangeLaneComponent>()[i].CheckTimeStamp = nextCheck;
                ref var path = ref chunk.Write<TrafficPathComponent>()[i];
                // Has to follow Join, because it reads the path index and the waypoint that Join
                // has just written.
                TrafficTargetUtils.SetTarget(
                    ref path,
                    graph.GetPathNodeData(path.CurrentGlobalPathIndex, path.SourceLocalNodeIndex).Position,
                    path.DestinationWayPoint);
                chunk.Write<TrafficDestinationComponent>()[i].CurrentNode = Entity.Null;
            }
    }

    /// <summary>Makes a vehicle that has reached its new lane follow that lane. Returns whether it does.</summary>
    internal static bool Join(
        EntityManager entities,
        Chunk chunk,
        int i,
        PathGraphSystem.Singleton graph,
        TrafficNodeResolverSystem.RuntimePathDataRef nodes)
    {
        ref var laneChange = ref chunk.Write<TrafficChangeLaneComponent>()[i];
        if (!laneChange.ReachedTarget)
            return false;
        // The flag, the tag and the direction are reset before the lane is looked up, so the
        // change ends even when the lane is gone, and one arrival isn't handled twice.
        laneChange.ReachedTarget = false;
        chunk.SetEnabled<TrafficChangingLaneEventTag>(i, false);
        chunk.Write<TrafficTargetDirectionComponent>()[i].Direction = 0;
        var lane = laneChange.TargetPathGlobalIndex;
        // The lane may have been removed with its street. The vehicle then keeps its old one.
        if (!graph.Exist(lane))
            return false;
        var next = laneChange.TargetLocalNodeIndex;
        // The waypoint behind the vehicle, whose speed limit holds for the stretch it joins: 2 if
        // next is 3, and 0 if next is 0.
        var passed = Math.Max(next - 1, 0);
        var waypoints = graph.GetRouteNodes(lane);
        ref var path = ref chunk.Write<TrafficPathComponent>()[i];
        path.CurrentGlobalPathIndex = lane;
        path.LocalPathNodeIndex = next;
        path.DestinationWayPoint = waypoints[next].Position;
        chunk.Write<SpeedComponent>()[i].LaneLimit = waypoints[passed].SpeedLimit;
        ref var destination = ref chunk.Write<TrafficDestinationComponent>()[i];
        nodes.TryGetValue(lane, out destination.PreviousNode, out var node);
        Course.HeadFor(entities, chunk.Entities[i], node, ref destination);
        // During the change this held the joining point. From now on it is the end of the lane,
        // while DestinationWayPoint is just the next waypoint.
        destination.Destination = waypoints[^1].Position;
        destination.PathConnectionType = graph.GetPathData(lane).PathConnectionType;
        return true;
    }
}
