namespace Streethaul.Sim.Roads;

/// <summary>Takes the segments that are about to go out of the road network, before their entities go.</summary>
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
