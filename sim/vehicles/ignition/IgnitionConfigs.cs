namespace Streethaul.Sim.Vehicles;

/// <summary>How an engine starts. Durations are in seconds.</summary>
public sealed record CarIgnitionConfig
{
    public bool HasIgnition { get; init; } = true;
    public float IdleBeforeStart { get; init; } = 2;
    public float IgnitionDuration { get; init; } = 4;

    /// <summary>The length of the last part of the ignition, in which pitch and volume follow the curves.</summary>
    public float StartedTimeDuration { get; init; } = 1.2f;
    public float MaxPitch { get; init; } = 1.2f;
    public float MaxVolume { get; init; } = 1.5f;
    public float[] EngineStartedPitchCurve { get; init; } = [];
    public float[] EngineStartedVolumeCurve { get; init; } = [];
}

public struct CarIgnitionConfigReference
{
    public CarIgnitionConfig Config;
}

/// <summary>How an engine stops. Durations are in seconds.</summary>
public sealed record CarStopEngineConfig
{
    public bool HasStopEngine { get; init; } = true;
    public float StoppingDuration { get; init; } = 1;
    public float IdleAfterStopping { get; init; } = 0.5f;
    public float TargetMinPitch { get; init; } = 0.1f;
    public float TargetMinVolume { get; init; }
}

public struct CarStopEngineConfigReference
{
    public CarStopEngineConfig Config;
}
