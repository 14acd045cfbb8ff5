namespace Streethaul.Sim.Roads;

/// <summary>Unlinks segments from the road network before they are unloaded.</summary>
[CreatedOnRequest]
[RunsIn<InitGroup>]
public sealed class TrafficRoadUnloadSystem : EntitySystem
{
    Query leaving = null!;

    protected override void OnCreate()
    {
        leaving = Entities.Query().All<SegmentComponent, SegmentUnloadTag>();
        RunsOnlyWith(leaving);
    }

    protected override void OnUpdate()
    {
        var resolver = World.GetOrCreate<TrafficNodeResolverSystem>();
        foreach (Entity segment in leaving.ToArray())
        {
            resolver.Unlink(segment);
            Entities.SetEnabled<SegmentUnloadTag>(segment, false);
        }
    }
}
