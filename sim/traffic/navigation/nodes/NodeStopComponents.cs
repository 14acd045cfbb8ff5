namespace Streethaul.Sim.Traffic;

/// <summary>The car has reserved a place at this parking node or stop.</summary>
public struct TrafficNodeLinkedComponent : IOutlivesEntity
{
    public Entity LinkedPlace;
}

/// <summary>The pause of a car at a node.</summary>
public interface INodePause
{
    /// <summary>Whether the end of the pause has been set.</summary>
    bool Activated { get; set; }

    /// <summary>Simulation time in seconds at which the pause ends.</summary>
    float DeactivateTimestamp { get; set; }
}

/// <summary>The car pauses at an idle node.</summary>
public struct TrafficIdleNodeProcessComponent : INodePause
{
    public bool Activated { get; set; }
    public float DeactivateTimestamp { get; set; }
}

/// <summary>The car pauses at a parking node and drives on by itself.</summary>
public struct TrafficIdleParkingNodeProcessComponent : INodePause
{
    public bool Activated { get; set; }
    public float DeactivateTimestamp { get; set; }
}

/// <summary>A driver has been requested for this parked car.</summary>
public struct ParkingDriverRequestTag;
