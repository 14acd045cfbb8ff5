namespace Streethaul.Sim.Samples.Demos;

/// <summary>On a node of a road: the segment to which it belongs.</summary>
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
