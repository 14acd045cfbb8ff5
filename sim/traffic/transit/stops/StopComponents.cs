namespace Streethaul.Sim.Traffic;

/// <summary>On vehicles of public transport: how long they stop, in seconds.</summary>
public struct TrafficPublicIdleSettingsComponent
{
    public float MinIdleTime;
    public float MaxIdleTime;

    /// <summary>Time between standing still and opening the doors.</summary>
    public float IdleTimeAfterStop;
}

/// <summary>The state of a vehicle's current stop, from arrival to departure.</summary>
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

    /// <summary>The vehicle still rolls.</summary>
    WaitingForStop = 1,

    /// <summary>Has no effect.</summary>
    InitIdleAfterStop = 2,

    /// <summary>The vehicle stands, but hasn't opened its doors yet.</summary>
    IdleAfterStop = 3,

    /// <summary>Has no effect.</summary>
    StartExitting = 4,

    /// <summary>The doors are open.</summary>
    Proccesing = 5,
}

/// <summary>How many pedestrians get out, and how fast.</summary>
public struct TrafficPublicExitSettingsComponent
{
    public int MinPedestrianExitCount;
    public int MaxPedestrianExitCount;

    /// <summary>Shortest and longest time between two of them, in seconds.</summary>
    public Vector2 EnterExitDelayDuration;
    public float LastExitTimestamp;

    /// <summary>How many seats still have to become free here. The last one does so without a pedestrian who gets out.</summary>
    public int CurrentPedestrianExitCount;
}

/// <summary>Enabled while pedestrians get out.</summary>
public struct TrafficPublicProccessExitTag;

/// <summary>Enabled once all pedestrians who wanted to have got out.</summary>
public struct TrafficPublicExitCompleteTag;
