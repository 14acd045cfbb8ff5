/*
 * Copies the last hit of each dead pedestrian into his RagdollComponent, then either starts his
 * fall with the death sounds or, if he is out of view, queues his destruction. The query takes
 * only entities with RagdollActivateEventTag off, so enabling that tag both starts the fall and
 * keeps the same death from being handled again at the next update.
 */
using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Starts the ragdolls of pedestrians who have died in view of the camera, and removes the other dead.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class HealthWithRagdollSystem : BeginSimulationSystemBase
{
    Query dead = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        dead = Entities.Query().All<LocalTransform, RagdollComponent, HealthComponent>().Off<AliveTag, RagdollActivateEventTag>();
        RunsOnlyWith(dead);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in dead)
        {
            var ragdolls = chunk.Write<RagdollComponent>();
            var transforms = chunk.Read<LocalTransform>();
            var healths = chunk.Read<HealthComponent>();
            var isInView = chunk.Enabled<InViewOfCameraTag>();
            var falls = chunk.Enabled<RagdollActivateEventTag>();
            // Pedestrians in chunks without InViewOfCameraTag count as seen, and the test below
            // then never reads isInView for them.
            var canBeUnseen = chunk.Has<InViewOfCameraTag>();
            foreach (var i in chunk)
            {
                Note(ref ragdolls[i], transforms[i], healths[i]);
                // With a NaN position he neither falls nor is destroyed. His tags stay as they
                // are, so the query finds him again at the next update.
                if (float.IsNaN(transforms[i].Position.X))
                    continue;
                if (canBeUnseen && !isInView[i])
                {
                    PoolEntityUtils.DestroyEntity(GetCommandBuffer(), chunk.Entities[i]);
                    continue;
                }
                ragdolls[i].ActivationTime = (float)World.Time.ElapsedTime;
                falls[i] = true;
                DeathSounds.Play(Entities, transforms[i].Position, healths[i].DamageType, healths[i].ForceMultiplier);
            }
        }
    }

    internal static void Note(ref RagdollComponent ragdoll, in LocalTransform transform, in HealthComponent health)
    {
        ragdoll.Position = transform.Position;
        ragdoll.Rotation = transform.Rotation;
        ragdoll.ForceDirection = health.HitDirection;
        ragdoll.ForceMultiplier = health.ForceMultiplier;
        ragdoll.DamageDealerID = health.DamageDealerID;
        ragdoll.DamageType = health.DamageType;
    }
}
