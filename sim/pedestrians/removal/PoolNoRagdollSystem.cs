using Streethaul.Sim.CrowdAnim;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Removes pedestrians out of view who are about to fall.</summary>
[CreatedOnRequest]
[RunsIn<LateEventGroup>]
public sealed class PoolNoRagdollSystem : EntitySystem
{
    Query unseen = null!;

    protected override void OnCreate()
    {
        // A disabled RagdollComponent means that the pedestrian is already on the ground. He has no skin then, but must stay.
        unseen = Entities.Query()
            .Off<PooledEventTag, HasSkinTag>()
            .All<RagdollActivateEventTag, RagdollComponent>()
            .Present<StateComponent>();
        RunsOnlyWith(unseen);
    }

    protected override void OnUpdate() => unseen.SetEnabled<PooledEventTag>(true);
}
