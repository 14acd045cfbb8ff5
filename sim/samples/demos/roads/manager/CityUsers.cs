using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>All cars and people of a city: lets them come, and sends them away.</summary>
sealed class CityUsers(EntityWorld world)
{
    readonly Query traffic = world.Entities.Query().All<TrafficTag>();
    readonly Query pedestrians = world.Entities.Query().Present<PedestrianMovementSettings>();

    public bool HasTraffic => !traffic.IsEmpty;

    /// <summary>New ones come from now on, or don't.</summary>
    public void SetSpawning(bool isOn)
    {
        world.GetOrCreate<TrafficSpawnerSystem>().Enabled = isOn;
        world.GetOrCreate<PedestrianEntitySpawnerSystem>().Enabled = isOn;
    }

    /// <summary>They go in the next frame.</summary>
    public void Clear()
    {
        world.GetOrCreate<TrafficCleanerSystem>().Clear();
        world.GetOrCreate<PedestrianCleanerSystem>().Clear();
    }

    /// <summary>They are gone when it returns.</summary>
    public void ClearAtOnce()
    {
        foreach (Entity entity in (Entity[])[.. traffic.ToArray(), .. pedestrians.ToArray()])
        {
            if (world.Entities.TryRead(entity, out SceneObjectRef reference) && reference.Value.Exists())
                ObjectPoolHelper.ReturnToPool(reference.Value);
            world.Entities.Destroy(entity);
        }
    }

    /// <summary>Fills the city at once, if its start-up is over.</summary>
    public void Spawn()
    {
        if (!TrafficSpawnerSystem.IsInitialized)
            return;
        world.GetOrCreate<TrafficSpawnerSystem>().InitialSpawn();
        world.GetOrCreate<PedestrianEntitySpawnerSystem>().InitialSpawn();
    }
}
