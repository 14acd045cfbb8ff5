using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Creates the pools of scene objects that are used as hulls, one for each car model.</summary>
static class TrafficCarPools
{
    /// <summary>
    /// Returns the pools by model index, or null if no car of the list has a hull and a known model.
    /// If a model is listed twice, the first counts.
    /// </summary>
    public static Dictionary<int, ObjectPool>? InitPool(
        VehicleDataCollection? vehicleDataCollection,
        string name,
        List<CarTemplatePair?>? carTemplates,
        int poolSize)
    {
        if (carTemplates is null)
        {
            Log.Info($"{name} preset is null.");
            return null;
        }
        Dictionary<int, ObjectPool>? pools = null;
        foreach (var (model, hull) in Hulls(vehicleDataCollection, carTemplates))
        {
            var pool = PoolManager.Instance!.PoolForObject(hull);
            pool.preInstantiateCount = poolSize;
            (pools ??= []).TryAdd(model, pool);
        }
        return pools;
    }

    public static IEnumerable<(int Model, Template Hull)> Hulls(VehicleDataCollection? models, List<CarTemplatePair?> cars)
    {
        foreach (var car in cars)
            if (car is { HullTemplate: { } hull, EntityTemplate: not null }
                && models.GetVehicleModelIndex(car.EntityTemplate) is >= 0 and var model)
                yield return (model, hull);
    }
}
