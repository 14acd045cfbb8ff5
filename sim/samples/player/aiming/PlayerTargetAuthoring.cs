using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Samples;

/// <summary>Lets the player aim at the entity of this object. The entity may be baked, or created by the scene object.</summary>
public sealed class PlayerTargetAuthoring : SceneComponent, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    static readonly ComponentType[] componentSet = [ComponentType.Of<PlayerTargetComponent>(), ComponentType.Of<InViewOfCameraTag>()];

    public float ScaleRadius;

    public ComponentType[] GetComponentSet() => componentSet;

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity) =>
        entityManager.Write<PlayerTargetComponent>(entity).ScaleRadius = ScaleRadius;
}

public struct PlayerTargetComponent
{
    /// <summary>Scale of the crosshair while the player aims at this target. 1 is its usual size.</summary>
    public float ScaleRadius;
}

sealed class PlayerTargetBaker : Baker<PlayerTargetAuthoring>
{
    protected override void Bake(PlayerTargetAuthoring authored) =>
        AddComponent(GetEntity(), new PlayerTargetComponent { ScaleRadius = authored.ScaleRadius });
}
