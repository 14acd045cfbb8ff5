/*
 * Decides which hits knock a living pedestrian down, and sets the tags and the state from which
 * TemporaryRagdollStateSystem leads him. It runs before that system, so the fall can begin in the
 * same frame.
 */
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Starts the ragdolls of pedestrians who survived being hit by a car.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
[RunsBefore<TemporaryRagdollStateSystem>]
public sealed class TemporaryRagdollActivationSystem : EntitySystem
{
    Query hit = null!;

    protected override void OnCreate()
    {
        hit = Entities.Query().All<ProcessHitReactionTag, AliveTag, LocalTransform, HealthComponent>()
            .Present<RagdollActivateEventTag, TemporaryRagdollTag>().Present<RagdollComponent>().None<NpcTag>();
        RunsOnlyWith(hit);
        RunsOnlyWith<RagdollConfigReference>();
    }

    protected override void OnUpdate()
    {
        var throwingDamage = Entities.Singleton<RagdollConfigReference>().Config.DamageTypeIndex;
        foreach (var chunk in hit)
        {
            var requests = chunk.Enabled<ProcessHitReactionTag>();
            var falls = chunk.Enabled<RagdollActivateEventTag>();
            var isDown = chunk.Enabled<TemporaryRagdollTag>();
            var healths = chunk.Write<HealthComponent>();
            var ragdolls = chunk.Write<RagdollComponent>();
            var transforms = chunk.Read<LocalTransform>();
            foreach (var i in chunk)
            {
                // This uses up the request for other kinds of damage too, which cause no fall.
                requests[i] = false;
                if (healths[i].DamageType != throwingDamage)
                    continue;
                healths[i].TemporalRagdoll = true;
                HealthWithRagdollSystem.Note(ref ragdolls[i], transforms[i], healths[i]);
                // Default makes the state system begin a new fall. Reactivate makes it restart the
                // recovery time of someone who is already down.
                ragdolls[i].RagdolState = isDown[i] ? RagdollState.Reactivate : RagdollState.Default;
                // His fall has already been requested, and raising the event again would be a
                // second request for the same ragdoll.
                if (isDown[i])
                    continue;
                falls[i] = true;
                isDown[i] = true;
            }
        }
    }
}
