using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>
/// One car that isn't like the others. It starts on the lane at its object's place, and starts there again should it ever vanish.
/// </summary>
sealed class SpecialCar : SceneComponent
{
    /// <summary>Metres to the next car.</summary>
    const float Room = 10;

    /// <summary>Its number among the city's models.</summary>
    public int Model;

    /// <summary>What sets it apart, if its template doesn't.</summary>
    public Action<EntityManager, Entity>? SetUp;

    public Entity Car { get; private set; }

    protected override void EachFrame()
    {
        if (!TrafficSpawnerSystem.IsInitialized)
            return;
        EntityWorld world = DefaultWorldHolder.Of(Host);
        EntityManager entities = world.Entities;
        if (entities.Exists(Car))
            return;
        HashSet<Entity> others = [.. Cars(entities)];
        if (others.Any(car => Vector3.Distance(entities.Read<LocalTransform>(car).Position, Transform.Position) < Room))
            return;
        var spawner = world.GetOrCreate<TrafficSpawnerSystem>();
        spawner.Spawn(
            Model,
            Transform.Position,
            Transform.Rotation,
            Vector3.Zero,
            currentHealth: 0,
            hasDriver: true,
            hasStoppingEngine: false);
        Car = Cars(entities).FirstOrDefault(car => !others.Contains(car));
        if (Car != Entity.Null)
            SetUp?.Invoke(entities, Car);
    }

    static Entity[] Cars(EntityManager entities) => entities.Query().All<TrafficTag, TrafficSettingsComponent>().ToArray();
}
