namespace Streethaul.Sim.Traffic;

/// <summary>Changes how dense traffic is while the city runs.</summary>
public sealed class TrafficSpawnerSettingsAuthoring : RuntimeConfigUpdater<TrafficSpawnerConfigBlobReference, TrafficSpawnerConfigBlob>
{
    public TrafficSettings trafficSettings = null!;

    public TrafficCarSpawnerConfig TrafficSpawnerConfig => trafficSettings.TrafficSpawnerConfig!;

    public static TrafficSpawnerConfigBlob CreateBlobStatic(TrafficSettings trafficSettings)
    {
        var config = trafficSettings.TrafficSpawnerConfig!;
        var blob = new TrafficSpawnerConfigBlob
        {
            PreferableCount = config.preferableCount,
            MaxCarsPerNode = config.maxCarsPerNode,
            HashMapCapacity = config.hashMapCapacity < config.preferableCount
                ? (int)(config.preferableCount * 1.2f)
                : config.hashMapCapacity,
            MaxSpawnCountByIteration = config.maxSpawnCountByIteration,
            MaxParkingCarsCount = config.maxParkingCarsCount,
            MinSpawnDelay = config.minSpawnDelay,
            MaxSpawnDelay = config.maxSpawnDelay,
            MinSpawnCarDistance = config.minSpawnCarDistance,
        };
        Log.Info(
            $"[TrafficSpawnerSettingsAuthoring] Blob Created. PreferableCount: {blob.PreferableCount}, MaxCarsPerNode: {blob.MaxCarsPerNode}, HashMapCapacity: {blob.HashMapCapacity} (Original setting was: {config.hashMapCapacity})");
        return blob;
    }

    /// <summary>Sets how many cars the city should have. Surplus cars are removed at once if wanted, else as they leave.</summary>
    public void ChangeDensity(int count, bool destroyOnReduce)
    {
        var tooMany = TrafficSpawnerConfig.preferableCount - count;
        if (tooMany > 0 && destroyOnReduce)
            RemoveCars(tooMany);
        TrafficSpawnerConfig.preferableCount = count;
        UpdateConfig();
    }

    /// <summary>
    /// Trailers and wagons have no <see cref="PooledEventTag"/>, so they aren't chosen. They are removed with the vehicle that pulls them.
    /// </summary>
    void RemoveCars(int count)
    {
        var cars = Entities.Query().All<TrafficTag>().Present<PooledEventTag>().ToArray();
        PoolEntityUtils.DestroyEntity(Entities, cars.AsSpan(0, Math.Min(count, cars.Length)));
    }

    public override TrafficSpawnerConfigBlobReference CreateConfig(TrafficSpawnerConfigBlob blobRef) => new() { Reference = blobRef };
    protected override TrafficSpawnerConfigBlob CreateConfigBlob() => CreateBlobStatic(trafficSettings);
    protected internal override void Bake(EntityManager entities) { }

    protected override void OnConfigUpdatedInternal()
    {
        base.OnConfigUpdatedInternal();
        DefaultWorldHolder.Of(Host).Find<TrafficSpawnerSystem>()?.UpdateSpawnConfig();
    }
}
