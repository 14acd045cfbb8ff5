namespace Streethaul.Sim.CrowdAnim;

/// <summary>
/// Short sequences of clips, for example for sitting down. Each of them is a layer, and has a trigger that starts it. A tool edits only the
/// selected layer.
/// </summary>
public sealed class AnimatorDataContainer : AssetRecord
{
    public List<TransitionLayerData> layers = [];

    /// <summary>-1 for none.</summary>
    public int SelectedLayerIndex { get; set; } = -1;

    public int LayerCount => layers.Count;
    public TransitionLayerData? GetLayerData(int index) => (uint)index < (uint)layers.Count ? layers[index] : null;
    public TransitionLayerData? GetSelectedLayerData() => GetLayerData(SelectedLayerIndex);

    // ---- layers ----

    public void AddLayer() => layers.Add(new());

    /// <summary>Returns false if there is no such layer.</summary>
    public bool RemoveLayer(int index) => GetLayerData(index) is { } layer && layers.Remove(layer);
    public bool RemoveSelectedLayer() => RemoveLayer(SelectedLayerIndex);

    public void ClearAll()
    {
        layers.Clear();
        SelectedLayerIndex = 0;
    }

    // ---- nodes of the selected layer ----

    public AnimationNodeData GenerateAnimationNode(string name, string guid) => AddNode(new AnimationNodeData { Name = name }, guid);
    public TransitionNodeData GenerateTransitionNode(string name, string guid) => AddNode(new TransitionNodeData { Name = name }, guid);

    public T AddNode<T>(T nodeData, string guid) where T : NodeData
    {
        var layer = GetSelectedLayerData() ?? throw new InvalidOperationException("No layer is selected.");
        nodeData.Guid = guid;
        layer.AllNodes.TryToAdd(nodeData);
        return nodeData;
    }

    public bool TryToRemoveNode(NodeData nodeData) => TryToRemoveNode(nodeData, SelectedLayerIndex);
    public bool TryToRemoveNode(NodeData nodeData, int layerIndex) => GetLayerData(layerIndex)?.AllNodes.Remove(nodeData) == true;
    public bool TryToRemoveNode(string guid) => TryToRemoveNode(guid, SelectedLayerIndex);

    public bool TryToRemoveNode(string guid, int layerIndex) =>
        GetLayerData(layerIndex)?.AllNodes.Find(node => node.Guid == guid) is { } found && TryToRemoveNode(found, layerIndex);

    public bool TryToRemoveNodeFromAll(NodeData nodeData) => layers.Any(layer => layer.AllNodes.Remove(nodeData));

    /// <summary>Returns false if the target already follows the source.</summary>
    public static bool Connect(NodeData sourceNode, NodeData targetNode) => sourceNode.ConnectedNodes.TryToAdd(targetNode);
    public static bool Disconnect(NodeData sourceNode, NodeData targetNode) => sourceNode.ConnectedNodes.Remove(targetNode);

    public NodeData? GetEntryNode() => GetSelectedLayerData()?.EntryNode;
    public void SetEntryPoint(NodeData? relatedNode) => SetEntryPoint(relatedNode, SelectedLayerIndex);

    public void SetEntryPoint(NodeData? relatedNode, int layerIndex)
    {
        if (GetLayerData(layerIndex) is { } layer)
            layer.EntryNode = relatedNode;
    }
}

/// <summary>One sequence of clips.</summary>
public sealed class TransitionLayerData
{
    public NodeData? EntryNode;
    public string ActivateTrigger = "";

    /// <summary>The nodes that a tool shows, connected or not.</summary>
    public List<NodeData> AllNodes = [];

    public int ActivateTriggerHash => NameHash.Of(ActivateTrigger);
}

/// <summary>A clip of the sequence, or the transition between two clips.</summary>
public abstract class NodeData : AssetRecord
{
    public string Guid = "";

    /// <summary>The next nodes. Only the first one is used.</summary>
    public List<NodeData?> ConnectedNodes = [];
}

public sealed class AnimationNodeData : NodeData
{
    public string AnimName = "";

    public int AnimHash => NameHash.Of(AnimName);
}

public sealed class TransitionNodeData : NodeData
{
    public float TransitionDuration; // seconds
    public AnimationTransitionType AnimationTransitionType;
}
