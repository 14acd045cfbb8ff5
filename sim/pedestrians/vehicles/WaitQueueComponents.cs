namespace Streethaul.Sim.Pedestrians;

// Pedestrians who wait for a bus or tram queue at the pedestrian node of the stop.

/// <summary>Enabled while a vehicle stands at the stop, so that pedestrians can board.</summary>
public struct NodeProcessWaitQueueTag;

/// <summary>A pedestrian in the queue of a stop. The stop's node has a buffer of these, in order of arrival.</summary>
public struct WaitQueueElement
{
    public Entity PedestrianEntity;

    /// <summary>Whether the pedestrian has been sent to a door.</summary>
    public bool Activated;
}

public struct WaitQueueComponent
{
    /// <summary>World time in seconds before which no other pedestrian is sent to a door.</summary>
    public float LastActiveTimeStamp;
    public int ActivatedCount;
}

/// <summary>
/// The queue in which a pedestrian stands. This component outlives the pedestrian, so that he is always removed from the queue.
/// </summary>
public struct WaitQueueLinkedComponent : IOutlivesEntity
{
    public Entity NodeEntity;
}
