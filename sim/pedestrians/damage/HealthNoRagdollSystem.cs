/*
 * Enables PooledEventTag on the whole query at once; as the query takes only entities with that
 * tag off, a dead pedestrian drops out of it afterwards.
 */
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

    protected override void OnUpdate() => dead.SetEnabled<PooledEventTag>(true);
}
