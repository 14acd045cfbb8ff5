namespace Streethaul.Sim.Traffic;

/// <summary>How cars become obstacles of the navigation mesh.</summary>
public sealed record TrafficNavMeshLoaderConfig
{
    /// <summary>Metres.</summary>
    public float SizeOffset { get; init; } = 0.5f;
    public bool LoadOnlyInView { get; init; } = true;

    /// <summary>Seconds after which a car may get an obstacle again.</summary>
    public float LoadFrequency { get; init; } = 2;
}

public struct TrafficNavMeshLoaderConfigReference
{
    public TrafficNavMeshLoaderConfig Config;
}
