using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>Spawns and removes all cars and pedestrians of a city.</summary>
sealed class CityPopulation(EntityWorld world)
{
    readonly Query traffic = world.Entities.Query().All<TrafficTag>();
    readonly Query pedestrians = world.Entities.Query().Present<PedestrianMovementSettings>();

    public bool HasTraffic => !traffic.IsEmpty;

    /// <summary>Decides whether new cars and pedestrians are spawned from now on.</summary>
    public void SetSpawning(bool isOn)
    {
        world.GetOrCreate<TrafficSpawnerSystem>().Enabled = isOn;
        world.GetOrCreate<PedestrianEntitySpawnerSystem>().Enabled = isOn;
    }

    /// <summary>The cars and pedestrians are removed in the next frame.</summary>
    public void Clear()
    {
        world.GetOrCreate<TrafficCleanerSystem>().Clear();
        world.GetOrCreate<PedestrianCleanerSystem>().Clear();
    }

    /// <summary>The cars and pedestrians are removed before this method returns.</summary>
    public void ClearAtOnce()
    {
        foreach (var entity in (Entity[])[.. traffic.ToArray(), .. pedestrians.ToArray()])
        {
            if (world.Entities.TryRead(entity, out SceneObjectRef reference) && reference.Value.Exists())
                ObjectPoolHelper.ReturnToPool(reference.Value);
            world.Entities.Destroy(entity);
        }
    }

    /// <summary>Fills the city at once. While the city still starts, this does nothing, because the start fills it anyway.</summary>
    public void Spawn()
    {
        if (!TrafficSpawnerSystem.IsInitialized)
            return;
        world.GetOrCreate<TrafficSpawnerSystem>().InitialSpawn();
        world.GetOrCreate<PedestrianEntitySpawnerSystem>().InitialSpawn();
    }
}
