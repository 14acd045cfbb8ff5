using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Damages pedestrians whom a car hits hard enough.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class ReactionCollisionSystem : EntityDamageEventSystemBase
{
    /// <summary>The force above which a contact hurts the pedestrian.</summary>
    const float MinForceToDeath = 1.5f;

    /// <summary>The impulse above which a contact hurts a pedestrian with a physics body.</summary>
    const float MinForceToDeathPhysics = 30;

    /// <summary>The force from which the pedestrian is thrown as hard as possible.</summary>
    const float ImpulseRelativeRate = 20;

    /// <summary>How hard the pedestrian is thrown by the weakest contact.</summary>
    const float MinForceMultiplier = 0.7f;

    /// <summary>How hard the pedestrian is thrown by the strongest contact.</summary>
    const float MaxForceMultiplier = 2;

    const int Deadly = 9999;

    Query people = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        people = Entities.Query().All<HasCollisionTag, AliveTag, HealthComponent, CollisionComponent>().All<LocalToWorld>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<RagdollConfigReference>().Config;
        var hits = EntityDamageEventConsumerSystem.CreateConsumerWriter();
        foreach (var chunk in people)
        {
            var collisions = chunk.Read<CollisionComponent>();
            var places = chunk.Read<LocalToWorld>();
            var least = chunk.Has<PhysicsCollider>() ? MinForceToDeathPhysics : MinForceToDeath;
            foreach (var i in chunk)
            {
                var impact = collisions[i].Force.Length();
                if (!collisions[i].HasCollision || impact <= least)
                    continue;
                hits.Add(new DamageHitData
                {
                    DamagedEntity = chunk.Entities[i],
                    Damage = config.TemporalRagdoll ? (int)MathF.Round(impact * config.ForceToDamageMultiplier) : Deadly,
                    HitDirection = collisions[i].Force / impact,
                    HitPosition = places[i].Position,
                    ForceMultiplier = float.Lerp(MinForceMultiplier, MaxForceMultiplier, MathF.Min(impact / ImpulseRelativeRate, 1)),
                    DamageDealerID = collisions[i].LastDamageDealerID,
                    DamageType = config.DamageTypeIndex,
                });
            }
        }
    }
}
