namespace Streethaul.Sim.Pedestrians;

/// <summary>Enabled by the network code for pedestrians who have died on the server.</summary>
public struct RagdollActivateClientEventTag;

/// <summary>Starts the ragdolls, on a client, of pedestrians who have died on the server.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class HealthWithRagdollClientSystem : EntitySystem
{
    Query dead = null!;

    protected override void OnCreate()
    {
        dead = Entities.Query()
            .All<RagdollActivateClientEventTag, LocalTransform>()
            .Off<RagdollActivateEventTag>()
            .Present<AliveTag, RagdollComponent>();
        RunsOnlyWith(dead);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in dead)
        {
            var ragdolls = chunk.Read<RagdollComponent>();
            var transforms = chunk.Read<LocalTransform>();
            var isAlive = chunk.Enabled<AliveTag>();
            var falls = chunk.Enabled<RagdollActivateEventTag>();
            foreach (var i in chunk)
            {
                isAlive[i] = false;
                DeathSounds.Play(Entities, transforms[i].Position, ragdolls[i].DamageType, ragdolls[i].ForceMultiplier);
                if (ragdolls[i].Activated)
                    falls[i] = true;
            }
        }
    }
}
