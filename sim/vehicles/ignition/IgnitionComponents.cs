namespace Streethaul.Sim.Vehicles;

/// <summary>The engine's progress in starting or stopping.</summary>
public struct CarIgnitionData
{
    public IgnitionState IgnitionState;

    /// <summary>World time at which the current step ends; 0 while there is none.</summary>
    public float EndTime;
    public bool Stopping;

    /// <summary>Whether the driver leaves the car once the engine has stopped.</summary>
    public bool RemoveDriver;
}

public enum IgnitionState
{
    Default = 0,
    IdleBeforeIgnite = 1,
    Ignition = 2,
    EngineStarted = 3,
    EngineStopping = 4,
}

/// <summary>Requests the start or stop of the engine, together with <see cref="CarEngineProcessTag"/>.</summary>
public struct CarIgnitionRequestData
{
    public IgnitionRequest IgnitionRequest;
}

[Flags]
public enum IgnitionRequest : byte
{
    None = 0,
    Ignite = 2,
    StopEngine = 4,
    RemoveDriver = 8,
}

/// <summary>Enabled while the engine is being started or stopped.</summary>
public struct CarEngineProcessTag;

/// <summary>Enabled while the engine runs.</summary>
public struct CarEngineStartedTag;

/// <summary>Enabled while ignition sets the pitch and volume of the engine's sound.</summary>
public struct CarCustomEnginePitchTag;
