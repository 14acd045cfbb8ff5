using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Damages pedestrians whom a car hits hard enough.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class ReactionCollisionSystem : EntityDamageEventSystemBase
{
    // The force above which a contact hurts the pedestrian. With a physics body, the force is an impulse.
    const float MinForceToDeath = 1.5f, MinForceToDeathPhysics = 30;

    // Limits of how hard the pedestrian is thrown. The value grows with the force, until this is ImpulseRelativeRate.
    const float MinForceMultiplier = 0.7f, MaxForceMultiplier = 2, ImpulseRelativeRate = 20;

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
