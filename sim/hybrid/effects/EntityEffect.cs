namespace Streethaul.Sim.Hybrid;

/// <summary>Shows an effect on the entity for as long as the entity exists.</summary>
public sealed class EntityEffectAuthoring : SceneComponent
{
    /// <summary>The template of an object with a <see cref="VFXBehaviour"/>.</summary>
    public Template? effect;
}

/// <summary>Enabled until <see cref="EntityEffectSystem"/> starts the effect.</summary>
public struct EntityEffect
{
    public Template Value;

    /// <summary>The effect, once it has started.</summary>
    public VFXBehaviour? Shown;
}

sealed class EntityEffectBaker : Baker<EntityEffectAuthoring>
{
    protected override void Bake(EntityEffectAuthoring authored)
    {
        if (authored.effect is { } effect)
            AddComponent(GetEntity(), new EntityEffect { Value = effect });
    }
}

/// <summary>Starts the effects of new entities. An effect follows its entity, and returns to the pool when the entity is removed.</summary>
[RunsIn<MainThreadInitGroup>]
public sealed class EntityEffectSystem : EntitySystem
{
    Query waiting = null!;

    protected override void OnCreate() => RunsOnlyWith(waiting = Entities.Query().All<EntityEffect, LocalToWorld>());

    protected override void OnUpdate()
    {
        foreach (var entity in waiting.ToArray())
        {
            Entities.SetEnabled<EntityEffect>(entity, false);
            if (ObjectPoolHelper.Clone(Entities.Read<EntityEffect>(entity).Value)?.Get<VFXBehaviour>() is not { } effect)
                continue;
            effect.Play(entity, float.PositiveInfinity, Vector3.Zero);
            Entities.Write<EntityEffect>(entity).Shown = effect;
        }
    }
}
