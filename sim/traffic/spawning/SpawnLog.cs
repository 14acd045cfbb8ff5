namespace Streethaul.Sim.Traffic;

/// <summary>Logs what the spawner does. Repeated messages are logged once, because a full city would cause one in every frame.</summary>
sealed class SpawnLog
{
    internal record struct Counted(int Result, int PreferableCount, float MaxCarsPerNode, int Current, int Cap, bool InitialSpawn);

    Counted? lastCount;
    string? lastRefusal;

    public void Count(Counted count)
    {
        if (count == lastCount)
            return;
        lastCount = count;
        Log.Info(
            $"[TrafficSpawnerSystem] GetSpawnCount calculated: {count.Result}. (PreferableCount: {count.PreferableCount}, MaxCarsPerNode limit: {count.MaxCarsPerNode}, CurrentTrafficCount: {count.Current}, MaxSpawnCountByIteration: {count.Cap}, InitialSpawn: {count.InitialSpawn})");
    }

    public void Refusal(string reason)
    {
        if (reason == lastRefusal)
            return;
        lastRefusal = reason;
        Log.Info($"[TrafficSpawnerSystem] Spawn skipped: {reason}");
    }

    public void Start(int spawnCount, bool initialSpawn, bool userCreated, int availableNodes, int current)
    {
        lastRefusal = null;
        Log.Info(
            $"[TrafficSpawnerSystem] Starting spawn job. Target spawnCount: {spawnCount}, InitialSpawn: {initialSpawn}, UserCreated: {userCreated}, AvailableNodes: {availableNodes}, CurrentTrafficCount: {current}.");
    }
}
