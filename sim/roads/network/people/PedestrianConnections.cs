namespace Streethaul.Sim.Roads;

/// <summary>Links authored pedestrian nodes with each other, and separates them.</summary>
public static class PedestrianConnections
{
    public static bool ConnectedTo(this PedestrianNode node, PedestrianNode other) =>
        node.defaultConnectedPedestrianNodes.Contains(other) || node.autoConnectedPedestrianNodes.Contains(other);

    /// <summary>
    /// Adds a link to the new node, but none back. Returns false if the link exists already, or if both are the same node.
    /// </summary>
    public static bool AddNode(this PedestrianNode node, PedestrianNode newNode) =>
        Add(node, newNode, node.defaultConnectedPedestrianNodes);

    public static bool AddAutoNode(this PedestrianNode node, PedestrianNode newNode) =>
        Add(node, newNode, node.autoConnectedPedestrianNodes);

    static bool Add(PedestrianNode node, PedestrianNode newNode, List<PedestrianNode> list)
    {
        if (newNode == node || node.ConnectedTo(newNode))
            return false;
        list.Add(newNode);
        return true;
    }

    /// <summary>Adds both links. Returns false if one of them exists already.</summary>
    public static bool AddConnection(this PedestrianNode node, PedestrianNode newNode) => node.AddNode(newNode) & newNode.AddNode(node);

    public static bool AddAutoConnection(this PedestrianNode node, PedestrianNode newNode) =>
        node.AddAutoNode(newNode) & newNode.AddAutoNode(node);

    public static bool TryToRemoveNode(this PedestrianNode node, PedestrianNode other)
    {
        if (!node.autoConnectedPedestrianNodes.Remove(other) && !node.defaultConnectedPedestrianNodes.Remove(other))
            return false;
        node.TryToRemoveConnectionData(other);
        return true;
    }

    public static bool RemoveConnection(this PedestrianNode node, PedestrianNode other) =>
        node.TryToRemoveNode(other) & other.TryToRemoveNode(node);

    public static bool HasDoubleConnection(this PedestrianNode node, PedestrianNode other) =>
        node.ConnectedTo(other) && other.ConnectedTo(node);

    public static bool CanConnectBeOneway(this PedestrianNode node, PedestrianNode other) =>
        node.ConnectedTo(other) && !other.ConnectedTo(node);

    public static bool IsOneWayConnection(this PedestrianNode node, PedestrianNode other) =>
        node.CanConnectBeOneway(other) && node.TryToGetConnectionData(other) is { Oneway: true };

    /// <summary>True if the link back is missing, although the link isn't declared as one-way.</summary>
    public static bool PartialConnectedTo(this PedestrianNode node, PedestrianNode other) =>
        !other.HasDoubleConnection(node) && !node.IsOneWayConnection(other);

    /// <summary>True if pedestrians can walk there: both nodes are active, and there is no road without a crosswalk between them.</summary>
    public static bool HasConnection(this PedestrianNode node, PedestrianNode other)
    {
        var crossesRoad = node.ConnectedTrafficNode.Exists() && node.ConnectedTrafficNode == other.ConnectedTrafficNode;
        if (crossesRoad && !node.ConnectedTrafficNode!.HasCrosswalk)
            return false;
        return node.Object.IsActiveInHierarchy && other.Object.IsActiveInHierarchy;
    }

    /// <summary>The callback may change the links.</summary>
    public static void IterateConnectedNodes(this PedestrianNode node, Action<PedestrianNode> callback)
    {
        foreach (var connected in GetConnectedNodes(node))
            callback(connected);
    }

    internal static PedestrianNode[] GetConnectedNodes(this PedestrianNode node) =>
        [.. node.autoConnectedPedestrianNodes.Concat(node.defaultConnectedPedestrianNodes).Where(connected => connected.Exists())];

    public static int ClearAutoConnection(this PedestrianNode node)
    {
        var count = node.autoConnectedPedestrianNodes.Count;
        node.autoConnectedPedestrianNodes.Clear();
        return count;
    }

    public static bool HasAnyPartial(this PedestrianNode node) => GetPartial(node).Length > 0;

    /// <summary>Adds the missing links back to this node.</summary>
    public static int ReconnectPartial(this PedestrianNode node)
    {
        var partial = GetPartial(node);
        foreach (var connected in partial)
            node.AddConnection(connected);
        return partial.Length;
    }

    public static int DisconnectPartial(this PedestrianNode node)
    {
        var partial = GetPartial(node);
        foreach (var connected in partial)
            node.RemoveConnection(connected);
        return partial.Length;
    }

    static PedestrianNode[] GetPartial(PedestrianNode node) => [.. node.GetConnectedNodes().Where(node.PartialConnectedTo)];

    /// <summary>
    /// Links two nodes, or separates them if they were linked. Where two road pieces meet, there are two crosswalks at the same position.
    /// Then this uses the ends that belong to the same junction.
    /// </summary>
    public static void ConnectOrDisconnect(this PedestrianNode node, PedestrianNode newNode)
    {
        (node, newNode) = ChooseEnds(node, newNode);
        if (node.AddNode(newNode))
            newNode.AddNode(node);
        else
            node.RemoveConnection(newNode);
    }

    static (PedestrianNode Node, PedestrianNode NewNode) ChooseEnds(PedestrianNode node, PedestrianNode newNode)
    {
        var merged = node.TryToGetMergeNode();
        if (newNode.TryToGetMergeNode() is not { } newMerged)
        {
            var crossroad = newNode.Object.GetInParents<TrafficLightCrossroad>();
            return merged is not null && crossroad is not null && CrossroadOf(merged) == crossroad ? (merged, newNode) : (node, newNode);
        }
        if (!node.ConnectedTrafficNode.Exists() || !newNode.ConnectedTrafficNode.Exists())
        {
            var segment = node.Object.GetInParents<RoadSegment>();
            return segment is not null && segment == newMerged.Object.GetInParents<RoadSegment>() ? (node, newMerged) : (node, newNode);
        }
        if (CrossroadOf(node) == CrossroadOf(newNode))
            return (node, newNode);
        if (merged is null)
            return (node, newMerged);
        return CrossroadOf(merged) == CrossroadOf(newNode) ? (merged, newNode) : (merged, newMerged);
    }

    static TrafficLightCrossroad? CrossroadOf(PedestrianNode node) => node.ConnectedTrafficNode?.TrafficLightCrossroad;

    /// <summary>Where two road pieces are merged, this is the other piece's end of the same crosswalk. Otherwise it is null.</summary>
    public static PedestrianNode? TryToGetMergeNode(this PedestrianNode node)
    {
        if (node.ConnectedTrafficNode is not { NodeIsMerged: true, MergeNode.TrafficNodeCrosswalk: { } across })
            return null;
        var twin = node == node.GetCrosswalk()?.pedestrianNode1 ? across.pedestrianNode2 : across.pedestrianNode1;
        return twin.Exists() && twin.Object.IsActiveInHierarchy ? twin : null;
    }

    public static TrafficNodeCrosswalk? GetCrosswalk(this PedestrianNode node) => node.ConnectedTrafficNode?.TrafficNodeCrosswalk;
}
