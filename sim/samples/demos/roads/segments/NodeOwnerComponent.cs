namespace Streethaul.Sim.Samples.Demos;

/// <summary>Tells to which piece of road a node belongs.</summary>
public sealed class NodeOwnerComponent : SceneComponent
{
    RuntimeSegment? runtimeSegment;

    public RuntimeSegment? OwnerSegment => runtimeSegment;

    /// <summary>Takes the piece above the node, unless it has one.</summary>
    public void BindOwner()
    {
        if (!runtimeSegment.Exists())
            runtimeSegment = Object.GetInParents<RuntimeSegment>();
    }
}
