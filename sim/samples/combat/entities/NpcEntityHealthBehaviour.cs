using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.Samples;

/// <summary>Reads and changes the health of a scene object's entity. The scene object has no health of its own.</summary>
public class NpcEntityHealthBehaviour : HealthBehaviourBase
{
    IHybridEntityRef npcEntity = null!;
    INpcHitReaction? npcHitReaction;

    /// <summary>The health that was set before the entity existed.</summary>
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

    /// <summary>Sets the current health. The maximum stays.</summary>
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
        npcEntity.OnEntityInitialized += ApplyEarlierHealth;
    }

    protected override void TurnedOn() => EntityManager = DefaultWorldHolder.Of(Host).Entities;

    void ApplyEarlierHealth(Entity entity)
    {
        if (tempHealth is not { } health)
            return;
        tempHealth = null;
        Initialize(health);
    }
}

/// <summary>Health of a character that belongs to the city's pedestrians. It falls like a pedestrian.</summary>
public sealed class PedestrianEntityHealthBehaviour : NpcEntityHealthBehaviour
{
    protected override void ActivateDeathVFX()
    {
        base.ActivateDeathVFX();
        // The ragdoll is removed some time after this moment. With an older time it would be removed at once.
        EntityManager.Write<RagdollComponent>(RelatedEntity).ActivationTime = (float)DefaultWorldHolder.Of(Host).Time.ElapsedTime;
        EntityManager.SetEnabled<RagdollActivateEventTag>(RelatedEntity, true);
    }
}
