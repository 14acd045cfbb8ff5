using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Sends driving vehicles elsewhere. All systems use it for that. If a vehicle had reserved a place at its old destination,
/// such as a parking place, the system that manages these places releases it.
/// </summary>
static class Course
{
    /// <summary>Sets the node to which the vehicle drives, and requests a place there if the node has places to reserve.</summary>
    internal static void HeadFor(EntityManager entities, Entity vehicle, Entity node, ref TrafficDestinationComponent destination)
    {
        destination.DestinationNode = node;
        if (entities.TryRead(node, out TrafficNodeSettingsComponent settings)
            && (settings.TrafficNodeTypeFlag & entities.Singleton<TrafficRoadConfigReference>().Config.LinkedNodeFlags) != 0)
            entities.SetEnabled<TrafficEnteringTriggerNodeTag>(vehicle, true);
    }

    /// <summary>Puts the vehicle onto a path. The path after it isn't chosen yet. The caller has to set the waypoint.</summary>
    internal static void Take(EntityManager entities, PathGraphSystem.Singleton graph, Entity vehicle, int taken, Entity node,
        ref TrafficPathComponent path, ref TrafficDestinationComponent destination)
    {
        ref readonly PathData data = ref graph.GetPathData(taken);
        path.CurrentGlobalPathIndex = taken;
        path.Priority = data.Priority;
        destination.Destination = graph.GetEndPosition(taken);
        destination.PathConnectionType = data.PathConnectionType;
        destination.NextDestinationNode = Entity.Null;
        destination.NextGlobalPathIndex = -1;
        HeadFor(entities, vehicle, node, ref destination);
    }

    /// <summary>Makes the vehicle follow a path from its closest point on.</summary>
    internal static void JoinNearby(EntityManager entities, PathGraphSystem.Singleton graph, Entity vehicle, int taken)
    {
        ref TrafficPathComponent path = ref entities.Write<TrafficPathComponent>(vehicle);
        ref TrafficDestinationComponent destination = ref entities.Write<TrafficDestinationComponent>(vehicle);
        var nodes = entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>();
        nodes.TryGetValue(taken, out destination.PreviousNode, out Entity node);
        Take(entities, graph, vehicle, taken, node, ref path, ref destination);
        destination.CurrentNode = Entity.Null;
        graph.GetClosestPoint(taken, entities.Read<LocalTransform>(vehicle).Position, out int passed);
        path.LocalPathNodeIndex = Math.Min(passed + 1, graph.GetRouteNodes(taken).Length - 1);
        path.DestinationWayPoint = graph.GetPathNodeData(taken, path.LocalPathNodeIndex).Position;
        path.PathDirection = PathForwardType.Forward;
        path.ForceTargetDirection = Vector3.Zero;
    }
}
