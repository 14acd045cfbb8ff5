using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Tests.Sim;

static class Streets
{
    /// <summary>Removes all cars and pedestrians except for <paramref name="kept"/>, so that nothing gets in the player's way.</summary>
    public static void Clear(params Entity[] kept)
    {
        var entities = DefaultWorldUtils.EntityManager;
        var cars = entities.Query().All<TrafficTag>().Off<PooledEventTag>().ToArray();
        var people = entities.Query().All<PedestrianMovementSettings>().Off<PooledEventTag>().ToArray();
        PoolEntityUtils.DestroyEntity(entities, [.. cars.Concat(people).Except(kept)]);
    }
}
