namespace Streethaul.Sim.Pedestrians;

/// <summary>Removes dead pedestrians in cities without ragdolls.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventPlaybackGroup>]
public sealed class HealthNoRagdollSystem : EntitySystem
{
    Query dead = null!;

    protected override void OnCreate()
    {
        dead = Entities.Query().Present<StateComponent>().Off<AliveTag, PooledEventTag>().Absent<RagdollComponent>();
        RunsOnlyWith(dead);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in dead)
        {
            var leaves = chunk.Enabled<PooledEventTag>();
            foreach (int i in chunk)
                leaves[i] = true;
        }
    }
}
