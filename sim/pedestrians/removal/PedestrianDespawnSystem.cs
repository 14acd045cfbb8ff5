namespace Streethaul.Sim.Pedestrians;

/// <summary>Removes the entities of dead pedestrians. Their ragdolls are separate and stay.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class PedestrianDespawnSystem : EntitySystem
{
    const float HoldTime = 4; // seconds

    Query dead = null!;

    protected override void OnCreate()
    {
        dead = Entities.Query().Off<PooledEventTag, AliveTag>().Present<RagdollComponent>().All<RagdollActivateEventTag>();
        RunsOnlyWith(dead);
    }

    protected override void OnUpdate()
    {
        var now = (float)World.Time.ElapsedTime;
        foreach (var chunk in dead)
        {
            var ragdolls = chunk.Read<RagdollComponent>();
            var leaves = chunk.Enabled<PooledEventTag>();
            foreach (var i in chunk)
                if (now - ragdolls[i].ActivationTime >= HoldTime)
                    leaves[i] = true;
        }
    }
}
