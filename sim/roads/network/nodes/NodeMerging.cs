namespace Streethaul.Sim.Roads;

/// <summary>Merges two nodes at the same position. Then neither of them needs external paths.</summary>
public static class NodeMerging
{
    /// <summary>Merges the two nodes. `auto` changes only the first one, because the other one is merged already.</summary>
    public static void SetMerge(this TrafficNode node, TrafficNode mergeNode, bool auto = false)
    {
        if (mergeNode == node || mergeNode == node.MergeNode)
            return;
        node.UnselectMerge(auto, makeDefaultConnection: false);
        node.MergeNode = mergeNode;
        node.ExternalConnection = TrafficNode.ExternalConnectionType.MergeNode;
        if (!auto)
            mergeNode.SetMerge(node, auto: true);
    }

    /// <summary>`auto` also separates the other node. `makeDefaultConnection` lets the node use external paths again.</summary>
    public static void UnselectMerge(this TrafficNode node, bool auto, bool makeDefaultConnection)
    {
        if (!node.MergeNode.Exists())
            return;
        if (auto)
            node.MergeNode.UnselectMerge(auto: false, makeDefaultConnection);
        node.MergeNode = null;
        if (makeDefaultConnection)
            node.ExternalConnection = TrafficNode.ExternalConnectionType.Path;
    }
}
