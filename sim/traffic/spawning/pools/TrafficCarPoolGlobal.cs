using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Provides the hulls for the city's cars.</summary>
public sealed class TrafficCarPoolGlobal : SceneComponent
{
    const int LeastSize = 100;

    readonly Dictionary<EntityType, Dictionary<int, ObjectPool>> pools = [];
    public TrafficSettings? trafficSettings;
    public VehicleDataHolder? vehicleDataHolder;
    public TrafficEntityPoolBakerRef? trafficEntityPoolBakerRef;

    /// <summary>Whether the pool is created even for cars that need no hull, and used for all entity types.</summary>
    public bool forcePooling;

    /// <summary>
    /// If above 0, all models together get this many times <see cref="PoolSize"/> hulls in advance, shared by the models' weights. If 0,
    /// each model gets <see cref="PoolSize"/> hulls.
    /// </summary>
    public float hullsByWeight;

    public int PoolSize => Math.Max(trafficSettings?.PreferableCount ?? 0, LeastSize);

    VehicleDataCollection? Models => vehicleDataHolder?.VehicleDataCollection;

    protected override void FirstFrame()
    {
        if (!forcePooling && trafficSettings?.TrafficSettingsConfig is not { HybridEntity: true })
            return;
        var type = trafficSettings!.EntityType;
        if (TrafficCarPools.InitPool(Models, Object.Name, GetPoolData(type), PoolSize) is { } made)
            pools[type] = made;
        else
            Log.Info($"TrafficCarPoolGlobal. Pool {type} not assigned");
        if (hullsByWeight > 0 && GetPoolData(type) is { } cars)
            ShareByWeight(cars);
    }

    void ShareByWeight(List<CarTemplatePair?> cars)
    {
        var perWeight = hullsByWeight * PoolSize / cars.Sum(static car => car?.Weight ?? 0);
        foreach (var car in cars)
            if (car?.HullTemplate is { } hull && PoolManager.Instance!.FindPool(hull) is { } pool)
                pool.preInstantiateCount = (int)MathF.Ceiling(perWeight * car.Weight);
    }

    public List<CarTemplatePair?>? GetPoolData(EntityType trafficEntityType) => trafficEntityPoolBakerRef?.GetPoolData(trafficEntityType);
    public TrafficCarPoolPreset? GetPreset(EntityType trafficEntityType) => trafficEntityPoolBakerRef?.GetPreset(trafficEntityType);
    public void SetPreset(TrafficCarPoolPreset trafficCarPoolPreset, EntityType trafficEntityType) =>
        trafficEntityPoolBakerRef?.SetPreset(trafficCarPoolPreset, trafficEntityType);

    /// <summary>Returns an active hull, or null if there is none for the model.</summary>
    public SceneObject? GetCarGo(EntityType trafficEntityType, int carModelType)
    {
        if (forcePooling)
            trafficEntityType = trafficSettings!.EntityType;
        if (!pools.TryGetValue(trafficEntityType, out var ofType))
            return null;
        if (ofType.TryGetValue(carModelType, out var pool))
            return pool.Pop();
        Log.Info($"{trafficEntityType} pool doesn't have {Models?.GetName(carModelType)} {carModelType} model");
        return null;
    }
}
