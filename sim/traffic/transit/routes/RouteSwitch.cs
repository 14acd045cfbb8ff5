using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Sends a vehicle from one node of its route to the next. Two kinds of routes share the format: in authored ones, a
/// route node names the lane that starts there; in those found by a search, the lane that leads there.
/// </summary>
sealed class RouteSwitch(EntityManager entities)
{
    /// <summary>Lower than all others, so that a vehicle that changes lanes goes last.</summary>
    const int LaneChangePriority = -5;
    const int None = -1;

    /// <summary>Where the vehicle drives next, and how.</summary>
    struct Step
    {
        internal Entity Node;
        internal Vector3 Destination;
        internal Vector3 Waypoint;
        internal Vector3 PreviousPoint;
        internal int LocalIndex;
        internal int Priority;
        internal float LaneLimit;
    }

    PathGraphSystem.Singleton graph = null!;
    TrafficNodeResolverSystem.RuntimePathDataRef nodesOfPaths;

    internal void Switch(Chunk chunk, int i, EntityCommandBuffer commands)
    {
        graph = entities.Singleton<PathGraphSystem.Singleton>();
        nodesOfPaths = entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>();
        Entity vehicle = chunk.Entities[i];
        ref TrafficFixedRouteComponent route = ref chunk.Write<TrafficFixedRouteComponent>()[i];
        ref TrafficDestinationComponent destination = ref chunk.Write<TrafficDestinationComponent>()[i];
        ref TrafficPathComponent path = ref chunk.Write<TrafficPathComponent>()[i];
        ref TrafficStateComponent state = ref chunk.Write<TrafficStateComponent>()[i];
        ref readonly LocalTransform transform = ref chunk.Read<LocalTransform>()[i];
        var nodes = entities.TryRead(route.RouteEntity, out DynamicBuffer<FixedRouteNodeElement>? known) && known is not null
            ? known
            : new();

        int current = route.RouteNodeIndex;
        int next = After(current, 1, nodes.Length, route.LoopPath);
        int following = After(current, 2, nodes.Length, route.LoopPath);
        // On a route found by a search, the road node at the end of a lane belongs to the next route node.
        int ahead = route.PathFinding ? 1 : 0;
        Entity nextNode = NodeOf(nodes, next, ahead);
        int lane = route.PathFinding ? KeyOf(nodes, next) : KeyOf(nodes, current);
        if (!entities.Has<TrafficNodeSettingsComponent>(nextNode) || !graph.Exist(lane))
        {
            if (route.PathFinding && current == route.RouteLength - 2)
                route.RouteNodeIndex = route.RouteLength - 1;
            state.AddIdleState<TrafficNoTargetTag>(entities, commands, vehicle, TrafficIdleState.NoTarget);
            return;
        }
        chunk.Write<TrafficTargetDirectionComponent>()[i].Direction = GetDirection(lane, transform);
        destination.NextGlobalPathIndex = KeyOf(nodes, next);
        Entity followingNode = NodeOf(nodes, following, ahead);
        var step = new Step
        {
            Node = nextNode,
            LocalIndex = 1,
            Priority = graph.GetPathData(lane).Priority,
            LaneLimit = graph.GetPathNodeData(lane, 0).SpeedLimit,
        };
        if (route.PathFinding)
            OnFoundRoute(
                nodes,
                ref route,
                ref next,
                following,
                ref lane,
                vehicle,
                transform,
                path,
                destination,
                ref state,
                commands,
                ref step);
        else
        {
            OnAuthoredRoute(nodes, current, next, lane, vehicle, ref state, commands, ref step);
            destination.CurrentNode = destination.DestinationNode;
        }
        path.PathDirection = PathForwardType.Forward;
        path.Priority = step.Priority;
        path.DestinationWayPoint = step.Waypoint;
        path.PreviousDestination = step.PreviousPoint;
        path.LocalPathNodeIndex = step.LocalIndex;
        path.CurrentGlobalPathIndex = lane;
        path.ForceTargetDirection = Vector3.Zero;
        destination.PreviousNode = destination.DestinationNode;
        Course.HeadFor(entities, vehicle, step.Node, ref destination);
        destination.NextDestinationNode = followingNode;
        destination.Destination = step.Destination;
        // Authored routes lead from road node to road node.
        destination.PathConnectionType = route.PathFinding ? graph.GetPathData(lane).PathConnectionType : PathConnectionType.TrafficNode;
        chunk.Write<SpeedComponent>()[i].LaneLimit = step.LaneLimit;
        route.RouteNodeIndex = next;
    }

    static int After(int current, int count, int length, bool loops) =>
        length == 0 ? None : loops ? (current + count) % length : current + count < length ? current + count : None;

    static Entity NodeOf(DynamicBuffer<FixedRouteNodeElement> nodes, int index, int ahead) =>
        index != None && index + ahead < nodes.Length ? nodes[index + ahead].TrafficNodeEntity : Entity.Null;

    static int KeyOf(DynamicBuffer<FixedRouteNodeElement> nodes, int index) =>
        index >= 0 && index < nodes.Length ? nodes[index].PathKey : None;

    int GetDirection(int lane, in LocalTransform transform)
    {
        if (graph.GetPathData(lane).PathCurveType == PathCurveType.StraightLine)
            return 0;
        return Angles.Turn(transform.Forward, graph.GetEndPosition(lane) - transform.Position) > 0 ? 1 : -1;
    }

