using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Sends a vehicle from one node of its route to the next. A route node names the lane that starts there. There are two kinds of routes: on
/// authored ones, <see cref="TrafficFixedRouteComponent.RouteNodeIndex"/> is the node ahead of the vehicle; on those found by a search, the
/// one behind it.
/// </summary>
readonly struct RouteSwitch(
    EntityManager entities,
    PathGraphSystem.Singleton graph,
    TrafficNodeResolverSystem.RuntimePathDataRef nodesOfPaths,
    TakenPlaces places,
    EntityCommandBuffer commands)
{
    /// <summary>Lower than the priority of any path, so that a vehicle that changes lanes goes last.</summary>
    const int LaneChangePriority = -5;

    /// <summary>Where the vehicle drives next, and how.</summary>
    record struct Step
    {
        /// <summary>The new value of <see cref="TrafficFixedRouteComponent.RouteNodeIndex"/>.</summary>
        internal int RouteNode;
        internal int Lane;
        internal Entity Node;
        internal Vector3 Destination;
        internal Vector3 Waypoint;
        internal Vector3 PreviousPoint;

        /// <summary>Index of the waypoint on the lane.</summary>
        internal int LocalIndex;
        internal int Priority;
        internal float LaneLimit;

        /// <summary>The lane change for which the vehicle has to wait first, if there is one.</summary>
        internal TrafficChangeLaneRequestedPositionComponent? LaneChange;
    }

    internal void Switch(in RouteVehicle vehicle)
    {
        var route = new RouteAhead(entities, vehicle.Route);
        // A wagon follows its train, even if the end of the lane has been unloaded since the train was there.
        var canEnter = entities.Has<TrafficNodeSettingsComponent>(route.NextNode) || entities.Has<TrafficWagonComponent>(vehicle.Entity);
        if (!canEnter || !graph.Exist(route.Lane))
        {
            StopWithoutTarget(vehicle);
            return;
        }
        if (vehicle.Route.PathFinding
            && places.IsTakenForGood(route.NextNode, vehicle.Entity)
            && TakenPlaces.LookForOther(entities, vehicle.Entity, route.NextNode))
        {
            // It would wait in the street for as long as the other one is parked. As soon as it knows its new route, it drives on.
            entities.SetEnabled<TrafficSwitchTargetNodeRequestTag>(vehicle.Entity, true);
            return;
        }
        vehicle.TargetDirection.Direction = PathEntry.GetDirection(
            vehicle.Transform,
            graph.GetPathData(route.Lane),
            graph.GetEndPosition(route.Lane));
        var step = vehicle.Route.PathFinding ? OnFoundRoute(vehicle, route) : OnAuthoredRoute(route);
        if (step.LaneChange is { } request)
            TrafficChangeLaneUtils.WaitFor(request, entities, commands, vehicle.Entity, ref vehicle.State);
        SetPath(ref vehicle.Path, step);
        SetDestination(vehicle, route, step);
        vehicle.Speed.LaneLimit = step.LaneLimit;
        vehicle.Route.RouteNodeIndex = step.RouteNode;
    }

    void StopWithoutTarget(in RouteVehicle vehicle)
    {
        ref var route = ref vehicle.Route;
        if (route.PathFinding && route.RouteNodeIndex == route.RouteLength - 2)
            route.RouteNodeIndex = route.RouteLength - 1;
        vehicle.State.AddIdleState<TrafficNoTargetTag>(entities, commands, vehicle.Entity, TrafficIdleState.NoTarget);
    }

    /// <summary>Fills in what most steps share. The caller adds the destination and the waypoints.</summary>
    Step AlongLane(in RouteAhead route) => new()
    {
        RouteNode = route.Next,
        Lane = route.Lane,
        Node = route.NextNode,
        LocalIndex = 1,
        Priority = graph.GetPathData(route.Lane).Priority,
        LaneLimit = graph.GetPathNodeData(route.Lane, 0).SpeedLimit,
    };

    Step OnAuthoredRoute(in RouteAhead route)
    {
        ref readonly var current = ref route.Nodes[route.Current];
        ref readonly var next = ref route.Nodes[route.Next];
        if (!current.IsChangeLaneNode)
            return AlongLane(route) with
            {
                // The place where a lane change starts lies before the road node at the end of the lane.
                Destination = next.IsChangeLaneNode ? next.Position
                    : entities.TryRead(route.NextNode, out LocalToWorld node) ? node.Position
                    : graph.GetEndPosition(route.Lane),
                PreviousPoint = graph.GetPathNodeData(route.Lane, 0).Position,
                Waypoint = graph.GetPathNodeData(route.Lane, 1).Position,
            };
        return AlongLane(route) with
        {
            Destination = next.Position,
            Waypoint = next.Position,
            Priority = LaneChangePriority,
            LaneLimit = current.CustomSpeedLimit,
            LaneChange = new()
            {
                Destination = next.Position,
                TargetPathKey = next.PathKey,
                TargetPathNodeIndex = next.CustomLocalTargetWaypointIndex,
                TargetSourceLaneEntity = next.TrafficNodeEntity,
            },
        };
    }

    Step OnFoundRoute(in RouteVehicle vehicle, in RouteAhead route)
    {
        var startsWithLaneChange = route.Current == 0 && !vehicle.Route.StartFromChangeLane && route.Nodes[0].IsChangeLaneNode;
        // Once the vehicle has changed lanes at the start, the first route node lies behind it.
        var source = vehicle.Route.StartFromChangeLane ? Math.Max(route.Current, 1) : route.Current;
        var step = startsWithLaneChange ? ChangeLaneAtStart(vehicle, route)
            : route.Nodes[route.Next].IsChangeLaneNode ? ChangeLaneAtNextNode(vehicle, route, route.Nodes[source])
            : StayOnLane(vehicle, route, route.Nodes[source]);

        // If a lane joins another one, its road node lies behind the place where they meet.
        step.Destination = graph.GetPathData(step.Lane).PathConnectionType == PathConnectionType.PathPoint ? graph.GetEndPosition(step.Lane)
            : entities.TryRead(step.Node, out LocalToWorld node) ? node.Position
            : step.Waypoint;
        var last = graph.GetRouteNodes(step.Lane).Length - 1;
        step.PreviousPoint = graph.GetPathNodeData(step.Lane, Math.Clamp(step.LocalIndex - 1, 0, last)).Position;
        return step;
    }

    /// <summary>The vehicle stays on its own lane until it changes, so that cars on the other lane can pass it.</summary>
    Step ChangeLaneAtStart(in RouteVehicle vehicle, in RouteAhead route)
    {
        vehicle.Route.StartFromChangeLane = true;
        var sourceLane = route.Nodes[0].PathKey;
        return ChangeLane(vehicle, AlongLane(route), sourceLane, vehicle.Path.SourceLocalNodeIndex, route.Nodes[route.Next]) with
        {
            RouteNode = 0,
            Lane = vehicle.Path.CurrentGlobalPathIndex,
            LocalIndex = vehicle.Path.LocalPathNodeIndex,
        };
    }

    Step ChangeLaneAtNextNode(in RouteVehicle vehicle, in RouteAhead route, in FixedRouteNodeElement source)
    {
        var sourceWaypoint = source.IsChangeLaneNode ? vehicle.Path.SourceLocalNodeIndex : 0;
        var sourceLane = route.Nodes[route.Next].PathKey;
        return ChangeLane(vehicle, AlongLane(route), sourceLane, sourceWaypoint, route.Nodes[Math.Max(route.Following, 0)]);
    }

    Step ChangeLane(in RouteVehicle vehicle, Step step, int sourceLane, int sourceWaypoint, in FixedRouteNodeElement target)
    {
        var found = TrafficChangeLaneUtils.GetTargetLanePositionAndIndex(
            graph,
            vehicle.Transform.Position,
            sourceLane,
            target.PathKey,
            sourceWaypoint,
            entities.Singleton<TrafficChangeLaneConfigReference>().Config.MinChangeLaneOffset,
            out var targetWaypoint,
            out var point);
        if (!found)
        {
            targetWaypoint = graph.GetRouteNodes(target.PathKey).Length - 1;
            point = graph.GetEndPosition(target.PathKey);
        }
        return step with
        {
            Node = nodesOfPaths.TryToGetConnectedNode(target.PathKey),
            LocalIndex = targetWaypoint,
            Waypoint = point,
            LaneChange = new()
            {
                Destination = point,
                TargetPathKey = target.PathKey,
                TargetPathNodeIndex = targetWaypoint,
                TargetSourceLaneEntity = target.TrafficNodeEntity,
                CheckNextPaths = !found,
            },
        };
    }

    Step StayOnLane(in RouteVehicle vehicle, in RouteAhead route, in FixedRouteNodeElement source)
    {
        var lane = route.Lane;
        ref readonly var path = ref vehicle.Path;
        var waypoints = graph.GetRouteNodes(lane);
        var hasChangedLane = source.PathKey == path.CurrentGlobalPathIndex && source.IsChangeLaneNode;
        var joins = source.NodeType == FixedRouteNodeType.PathPoint && graph.GetPathData(source.PathKey).ConnectedPathIndex == lane;
        var waypoint =
            joins ? PathEntry.WaypointBefore(graph, vehicle.Destination.Destination, path.CurrentGlobalPathIndex, lane) + 1
            : hasChangedLane ? path.LocalPathNodeIndex
            : 1;
        waypoint = Math.Min(waypoint, waypoints.Length - 1);
        return AlongLane(route) with { LocalIndex = waypoint, Waypoint = graph.GetPathNodeData(lane, waypoint).Position };
    }

    static void SetPath(ref TrafficPathComponent path, in Step step)
    {
        path.PathDirection = PathForwardType.Forward;
        path.Priority = step.Priority;
        path.DestinationWayPoint = step.Waypoint;
        path.PreviousDestination = step.PreviousPoint;
        path.LocalPathNodeIndex = step.LocalIndex;
        path.CurrentGlobalPathIndex = step.Lane;
        path.ForceTargetDirection = Vector3.Zero;
    }

    void SetDestination(in RouteVehicle vehicle, in RouteAhead route, in Step step)
    {
        ref var destination = ref vehicle.Destination;
        var isFound = vehicle.Route.PathFinding;
        if (!isFound)
            destination.CurrentNode = destination.DestinationNode;
        destination.PreviousNode = destination.DestinationNode;
        Course.HeadFor(entities, vehicle.Entity, step.Node, ref destination);
        destination.NextDestinationNode = route.FollowingNode;
        destination.NextGlobalPathIndex = route.NextLane;
        // The vehicle may leave the lane before its end, to change to another one.
        destination.SetEnd(graph.GetEndPosition(step.Lane), vehicle.Transform.Position);
        destination.Destination = step.Destination;
        // Authored routes lead from road node to road node.
        destination.PathConnectionType = isFound ? graph.GetPathData(step.Lane).PathConnectionType : PathConnectionType.TrafficNode;
    }
}
