using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// The one way to send a driving vehicle elsewhere, whoever thinks of it. What the vehicle holds where
/// it was heading before, such as a parking place, is taken from it by whoever lent it.
/// </summary>
static class Course
{
    /// <summary>Names the node that the vehicle heads for now. Some nodes want to know who comes.</summary>
    internal static void HeadFor(EntityManager entities, Entity vehicle, Entity node, ref TrafficDestinationComponent destination)
    {
        destination.DestinationNode = node;
        if (entities.TryRead(node, out TrafficNodeSettingsComponent settings)
            && (settings.TrafficNodeTypeFlag & entities.Singleton<TrafficRoadConfigReference>().Config.LinkedNodeFlags) != 0)
            entities.SetEnabled<TrafficEnteringTriggerNodeTag>(vehicle, true);
    }

    /// <summary>From here on the vehicle is on this path, and has yet to choose the next. Where on it, the caller knows.</summary>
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

    /// <summary>The vehicle drives on along this path, from the point of it that is closest.</summary>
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
