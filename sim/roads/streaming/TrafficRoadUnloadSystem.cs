using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Sim.Roads;

/// <summary>
/// Unlinks segments from the road network before they are unloaded, and removes the pedestrians there, because they would have no node left
/// to walk to. Cars wait until the next segment is loaded again.
/// </summary>
[CreatedOnRequest]
[RunsIn<InitGroup>]
public sealed class TrafficRoadUnloadSystem : EntitySystem
{
    Query leaving = null!, pedestrianNodes = null!;
    RoadUsers users = null!;

    protected override void OnCreate()
    {
        leaving = Entities.Query().All<SegmentComponent, SegmentUnloadTag>();
        pedestrianNodes = Entities.Query().Present<NodeSettingsComponent, SceneSection>();
        users = new RoadUsers(Entities);
        RunsOnlyWith(leaving);
    }

    protected override void OnUpdate()
    {
        var resolver = World.GetOrCreate<TrafficNodeResolverSystem>();
        var sections = new HashSet<int>();
        foreach (var segment in leaving.ToArray())
        {
            resolver.Unlink(segment);
            sections.Add(Entities.Read<SegmentComponent>(segment).SectionIndex);
            Entities.SetEnabled<SegmentUnloadTag>(segment, false);
        }
        users.DestroyPedestrians(
            [.. pedestrianNodes.ToArray().Where(node => sections.Contains(Entities.Read<SceneSection>(node).Index))]);
    }
}
