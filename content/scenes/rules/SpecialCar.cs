using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>One car that isn't like the others. It starts on the lane at its object's place, and starts there again should it ever vanish.</summary>
sealed class SpecialCar : SceneComponent
{
    public CarKind Kind = null!;
    public Action<EntityManager, Entity> SetUp = null!;

    public Entity Car { get; private set; }

    protected override void EachFrame()
    {
        if (!TrafficSpawnerSystem.IsInitialized) return;
        var entities = DefaultWorldUtils.EntityManager;
        if (entities.Exists(Car)) return;
        HashSet<Entity> others = [.. Cars(entities)];
        var spawner = DefaultWorldUtils.DefaultWorld.GetOrCreate<TrafficSpawnerSystem>();
        spawner.Spawn(Array.IndexOf([.. CarKinds.All], Kind), Transform.Position, Transform.Rotation, Vector3.Zero, currentHealth: 0, hasDriver: true, hasStoppingEngine: false);
        Car = Cars(entities).FirstOrDefault(car => !others.Contains(car));
        if (Car != Entity.Null) SetUp(entities, Car);
    }

    static Entity[] Cars(EntityManager entities) => entities.Query().All<TrafficTag, TrafficSettingsComponent>().ToArray();
}
