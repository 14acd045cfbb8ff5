namespace Streethaul.Sim.Pedestrians;

/// <summary>Written by the reach test, unless somebody stands.</summary>
public struct DestinationDistanceComponent
{
    /// <summary>Square metres to the target point.</summary>
    public float DestinationDistanceSQ;
}

/// <summary>Enabled while somebody has a place to walk to.</summary>
public struct HasTargetTag;

/// <summary>Enabled when the place is reached, until somebody has seen to what follows.</summary>
public struct ReachTargetTag;

/// <summary>Enabled to ask for the next node.</summary>
public struct ProcessEnterDefaultNodeTag;

/// <summary>Enabled for about a frame after somebody has reached a node.</summary>
public struct PostReachEventTag;

/// <summary>Enabled while somebody follows a way that was chosen for him.</summary>
public struct CustomReachTargetTag;

// Added to whoever has reached a node of that kind.
public struct ProcessEnterSeatNodeTag;
public struct ProcessEnterCarParkingNodeTag;
public struct ProcessEnterTrafficStationNodeTag;
public struct ProcessEnterTrafficEntryNodeTag;

/// <summary>On whoever rests at a node.</summary>
public struct IdleTimeComponent
{
    public bool IsInitialized;

    /// <summary>Seconds on the world's clock.</summary>
    public float DisableIdleTimestamp;
    public Entity IdleNode;
}
