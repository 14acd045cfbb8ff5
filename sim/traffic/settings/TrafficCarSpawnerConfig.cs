using System.ComponentModel.DataAnnotations;

namespace Streethaul.Sim.Traffic;

/// <summary>How many cars a city has, and how fast new ones are spawned. See <see cref="TrafficSpawnerConfigBlob"/>.</summary>
public sealed class TrafficCarSpawnerConfig : AssetRecord
{
    [Range(0, 100)] public int preferableCount = 10;
    [Range(0f, 5f)] public float maxCarsPerNode;
    [HideInView] public int hashMapCapacity = 10;
    [Range(1, 50)] public int maxSpawnCountByIteration = 10;
    [Range(0, 50)] public int maxParkingCarsCount = 20;
    [Range(0f, 10f)] public float minSpawnDelay = 2;
    [Range(0f, 10f)] public float maxSpawnDelay = 6;
    [Range(5f, 50f)] public float minSpawnCarDistance = 6.5f;
}
