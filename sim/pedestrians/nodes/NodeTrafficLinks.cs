namespace Streethaul.Sim.Pedestrians;

// Parked cars and stops: the place for cars and the place for people know each other.

/// <summary>On a pedestrian node: the traffic node that belongs to it, or none.</summary>
public struct NodeLinkedTrafficNodeComponent
{
    public Entity LinkedEntity;
}

/// <summary>In the buffer of a traffic node: a pedestrian node that belongs to it.</summary>
public struct ConnectedPedestrianNodeElement
{
    public Entity PedestrianNodeEntity;
}
