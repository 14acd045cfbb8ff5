namespace Streethaul.Sim.Traffic;

/// <summary>On buses and trams: how long they stop. In seconds.</summary>
public struct TrafficPublicIdleSettingsComponent
{
    public float MinIdleTime;
    public float MaxIdleTime;

    /// <summary>Between standing still and opening the doors.</summary>
    public float IdleTimeAfterStop;
}

/// <summary>A vehicle's stop, from arriving to leaving.</summary>
public struct TrafficPublicIdleComponent : IOutlivesEntity
{
    public StationState StationState;

    /// <summary>Simulation time at which the current wait ends.</summary>
    public float DeactivateTime;
    public Entity NodeEntity;
}

public enum StationState : byte
{
    Default = 0,
    WaitingForStop = 1,
    InitIdleAfterStop = 2,
    IdleAfterStop = 3,
    StartExitting = 4,
    Proccesing = 5,
}

/// <summary>How many people get out, and how fast.</summary>
public struct TrafficPublicExitSettingsComponent
{
    public int MinPedestrianExitCount;
    public int MaxPedestrianExitCount;

    /// <summary>The least and the most seconds between two of them.</summary>
    public Vector2 EnterExitDelayDuration;
    public float LastExitTimestamp;

    /// <summary>Who has yet to get out here.</summary>
    public int CurrentPedestrianExitCount;
}

/// <summary>Enabled while people get out.</summary>
public struct TrafficPublicProccessExitTag;

/// <summary>Enabled once all who wanted to have got out.</summary>
public struct TrafficPublicExitCompleteTag;
