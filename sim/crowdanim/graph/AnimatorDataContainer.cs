namespace Streethaul.Sim.CrowdAnim;

/// <summary>Short sequences of clips, for example for sitting down. A trigger starts each of them.</summary>
public sealed class AnimatorDataContainer : AssetRecord
{
    public List<TransitionLayerData> layers = [];

    public int LayerCount => layers.Count;
    public TransitionLayerData? GetLayerData(int index) => (uint)index < (uint)layers.Count ? layers[index] : null;
}

/// <summary>One sequence of clips.</summary>
public sealed class TransitionLayerData
{
    public NodeData? EntryNode;
    public string ActivateTrigger = "";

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
