namespace Streethaul.Sim.Samples.Demos;

/// <summary>Stores to which road piece a node of a road belongs.</summary>
public sealed class NodeOwnerComponent : SceneComponent
{
    RuntimeSegment? runtimeSegment;

    public RuntimeSegment? OwnerSegment => runtimeSegment;

    /// <summary>Finds the road piece among the parents of the node, unless one was set.</summary>
    public void BindOwner()
    {
        if (!runtimeSegment.Exists())
            runtimeSegment = Object.GetInParents<RuntimeSegment>();
    }
}
