namespace Streethaul.Sim.Traffic;

/// <summary>How many cars the city holds, and how fast it gets new ones.</summary>
public sealed record TrafficSpawnerConfigBlob
{
    public int PreferableCount { get; init; } = 10;

    /// <summary>Caps the count at so many cars for each free node; 0 for no cap.</summary>
    public float MaxCarsPerNode { get; init; }

    /// <summary>Has no effect: collections grow by themselves.</summary>
    public int HashMapCapacity { get; init; } = 10;

    /// <summary>The first fill of a city isn't bound by it.</summary>
    public int MaxSpawnCountByIteration { get; init; } = 10;
    public int MaxParkingCarsCount { get; init; } = 20;

    // Seconds between two top-ups.
    public float MinSpawnDelay { get; init; } = 2;
    public float MaxSpawnDelay { get; init; } = 6;

    /// <summary>Metres between a new car and any other.</summary>
    public float MinSpawnCarDistance { get; init; } = 6.5f;
    public float MinSpawnCarDistanceSQ => MinSpawnCarDistance * MinSpawnCarDistance;
}

public struct TrafficSpawnerConfigBlobReference
{
    public TrafficSpawnerConfigBlob Reference;
}
