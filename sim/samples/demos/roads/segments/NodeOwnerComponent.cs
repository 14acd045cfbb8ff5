namespace Streethaul.Sim.Samples.Demos;

/// <summary>Stores to which segment a node of a road belongs.</summary>
public sealed class NodeOwnerComponent : SceneComponent
{
    RuntimeSegment? runtimeSegment;

    public RuntimeSegment? OwnerSegment => runtimeSegment;

    /// <summary>Finds the segment among the parents of the node, unless one was set.</summary>
    public void BindOwner()
    {
        if (!runtimeSegment.Exists())
            runtimeSegment = Object.GetInParents<RuntimeSegment>();
    }
}
