namespace Streethaul.Sim.Pedestrians;

/// <summary>Ends the event that somebody has reached a node, a frame after it was raised.</summary>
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

    protected override void OnUpdate()
    {
        foreach (var chunk in arrived)
        {
            var isRaised = chunk.Enabled<PostReachEventTag>();
            foreach (int i in chunk)
                isRaised[i] = false;
        }
    }
}
