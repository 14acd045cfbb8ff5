namespace Streethaul.Sim.Traffic;

/// <summary>How many cars the city has, and how fast new ones are spawned.</summary>
public sealed record TrafficSpawnerConfigBlob
{
    public int PreferableCount { get; init; } = 10;

    /// <summary>Limits the number of cars to this many for each free node; 0 for no limit.</summary>
    public float MaxCarsPerNode { get; init; }

    /// <summary>Has no effect, since collections grow by themselves.</summary>
    public int HashMapCapacity { get; init; } = 10;

    /// <summary>Doesn't limit the first fill of the city.</summary>
    public int MaxSpawnCountByIteration { get; init; } = 10;
    public int MaxParkingCarsCount { get; init; } = 20;

    /// <summary>Shortest time between two spawns, in seconds.</summary>
    public float MinSpawnDelay { get; init; } = 2;

    /// <summary>Longest time between two spawns, in seconds.</summary>
    public float MaxSpawnDelay { get; init; } = 6;

    /// <summary>Metres between a new car and any other.</summary>
    public float MinSpawnCarDistance { get; init; } = 6.5f;
    public float MinSpawnCarDistanceSQ => MinSpawnCarDistance * MinSpawnCarDistance;
}

public struct TrafficSpawnerConfigBlobReference
{
    public TrafficSpawnerConfigBlob Reference;
}
