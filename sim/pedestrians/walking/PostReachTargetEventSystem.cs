namespace Streethaul.Sim.Pedestrians;

/// <summary>Disables the event for a reached node after one frame.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
[RunsBefore<DefaultReachProccesingSystem>]
public sealed class PostReachTargetEventSystem : EntitySystem
{
    Query arrived = null!;

    protected override void OnCreate()
    {
        arrived = Entities.Query().All<PostReachEventTag>();
        RunsOnlyWith(arrived);
    }

    protected override void OnUpdate() => arrived.SetEnabled<PostReachEventTag>(false);
}
