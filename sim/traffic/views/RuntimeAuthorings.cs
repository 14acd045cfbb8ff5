using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

// For scene objects whose entity is created while the game runs.

/// <summary>Turns the entity into a traffic car with a driver that can start at once.</summary>
public sealed class TrafficCarRuntimeAuthoring : SceneComponent, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    public ComponentType[] GetComponentSet() =>
    [
        ComponentType.Of<TrafficTag>(), ComponentType.Of<AliveTag>(), ComponentType.Of<CarTag>(),
        ComponentType.Of<TrafficStateComponent>(), ComponentType.Of<TrafficIdleTag>(), ComponentType.Of<HasDriverTag>(),
    ];

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity) =>
        entityManager.SetEnabled<TrafficIdleTag>(entity, false);
}

/// <summary>Makes traffic treat the entity as an obstacle.</summary>
public sealed class TrafficObstacleRuntimeAuthoring : SceneComponent, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    public TrafficObstacleType obstacleType = TrafficObstacleType.Dynamic;

    public ComponentType[] GetComponentSet() => [ComponentType.Of<TrafficObstacleTag>()];

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity) =>
        entityManager.Write<TrafficObstacleTag>(entity) = new TrafficObstacleTag { ObstacleType = obstacleType };
}
