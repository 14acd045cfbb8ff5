using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// Finds the next pedestrian node in each direction that is enabled on its own node. A road piece that is placed is connected to the
/// walkways round it in this way.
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
