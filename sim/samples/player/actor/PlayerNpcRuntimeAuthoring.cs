using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Marks the entity of a character that is a scene object as the player. Cars then stop for the player, pedestrians flee from the player's
/// shots, and the police find the player.
/// </summary>
public sealed class PlayerNpcRuntimeAuthoring : SceneComponent, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    IHybridEntityRef? hybridEntityRef;
    Vector3 position;

    public ComponentType[] GetComponentSet() =>
    [
        ComponentType.Of<PlayerTag>(),
        ComponentType.Of<InputComponent>(),
        ComponentType.Of<VelocityComponent>(),
        ComponentType.Of<NpcTypeComponent>(),
        ComponentType.Of<FactionTypeComponent>(),
    ];

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity)
    {
        entityManager.Write<NpcTypeComponent>(entity).Type = NpcType.Player;
        entityManager.Write<FactionTypeComponent>(entity).Value = FactionType.Player;
        position = root.Transform.Position;
    }

    protected override void Wake() => hybridEntityRef = Get<IHybridEntityRef>();

    /// <summary>Calculates the velocity from the positions, because no physics body moves this character.</summary>
    protected override void FixedStep()
    {
        var before = position;
        position = Transform.Position;
        if (hybridEntityRef is not { HasEntity: true } player)
            return;
        var entities = DefaultWorldHolder.Of(Host).Entities;
        entities.Write<VelocityComponent>(player.RelatedEntity).Value = (position - before) / Host.Time.FixedDelta;
    }
}
