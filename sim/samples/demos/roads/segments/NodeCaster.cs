using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// Finds nodes of other road pieces near the pedestrian node of the same object. It looks in the directions that are enabled on the node.
/// </summary>
public sealed class NodeCaster : SceneComponent
{
    PedestrianNode? pedestrianNode;

    public PedestrianNode? OwnerNode { get => pedestrianNode; set => pedestrianNode = value; }

    /// <summary>Uses the node of the same object, unless another node was set.</summary>
    public void BindOwner()
    {
        if (!pedestrianNode.Exists())
            pedestrianNode = Get<PedestrianNode>();
    }

    /// <summary>Collects the nodes that it finds, without connecting them.</summary>
    public void Cast(List<PedestrianNode> list) => pedestrianNode!.ConnectDirections(list, autoConnect: false);
}
