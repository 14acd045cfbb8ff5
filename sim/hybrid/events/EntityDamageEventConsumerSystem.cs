/*
 * Carries hits from the systems that deal damage to their victims' health. Systems derived from
 * the base class write into the consumer's list, and the consumer applies the hits one after
 * another on its next run. Each applied hit then switches off AliveTag or requests a hit reaction,
 * if the victim has that tag.
 */
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.Hybrid;

/// <summary>Subtracts the damage of the last frame's hits from their victims' health.</summary>
[RunsIn<PreEarlyJobGroup>(OrderFirst = true)]
public sealed class EntityDamageEventConsumerSystem : EventConsumerSystemBase<DamageHitData>
{
    protected override void Consume(ParallelList<DamageHitData> events)
    {
        foreach (ref var hit in events)
            if (Entities.Has<HealthComponent>(hit.DamagedEntity))
                Apply(hit, ref Entities.Write<HealthComponent>(hit.DamagedEntity));
    }

    /// <summary>The damage type that knocks pedestrians down; -1 for none. It doesn't hurt those already on the ground.</summary>
    int ThrowingDamage =>
        Entities.HasSingleton<RagdollConfigReference>() ? Entities.Singleton<RagdollConfigReference>().Config.DamageTypeIndex : -1;

    void Apply(in DamageHitData hit, ref HealthComponent health)
    {
        if (health.TemporalRagdoll && hit.DamageType == ThrowingDamage)
            return;
        health.Hit(hit.Damage, hit.HitDirection, hit.HitPosition);
        // Two hits on one victim in the same run both reach Hit, but these fields keep only the
        // later one's values.
        health.ForceMultiplier = hit.ForceMultiplier;
        health.DamageDealerID = hit.DamageDealerID;
        health.DamageType = hit.DamageType;
        // Read after Hit, so the killing blow itself switches AliveTag off and requests no
        // reaction.
        if (!health.IsAlive)
            Switch<AliveTag>(hit.DamagedEntity, false);
        else
            Switch<ProcessHitReactionTag>(hit.DamagedEntity, true);
    }

    void Switch<T>(Entity entity, bool enabled)
    {
        if (Entities.Has<T>(entity))
            Entities.SetEnabled<T>(entity, enabled);
    }
}

/// <summary>Base of systems that deal damage.</summary>
public abstract class EntityDamageEventSystemBase : SimpleSystemBase
{
    protected EntityDamageEventConsumerSystem EntityDamageEventConsumerSystem { get; private set; } = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Creates the consumer if needed, so it doesn't matter which system is created first.
        EntityDamageEventConsumerSystem = World.GetOrCreate<EntityDamageEventConsumerSystem>();
    }
}
