/*
 * Checks a walkway node and reports through log warnings, each ending with the text that Help
 * fetches. CheckConnections passes linked nodes whose objects are active to CheckConnection, which
 * can also be called for a single pair and returns its verdict. CheckType concerns crosswalk nodes
 * only and looks at what they are attached to.
 */
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.Roads;

/// <summary>Logs mistakes at the nodes of walkways.</summary>
static class PedestrianNodeChecks
{
    const string Id = ObjectUtils.InstanceIdText;

    static string Help => TrafficObjectFinderMessage.GetMessage();

    public static void CheckConnections(this PedestrianNode node)
    {
        foreach (var connected in node.GetConnectedNodes())
            if (connected.Object.IsActiveInHierarchy)
                node.CheckConnection(connected);
        // Both lists must be empty, and inactive neighbours still count here although the loop
        // above passes over them. A node without links is accepted if it has a merge node.
        var isAlone = node.autoConnectedPedestrianNodes.Count == 0 && node.defaultConnectedPedestrianNodes.Count == 0;
        if (isAlone && node.TryToGetMergeNode() is null)
            Log.Warning($"PedestrianNode {node.Object.Name} {Id} {node.InstanceId} doesn't have connections{Help}");
    }

    /// <summary>Returns false if the link should lead both ways, but doesn't.</summary>
    public static bool CheckConnection(this PedestrianNode node, PedestrianNode connected)
    {
        if (!node.PartialConnectedTo(connected))
            return true;
        Log.Warning($"PedestrianNode {Id} {node.InstanceId} partially connected with node {Id} {connected.InstanceId}{Help}");
        return false;
    }

    public static void CheckType(this PedestrianNode node)
    {
        if (node.PedestrianNodeType != PedestrianNodeType.CrosswalkNode)
            return;
        // A crosswalk node with a traffic node assigned gets this warning alone, because the
        // return skips the two checks below.
        if (node.ConnectedTrafficNode.Exists())
        {
            Log.Warning(
                $"PedestrianNode {Id} {node.InstanceId} has the type CrosswalkNode, but it's already connected to TrafficNode{Help}");
            return;
        }
        if (node.Get<PedestrianCrosswalkNodeAuthoring>() is null)
            Log.Warning(
                $"PedestrianNode {Id} {node.InstanceId} CrosswalkNode type should have PedestrianCrosswalkNodeAuthoring component with assigned paths{Help}");
        // One linked crosswalk node is enough to pass.
        if (!node.GetConnectedNodes().Any(connected => connected.PedestrianNodeType == PedestrianNodeType.CrosswalkNode))
            Log.Warning(
                $"PedestrianNode {Id} {node.InstanceId} has the type CrosswalkNode, but it doesn't have any connected CrosswalkNodes{Help}");
    }
}
