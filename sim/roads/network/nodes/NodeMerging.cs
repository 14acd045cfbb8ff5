namespace Streethaul.Sim.Roads;

/// <summary>Joins two nodes that stand at the same place. Then neither needs external paths.</summary>
public static class NodeMerging
{
    /// <summary>Automatic for the second of the two, which must not answer in its turn.</summary>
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

    /// <summary>Automatically also for the other node. With a default connection the node goes on through external paths again.</summary>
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