    void OnAuthoredRoute(
        DynamicBuffer<FixedRouteNodeElement> nodes,
        int current,
        int next,
        int lane,
        Entity vehicle,
        ref TrafficStateComponent state,
        EntityCommandBuffer commands,
        ref Step step)
    {
        if (!nodes[current].IsChangeLaneNode)
        {
            // The place where a lane change starts lies before the road node at the end of the lane.
            step.Destination = nodes[next].IsChangeLaneNode ? nodes[next].Position : entities.Read<LocalToWorld>(step.Node).Position;
            step.PreviousPoint = graph.GetPathNodeData(lane, 0).Position;
            step.Waypoint = graph.GetPathNodeData(lane, 1).Position;
            return;
        }
        ref readonly FixedRouteNodeElement target = ref nodes[next];
        Wait(vehicle, ref state, commands, new TrafficChangeLaneRequestedPositionComponent
        {
            Destination = target.Position,
            TargetPathKey = target.PathKey,
            TargetPathNodeIndex = target.CustomLocalTargetWaypointIndex,
            TargetSourceLaneEntity = target.TrafficNodeEntity,
        });
        step.Destination = target.Position;
        step.Waypoint = target.Position;
        step.Priority = LaneChangePriority;
        step.LaneLimit = nodes[current].CustomSpeedLimit;
    }

    void OnFoundRoute(
        DynamicBuffer<FixedRouteNodeElement> nodes,
        ref TrafficFixedRouteComponent route,
        ref int next,
        int following,
        ref int lane,
        Entity vehicle,
        in LocalTransform transform,
        in TrafficPathComponent path,
        in TrafficDestinationComponent destination,
        ref TrafficStateComponent state,
        EntityCommandBuffer commands,
        ref Step step)
    {
        int source = route.RouteNodeIndex;
        bool startsOnChange = source == 0 && !route.StartFromChangeLane && nodes[0].IsChangeLaneNode;
        bool fromChangeLane = startsOnChange;
        if (source != 0 || route.StartFromChangeLane)
        {
            source = Math.Max(source, 1);
            fromChangeLane = nodes[next].IsChangeLaneNode && nodes[source].IsChangeLaneNode;
        }
        if (fromChangeLane || nodes[next].IsChangeLaneNode)
        {
            int from = startsOnChange ? source : next;
            int to = startsOnChange ? next : following;
            ChangeLane(
                nodes[from].PathKey,
                nodes[Math.Max(to, 0)],
                fromChangeLane ? path.SourceLocalNodeIndex : 0,
                vehicle,
                transform,
                ref state,
                commands,
                ref step);
            if (startsOnChange)
            {
                // The vehicle stays on its own lane until it changes, so that cars on the other lane can pass it.
                lane = path.CurrentGlobalPathIndex;
                step.LocalIndex = path.LocalPathNodeIndex;
                route.StartFromChangeLane = true;
                next = 0;
            }
        }
        else
        {
            bool goesOn = nodes[source].PathKey == path.CurrentGlobalPathIndex && nodes[source].IsChangeLaneNode;
            bool joins = nodes[source].NodeType == FixedRouteNodeType.PathPoint
                && graph.GetPathData(nodes[source].PathKey).ConnectedPathIndex == lane;
            step.LocalIndex = joins
                    ? PathEntry.WaypointBefore(graph, destination.Destination, path.CurrentGlobalPathIndex, graph.GetRouteNodes(lane)) + 1
                : goesOn ? path.LocalPathNodeIndex
                : 1;
            step.LocalIndex = Math.Min(step.LocalIndex, graph.GetRouteNodes(lane).Length - 1);
            step.Waypoint = graph.GetPathNodeData(lane, step.LocalIndex).Position;
        }
        // If a lane joins another one, its road node lies behind the place where they meet.
        step.Destination = graph.GetPathData(lane).PathConnectionType == PathConnectionType.PathPoint ? graph.GetEndPosition(lane)
            : entities.TryRead(step.Node, out LocalToWorld node) ? node.Position
            : step.Waypoint;
        step.PreviousPoint = graph.GetPathNodeData(lane, Math.Clamp(step.LocalIndex - 1, 0, graph.GetRouteNodes(lane).Length - 1)).Position;
    }

    void ChangeLane(int sourceLane, in FixedRouteNodeElement target, int sourceWaypoint, Entity vehicle, in LocalTransform transform,
        ref TrafficStateComponent state, EntityCommandBuffer commands, ref Step step)
    {
        bool found = TrafficChangeLaneUtils.GetTargetLanePositionAndIndex(
            graph,
            transform.Position,
            sourceLane,
            target.PathKey,
            sourceWaypoint,
            entities.Singleton<TrafficChangeLaneConfigReference>().Config.MinChangeLaneOffset,
            out int targetWaypoint,
            out Vector3 point);
        if (!found)
        {
            targetWaypoint = graph.GetRouteNodes(target.PathKey).Length - 1;
            point = graph.GetEndPosition(target.PathKey);
        }
        Wait(vehicle, ref state, commands, new TrafficChangeLaneRequestedPositionComponent
        {
            Destination = point,
            TargetPathKey = target.PathKey,
            TargetPathNodeIndex = targetWaypoint,
            TargetSourceLaneEntity = target.TrafficNodeEntity,
            CheckNextPaths = !found,
        });
        step.Node = nodesOfPaths.TryToGetConnectedNode(target.PathKey);
        step.LocalIndex = targetWaypoint;
        step.Waypoint = point;
    }

    void Wait(
        Entity vehicle,
        ref TrafficStateComponent state,
        EntityCommandBuffer commands,
        TrafficChangeLaneRequestedPositionComponent request)
    {
        commands.Add(vehicle, request);
        state.AddIdleState<TrafficWaitForChangeLaneTag>(entities, commands, vehicle, TrafficIdleState.WaitForChangeLane);
    }
}
