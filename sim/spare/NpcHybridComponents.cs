using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Npc;

// For characters that are scene objects and create their own entities, like the player's car with PlayerCarHybridComponent.

/// <summary>Makes the entity a character on foot, for whom cars brake.</summary>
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

/// <summary>Makes the entity the player on foot.</summary>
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
