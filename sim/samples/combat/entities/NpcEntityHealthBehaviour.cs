using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.Samples;

/// <summary>The health of a scene object that stands for an entity: the entity has it.</summary>
public class NpcEntityHealthBehaviour : HealthBehaviourBase
{
    IHybridEntityRef npcEntity = null!;
    INpcHitReaction? npcHitReaction;

    /// <summary>Given before there was an entity.</summary>
    int? tempHealth;

    protected EntityManager EntityManager { get; private set; } = null!;
    protected Entity RelatedEntity => npcEntity.RelatedEntity;

    public bool HasEntity => npcEntity is { HasEntity: true };
    public HealthComponent HealthComponent => EntityManager.Read<HealthComponent>(RelatedEntity);
    public override int MaxHp => HasEntity ? HealthComponent.MaxValue : 0;

    public override int CurrentHealth
    {
        get => HasEntity ? HealthComponent.Value : 0;
        protected set
        {
            if (HasEntity)
                UpdateHealthComponent(HealthComponent with { Value = value });
        }
    }

    public void UpdateHealthComponent(HealthComponent healthComponent)
    {
        if (HasEntity)
            EntityManager.Write<HealthComponent>(RelatedEntity) = healthComponent with { HitDirection = ForceDirection };
    }

    /// <summary>Leaves the most that he can have as it is.</summary>
    public override void Initialize(int initialHP)
    {
        if (HasEntity)
            CurrentHealth = initialHP;
        else
            tempHealth = initialHP;
    }

    protected override void HandleHitReaction(Vector3 position, Vector3 forceDirection) =>
        npcHitReaction?.HandleHitReaction(position, forceDirection);

    protected override void ActivateDeathVFX()
    {
        npcHitReaction?.ActivateDeathEffect(ForceDirection);
        EntityManager.SetEnabled<CopyTransformToSceneObject>(RelatedEntity, false);
        EntityManager.SetEnabled<AliveTag>(RelatedEntity, false);
        EntityManager.Write<HealthComponent>(RelatedEntity) = new HealthComponent
        {
            HitDirection = ForceDirection,
            HitPosition = Transform.Position,
            ForceMultiplier = 1,
        };
        EntityManager.Write<RagdollComponent>(RelatedEntity) = new RagdollComponent
        {
            Position = Transform.Position,
            Rotation = Transform.Rotation,
            ForceDirection = ForceDirection,
            ForceMultiplier = 1,
            Activated = true,
        };
    }

    protected override void Wake()
    {
        npcHitReaction = Get<INpcHitReaction>();
        npcEntity = Get<IHybridEntityRef>()!;
        npcEntity.OnEntityInitialized += TakeHealth;
    }

    protected override void TurnedOn() => EntityManager = DefaultWorldHolder.Of(Host).Entities;

    void TakeHealth(Entity entity)
    {
        if (tempHealth is not { } health)
            return;
        tempHealth = null;
        Initialize(health);
    }
}

/// <summary>Of somebody who walks among the city's people, and falls as they do.</summary>
public sealed class PedestrianEntityHealthBehaviour : NpcEntityHealthBehaviour
{
    protected override void ActivateDeathVFX()
    {
        base.ActivateDeathVFX();
        // From now on he lies there; with an older time he would be taken away at once.
        EntityManager.Write<RagdollComponent>(RelatedEntity).ActivationTime = (float)DefaultWorldHolder.Of(Host).Time.ElapsedTime;
        EntityManager.SetEnabled<RagdollActivateEventTag>(RelatedEntity, true);
    }
}
