namespace Streethaul.Sim.Traffic;

/// <summary>When drivers who have to wait sound their horn. Times in seconds.</summary>
public sealed record TrafficHornConfig
{
    public float ChanceToStart { get; init; } = 1;
    public float IdleTimeToStart { get; init; } = 4;
    public float MaxDelay { get; init; } = 10;
    public float MinDelay { get; init; } = 5;
    public float MaxHornDuration { get; init; } = 3;
    public float MinHornDuration { get; init; } = 1.5f;
}

public struct TrafficHornConfigReference
{
    public TrafficHornConfig Config;
}
