namespace Streethaul.Sim.Pedestrians;

/// <summary>Distance of a pedestrian from his target. Written by <see cref="ReachTestSystem"/> while he walks.</summary>
public struct DestinationDistanceComponent
{
    /// <summary>Square metres.</summary>
    public float DestinationDistanceSQ;
}

/// <summary>Enabled while the pedestrian has a target to walk to.</summary>
public struct HasTargetTag;

/// <summary>Enabled when the target is reached, until an <see cref="ArrivalSystem"/> handles the arrival.</summary>
public struct ReachTargetTag;

/// <summary>Enabled while the pedestrian waits for his next node.</summary>
public struct ProcessEnterDefaultNodeTag;

/// <summary>Enabled for about a frame after the pedestrian has reached a node.</summary>
public struct PostReachEventTag;

/// <summary>Enabled while the pedestrian follows a route that was chosen for him.</summary>
public struct CustomReachTargetTag;

// Each of these is added to a pedestrian who has reached the kind of node in its name, until a system handles the arrival.
public struct ProcessEnterSeatNodeTag;
public struct ProcessEnterCarParkingNodeTag;
public struct ProcessEnterTrafficStationNodeTag;
public struct ProcessEnterTrafficEntryNodeTag;

/// <summary>Present while a pedestrian rests at a node or queues at a stop.</summary>
public struct IdleTimeComponent
{
    public bool IsInitialized;

    /// <summary>World time in seconds at which the rest ends.</summary>
    public float DisableIdleTimestamp;
    public Entity IdleNode;
}
