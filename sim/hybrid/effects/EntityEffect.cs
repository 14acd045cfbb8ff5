namespace Streethaul.Sim.Hybrid;

/// <summary>Has the entity show an effect for as long as it lives.</summary>
public sealed class EntityEffectAuthoring : SceneComponent
{
    /// <summary>Makes an object with a <see cref="VFXBehaviour"/>.</summary>
    public Template? effect;
}

/// <summary>Enabled until the effect plays.</summary>
public struct EntityEffect
{
    public Template Value;
}

sealed class EntityEffectBaker : Baker<EntityEffectAuthoring>
{
    protected override void Bake(EntityEffectAuthoring authored)
    {
        if (authored.effect is { } effect)
            AddComponent(GetEntity(), new EntityEffect { Value = effect });
    }
}

/// <summary>Starts the effects of new entities. They follow their entities, and go back into their pools with them.</summary>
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
            ObjectPoolHelper.Clone(Entities.Read<EntityEffect>(entity).Value)?.Get<VFXBehaviour>()!
                .Play(entity, float.PositiveInfinity, Vector3.Zero);
        }
    }
}
