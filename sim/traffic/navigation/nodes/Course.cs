using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Sends driving vehicles to another node, or onto another path. If a vehicle had reserved a place at its old destination, such as a
/// parking place, the system that manages these places releases it.
/// </summary>
static class Course
{
    /// <summary>
    /// Sends the vehicle to another node. It forgets which path it has chosen to drive on from there, unless it follows a route, which
    /// tells it the next path.
    /// </summary>
    internal static void HeadFor(EntityManager entities, Entity vehicle, Entity node, ref TrafficDestinationComponent destination)
    {
        SetNode(entities, vehicle, node, ref destination);
        if (entities.IsEnabled<TrafficDefaultTag>(vehicle) || entities.Has<TrafficPlayerControlTag>(vehicle))
            ForgetNext(entities, vehicle, ref destination);
    }

    /// <summary>Sets the node to which the vehicle drives, and requests a place there if the node has places to reserve.</summary>
    static void SetNode(EntityManager entities, Entity vehicle, Entity node, ref TrafficDestinationComponent destination)
    {
        destination.DestinationNode = node;
        // Wagons and trailers reserve no place of their own.
        if (entities.Has<TrafficEnteringTriggerNodeTag>(vehicle)
            && entities.TryRead(node, out TrafficNodeSettingsComponent settings)
            && (settings.TrafficNodeTypeFlag & entities.Singleton<TrafficRoadConfigReference>().Config.LinkedNodeFlags) != 0)
            entities.SetEnabled<TrafficEnteringTriggerNodeTag>(vehicle, true);
    }

    /// <summary>
    /// Forgets the path after the vehicle's own one. A vehicle that chooses its way by itself chooses another at once, because it brakes
    /// before a node as long as it doesn't know how it drives on from there.
    /// </summary>
    internal static void ForgetNext(EntityManager entities, Entity vehicle, ref TrafficDestinationComponent destination)
    {
        destination.NextDestinationNode = Entity.Null;
        destination.NextGlobalPathIndex = -1;
        // If the node isn't loaded yet, the vehicle chooses when it is. Now it would find no path, and stop.
        if (entities.IsEnabled<TrafficDefaultTag>(vehicle) && entities.Exists(destination.DestinationNode))
            entities.SetEnabled<TrafficNextTrafficNodeRequestTag>(vehicle, true);
    }

    /// <summary>Puts the vehicle onto a path. The caller has to set the waypoint.</summary>
    internal static void Take(EntityManager entities, PathGraphSystem.Singleton graph, Entity vehicle, int taken, Entity node,
        ref TrafficPathComponent path, ref TrafficDestinationComponent destination)
    {
        ref readonly var data = ref graph.GetPathData(taken);
        path.CurrentGlobalPathIndex = taken;
        path.Priority = data.Priority;
        destination.SetEnd(graph.GetEndPosition(taken), entities.Read<LocalTransform>(vehicle).Position);
        destination.PathConnectionType = data.PathConnectionType;
        SetNode(entities, vehicle, node, ref destination);
        ForgetNext(entities, vehicle, ref destination);
    }

    /// <summary>Makes the vehicle follow a path from its closest point on.</summary>
    internal static void JoinNearby(EntityManager entities, PathGraphSystem.Singleton graph, Entity vehicle, int taken)
    {
        ref var path = ref entities.Write<TrafficPathComponent>(vehicle);
        ref var destination = ref entities.Write<TrafficDestinationComponent>(vehicle);
        var nodes = entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>();
        nodes.TryGetValue(taken, out destination.PreviousNode, out var node);
        Take(entities, graph, vehicle, taken, node, ref path, ref destination);
        destination.CurrentNode = Entity.Null;
        FollowFromBeside(graph, entities.Read<LocalTransform>(vehicle), entities.Read<BoundsComponent>(vehicle), ref path);
        path.ForceTargetDirection = Vector3.Zero;
    }

    /// <summary>Makes a vehicle that isn't on its path drive back onto it.</summary>
    /// <returns>The waypoint at which the part of the path that is closest to the vehicle begins.</returns>
    internal static int FollowFromBeside(
        PathGraphSystem.Singleton graph,
        in LocalTransform transform,
        in BoundsComponent bounds,
        ref TrafficPathComponent path)
    {
        var nodes = graph.GetRouteNodes(path.CurrentGlobalPathIndex);
        var beside = graph.GetClosestPoint(path.CurrentGlobalPathIndex, transform.Position, out var nearest);
        var ahead = nearest;
        if (nearest + 1 < nodes.Length
            && Vector3.Dot(nodes[nearest + 1].Position - nodes[nearest].Position, nodes[nearest].Position - transform.Position) < 0)
            ahead = FirstWithinReach(nodes, nearest + 1, transform, bounds);
        path.LocalPathNodeIndex = ahead;
        path.PathDirection = nodes[Math.Max(ahead - 1, nearest)].ForwardNodeDirectionType;
        path.PreviousDestination = transform.Position with { Y = beside.Y };
        path.DestinationWayPoint = nodes[ahead].Position;
        return nearest;
    }

    /// <summary>
    /// Returns the first waypoint that the vehicle reaches by steering. It would turn on the spot for one that lies within its turning
    /// circle. The radius of this circle is about the vehicle's length.
    /// </summary>
    static int FirstWithinReach(ReadOnlySpan<RouteNodeData> nodes, int first, in LocalTransform transform, in BoundsComponent bounds)
    {
        for (var i = first; i < nodes.Length; i++)
        {
            var offset = (nodes[i].Position - transform.Position).Flat();
            var ahead = Vector3.Dot(offset, transform.Forward) * (nodes[i - 1].ForwardNodeDirection ? 1 : -1);
            var aside = MathF.Abs(Vector3.Dot(offset, transform.Right));
            if (ahead > 0 && offset.LengthSquared() > 2 * bounds.Size.Z * aside)
                return i;
        }
        return first;
    }
}
