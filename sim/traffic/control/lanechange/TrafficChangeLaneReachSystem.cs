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
        float nextCheck =
            (float)World.Time.ElapsedTime + Entities.Singleton<TrafficChangeLaneConfigReference>().Config.BlockDurationAfterChangeLane;
        foreach (Chunk chunk in cars)
        {
            var laneChanges = chunk.Write<TrafficChangeLaneComponent>();
            var changesLane = chunk.Enabled<TrafficChangingLaneEventTag>();
            foreach (int i in chunk)
            {
                if (!laneChanges[i].ReachedTarget)
                    continue;
                laneChanges[i].ReachedTarget = false;
                changesLane[i] = false;
                chunk.Write<TrafficTargetDirectionComponent>()[i].Direction = 0;
                // The lane may have been removed with its street. The car then keeps its old one.
                if (!graph.Exist(laneChanges[i].TargetPathGlobalIndex))
                    continue;
                laneChanges[i].CheckTimeStamp = nextCheck;
                ref TrafficPathComponent path = ref chunk.Write<TrafficPathComponent>()[i];
                ref TrafficDestinationComponent destination = ref chunk.Write<TrafficDestinationComponent>()[i];
                Join(
                    Entities,
                    chunk.Entities[i],
                    graph,
                    nodes,
                    laneChanges[i],
                    ref path,
                    ref destination,
                    ref chunk.Write<SpeedComponent>()[i]);
                TrafficTargetUtils.SetTarget(
                    ref path,
                    graph.GetPathNodeData(path.CurrentGlobalPathIndex, path.SourceLocalNodeIndex).Position,
                    path.DestinationWayPoint);
                destination.NextDestinationNode = Entity.Null;
                destination.CurrentNode = Entity.Null;
                destination.NextGlobalPathIndex = -1;
            }
        }
    }

    /// <summary>Makes the vehicle follow the lane to which it has changed.</summary>
    internal static void Join(
        EntityManager entities,
        Entity vehicle,
        PathGraphSystem.Singleton graph,
        TrafficNodeResolverSystem.RuntimePathDataRef nodes,
        in TrafficChangeLaneComponent laneChange,
        ref TrafficPathComponent path,
        ref TrafficDestinationComponent destination,
        ref SpeedComponent speed)
    {
        int lane = laneChange.TargetPathGlobalIndex;
        int next = laneChange.TargetLocalNodeIndex;
        int passed = Math.Max(next - 1, 0);
        ReadOnlySpan<RouteNodeData> waypoints = graph.GetRouteNodes(lane);
        path.CurrentGlobalPathIndex = lane;
        path.LocalPathNodeIndex = next;
        path.DestinationWayPoint = waypoints[next].Position;
        speed.LaneLimit = waypoints[passed].SpeedLimit;
        nodes.TryGetValue(lane, out destination.PreviousNode, out Entity node);
        Course.HeadFor(entities, vehicle, node, ref destination);
        destination.Destination = waypoints[^1].Position;
        destination.PathConnectionType = graph.GetPathData(lane).PathConnectionType;
    }
}
