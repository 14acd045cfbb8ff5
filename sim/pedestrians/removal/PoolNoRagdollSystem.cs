using Streethaul.Sim.CrowdAnim;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Removes people who should fall while nobody sees them.</summary>
[CreatedOnRequest]
[RunsIn<LateEventGroup>]
public sealed class PoolNoRagdollSystem : EntitySystem
{
    Query unseen = null!;

    protected override void OnCreate()
    {
        // With the component disabled, somebody lies on the ground already: he has no skin just then, and must stay.
        unseen = Entities.Query()
            .Off<PooledEventTag, HasSkinTag>()
            .All<RagdollActivateEventTag, RagdollComponent>()
            .Present<StateComponent>();
        RunsOnlyWith(unseen);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in unseen)
        {
            var leaves = chunk.Enabled<PooledEventTag>();
            foreach (int i in chunk)
                leaves[i] = true;
        }
    }
}
