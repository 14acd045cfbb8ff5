namespace Streethaul.Sim.Traffic;

/// <summary>The car has reserved a place at this parking node or stop.</summary>
public struct TrafficNodeLinkedComponent : IOutlivesEntity
{
    public Entity LinkedPlace;
}

/// <summary>The car pauses at an idle node.</summary>
public struct TrafficIdleNodeProcessComponent
{
    public bool Activated;

    /// <summary>Simulation time in seconds.</summary>
    public float DeactivateTimestamp;
}

/// <summary>The car pauses at a parking node and drives on by itself.</summary>
public struct TrafficIdleParkingNodeProcessComponent
{
    public bool Activated;

    /// <summary>Simulation time in seconds.</summary>
    public float DeactivateTimestamp;
}

/// <summary>A driver has been requested for this parked car.</summary>
public struct ParkingDriverRequestTag;
