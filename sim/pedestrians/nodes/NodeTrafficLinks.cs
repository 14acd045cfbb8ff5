namespace Streethaul.Sim.Pedestrians;

// These components link the traffic node of a parking place or bus stop with its pedestrian nodes.

/// <summary>The traffic node that belongs to this pedestrian node, or none.</summary>
public struct NodeLinkedTrafficNodeComponent
{
    public Entity LinkedEntity;
}

/// <summary>A pedestrian node that belongs to this traffic node. The traffic node has a buffer of these.</summary>
public struct ConnectedPedestrianNodeElement
{
    public Entity PedestrianNodeEntity;
}
