using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Npc;

// For characters who are scene objects and make their own entities. As PlayerCarHybridComponent does it for the player's car.

/// <summary>Makes the entity somebody on foot: cars brake for him.</summary>
public sealed class NpcHybridComponent : HybridComponentBase, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    internal static readonly ComponentType[] ComponentSet =
    [
        ComponentType.Of<NpcTag>(),
        ComponentType.Of<AliveTag>(),
        ComponentType.Of<NpcTypeComponent>()
    ];

    public ComponentType[] GetComponentSet() => ComponentSet;

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity) =>
        entityManager.Write<NpcTypeComponent>(entity).Type = NpcType.Npc;
}

/// <summary>Makes the entity the player, on foot.</summary>
public sealed class PlayerNpcHybridComponent : HybridComponentBase, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    public ComponentType[] GetComponentSet() =>
        [.. NpcHybridComponent.ComponentSet, ComponentType.Of<PlayerTag>(), ComponentType.Of<TrafficObstacleTag>()];

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity)
    {
        entityManager.Write<NpcTypeComponent>(entity).Type = NpcType.Player;
        entityManager.Write<TrafficObstacleTag>(entity).ObstacleType = TrafficObstacleType.Player;
    }
}
