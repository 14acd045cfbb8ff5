using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Hybrid;

/// <summary>Marks the entity as the car that the player drives.</summary>
public sealed class PlayerCarHybridComponent : HybridComponentBase, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    public ComponentType[] GetComponentSet() =>
    [
        ComponentType.Of<AliveTag>(), ComponentType.Of<CarTag>(), ComponentType.Of<PlayerTag>(), ComponentType.Of<HasDriverTag>(),
        ComponentType.Of<TrafficObstacleTag>(), ComponentType.Of<TrafficNpcObstacleComponent>(),
    ];

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity)
    {
        entityManager.Write<TrafficObstacleTag>(entity) = new TrafficObstacleTag { ObstacleType = TrafficObstacleType.Player };
        entityManager.Write<TrafficNpcObstacleComponent>(entity) = TrafficNpcObstacleComponent.OfPlayer;
    }
}
