namespace Streethaul.Sim.Pedestrians;

// People who wait for a bus or tram stand in the queue of their stop's pedestrian node.

/// <summary>Enabled while a vehicle stands at the stop, for whose doors people queue.</summary>
public struct NodeProcessWaitQueueTag;

/// <summary>In the buffer of the node: one who waits, first come first.</summary>
public struct WaitQueueElement
{
    public Entity PedestrianEntity;

    /// <summary>He has been called to a door.</summary>
    public bool Activated;
}

public struct WaitQueueComponent
{
    /// <summary>Before this time nobody else is called.</summary>
    public float LastActiveTimeStamp;
    public int ActivatedCount;
}

/// <summary>On people in a queue. It outlives them, so that they leave it in any case.</summary>
public struct WaitQueueLinkedComponent : IOutlivesEntity
{
    public Entity NodeEntity;
}
