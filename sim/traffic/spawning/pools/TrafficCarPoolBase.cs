using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Provides the hulls for the cars of one preset.</summary>
public class TrafficCarPoolBase : SceneComponent
{
    const int SizeWithoutSettings = 100;

    public TrafficSettings? trafficSettings;
    public VehicleDataHolder? vehicleDataHolder;
    public TrafficCarPoolPreset? trafficCarPoolPreset;
    readonly Dictionary<int, Template> hullTemplates = [];
    Dictionary<int, ObjectPool>? carPools = [];

    public List<CarTemplatePair?>? CarTemplates => trafficCarPoolPreset?.TemplateDatas;
    public TrafficCarPoolPreset? CarPoolPreset { get => trafficCarPoolPreset; set => trafficCarPoolPreset = value; }
    public TrafficSettings? TrafficSettings => trafficSettings;
    public VehicleDataCollection? VehicleDataCollection => vehicleDataHolder?.VehicleDataCollection;
    public virtual int PoolSize => trafficSettings?.PreferableCount ?? SizeWithoutSettings;

    protected override void FirstFrame()
    {
        carPools = TrafficCarPools.InitPool(VehicleDataCollection, Object.Name, CarTemplates, PoolSize);
        foreach (var (model, hull) in TrafficCarPools.Hulls(VehicleDataCollection, CarTemplates ?? []))
            hullTemplates.TryAdd(model, hull);
    }

    public Template? GetCarGoTemplate(int carModelType) => hullTemplates.GetValueOrDefault(carModelType);

    public SceneObject? GetCarGo(int carModelType)
    {
        if (carPools is null)
            return null;
        if (carPools.TryGetValue(carModelType, out var pool))
            return pool.Pop();
        Log.Info($"{Object.Name} pool doesn't have '{VehicleDataCollection?.GetName(carModelType)}' Model {carModelType} model.");
        return null;
    }

    public void ClearNulls() => trafficCarPoolPreset?.ClearNulls(showMessage: true);
}
