using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

// For scene objects that get their entity while the game runs.

/// <summary>Makes the entity a traffic car with a driver who is ready to go.</summary>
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

/// <summary>Lets traffic look out for the entity.</summary>
public sealed class TrafficObstacleRuntimeAuthoring : SceneComponent, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    public TrafficObstacleType obstacleType = TrafficObstacleType.Dynamic;

    public ComponentType[] GetComponentSet() => [ComponentType.Of<TrafficObstacleTag>()];

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity) =>
        entityManager.Write<TrafficObstacleTag>(entity) = new TrafficObstacleTag { ObstacleType = obstacleType };
}
