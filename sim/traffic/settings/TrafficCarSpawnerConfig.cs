namespace Streethaul.Sim.Traffic;

/// <summary>How many cars a city holds, and how fast it gets new ones. See <see cref="TrafficSpawnerConfigBlob"/>.</summary>
public sealed class TrafficCarSpawnerConfig : AssetRecord
{
    public int preferableCount = 10;
    public float maxCarsPerNode;
    public int hashMapCapacity = 10;
    public int maxSpawnCountByIteration = 10;
    public int maxParkingCarsCount = 20;
    public float minSpawnDelay = 2;
    public float maxSpawnDelay = 6;
    public float minSpawnCarDistance = 6.5f;
}
