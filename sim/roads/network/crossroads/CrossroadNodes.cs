namespace Streethaul.Sim.Roads;

/// <summary>Assigns the nodes of a junction to its light groups.</summary>
public static class CrossroadNodes
{
    /// <summary>Stores the list itself, not a copy.</summary>
    public static void Initialize(this TrafficLightCrossroad crossroad, List<TrafficNode> trafficNodes) =>
        crossroad.TrafficNodes = trafficNodes;

    public static bool AddNode(this TrafficLightCrossroad crossroad, TrafficNode node) => crossroad.TrafficNodes.TryToAdd(node);

    /// <summary>Removes the node from its light group, and from the junction if included.</summary>
    public static void RemoveNode(this TrafficLightCrossroad crossroad, TrafficNode node, bool includeRemoveFromAllNodes = true)
    {
        if (!crossroad.TrafficNodes.Contains(node))
            return;
        crossroad.RemoveLight(node);
        if (includeRemoveFromAllNodes)
            crossroad.TrafficNodes.Remove(node);
    }

    public static void ClearNodes(this TrafficLightCrossroad crossroad) => crossroad.TrafficNodes.Clear();

    public static int TrafficNodeDefaultCount(this TrafficLightCrossroad crossroad) =>
        crossroad.TrafficNodes.Count(node => node.Exists() && node.TrafficNodeType == TrafficNodeType.Default);

    public static TrafficLightHandler? GetTrafficLightHandlerContainsNode(this TrafficLightCrossroad crossroad, TrafficNode node) =>
        crossroad.GetHandlers().FirstOrDefault(handler => handler.HasNode(node));

    /// <summary>Moves the node to a group. Returns false if it is there already, or if there is no such group.</summary>
    public static bool AddLight(this TrafficLightCrossroad crossroad, TrafficNode node, int lightIndex)
    {
        if (crossroad.GetTrafficLightHandler(lightIndex) is not { } handler)
        {
            Log.Info(
                $"TrafficLightCrossroad. Failed to add light to traffic node '{node.Object.Name}'. Light handler with {lightIndex} doesn't exist");
            return false;
        }
        var current = crossroad.GetTrafficLightHandlerContainsNode(node);
        if (current == handler)
            return false;
        current?.TryToRemoveNode(node);
        handler.AddNode(node);
        return true;
    }

    public static bool RemoveLight(this TrafficLightCrossroad crossroad, TrafficNode node) =>
        crossroad.GetTrafficLightHandlerContainsNode(node)?.TryToRemoveNode(node) ?? false;

    public static bool AddLight(this TrafficLightCrossroad crossroad, PedestrianNode node, int lightIndex)
    {
        if (crossroad.GetTrafficLightHandler(lightIndex) is not { } handler)
        {
            Log.Info(
                $"TrafficLightCrossroad. Failed to add light to pedestrian node '{node.Object.Name}'. Light handler with {lightIndex} doesn't exist");
            return false;
        }
        if (node.RelatedTrafficLightHandler == handler)
            return false;
        node.RelatedTrafficLightHandler = handler;
        return true;
    }

    public static bool RemoveLight(this TrafficLightCrossroad crossroad, PedestrianNode node)
    {
        var had = node.RelatedTrafficLightHandler is not null;
        node.RelatedTrafficLightHandler = null;
        return had;
    }

    /// <summary>
    /// Pedestrians cross while the cars of the node wait: in the green phase of the other group, or in a phase
    /// of their own if there are more than two groups. Arrows don't count as groups here.
    /// </summary>
    public static void InitializeTrafficNodeCrosswalk(this TrafficLightCrossroad crossroad, TrafficNode node)
    {
        if (node.TrafficNodeCrosswalk is not { IsDestroyed: false } crosswalk)
            return;
        TrafficLightHandler[] handlers = [.. crossroad.GetHandlers().Where(handler => !crossroad.IsArrowLight(handler))];
        var chosen = handlers.Count(handler => handler.Object.IsActive) > 2
            ? handlers.MaxBy(handler => handler.RelatedLightIndex)
            : handlers.FirstOrDefault(handler => handler != node.TrafficLightHandler);
        crosswalk.pedestrianNode1?.RelatedTrafficLightHandler = chosen;
        crosswalk.pedestrianNode2?.RelatedTrafficLightHandler = chosen;
    }
}
