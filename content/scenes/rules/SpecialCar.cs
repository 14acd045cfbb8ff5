using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>
/// A single car that differs from the others. It starts on the lane at its object's position. If it is removed, it starts there again as
/// soon as nobody sees it appear.
/// </summary>
sealed class SpecialCar : SceneComponent
{
    /// <summary>The car starts only if no other car is nearer than this, in metres.</summary>
    const float FreeDistance = 10;

    /// <summary>The car's index among the city's car models.</summary>
    public int Model;

    /// <summary>
    /// Changes the components of the new car. That is enough for a car that looks like others of its model and only behaves differently.
    /// </summary>
    public Action<EntityManager, Entity>? SetUp;

    public Entity Car { get; private set; }

    protected override void FirstFrame() =>
        DefaultWorldHolder.Of(Host).GetOrCreate<TrafficSpawnerSystem>().KeptFree.Add(new(Transform.Position, FreeDistance));

    protected override void EachFrame()
    {
        if (!TrafficSpawnerSystem.IsInitialized)
            return;
        var world = DefaultWorldHolder.Of(Host);
        var entities = world.Entities;
        if (entities.Exists(Car) || Car != Entity.Null && (IsSeen || IsFarAway(entities)))
            return;
        HashSet<Entity> others = [.. AllCars(entities)];
        if (others.Any(car => Vector3.Distance(entities.Read<LocalTransform>(car).Position, Transform.Position) < FreeDistance))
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
        Car = AllCars(entities).FirstOrDefault(car => !others.Contains(car));
        if (Car != Entity.Null)
            SetUp?.Invoke(entities, Car);
    }

    bool IsSeen => VisibleWorld.Of(Host).Sees(new Bounds(Transform.Position, new Vector3(FreeDistance)));

    /// <summary>Whether the city would remove the new car at once, because it is too far from the camera.</summary>
    bool IsFarAway(EntityManager entities)
    {
        var culling = entities.Singleton<CullSystemSingleton>().CullSystemHandle;
        culling.FindPlayers();
        return culling.StateAt(Transform.Position) == CullState.Culled;
    }

    static Entity[] AllCars(EntityManager entities) => entities.Query().All<TrafficTag, TrafficSettingsComponent>().ToArray();
}
