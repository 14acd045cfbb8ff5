namespace Streethaul.Sim.Pedestrians;

// These components link a traffic node with its pedestrian nodes, such as those at a parking place, a bus stop or a crosswalk.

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
