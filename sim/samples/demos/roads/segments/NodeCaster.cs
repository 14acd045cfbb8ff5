using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// Lets the pedestrian node of its object look for nodes of other pieces, in the directions that the node has switched on.
/// </summary>
public sealed class NodeCaster : SceneComponent
{
    PedestrianNode? pedestrianNode;

    public PedestrianNode? OwnerNode { get => pedestrianNode; set => pedestrianNode = value; }

    /// <summary>Takes the node of the same object, unless it has one.</summary>
    public void BindOwner()
    {
        if (!pedestrianNode.Exists())
            pedestrianNode = Get<PedestrianNode>();
    }

    /// <summary>Collects the nodes in sight, without a link to them.</summary>
    public void Cast(List<PedestrianNode> list) => pedestrianNode!.ConnectDirections(list, autoConnect: false);
}
