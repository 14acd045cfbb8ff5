using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.Roads;

/// <summary>
/// Decides with which section of the scene each junction, pedestrian node and object beside the road is loaded and unloaded.
/// </summary>
[RunsIn<BakingSystemGroup>(OrderFirst = true)]
public sealed class TrafficSectionConversionSystem : BakingSystem
{
    /// <summary>
    /// A pedestrian node that belongs to no road piece joins one whose middle is closer than this share of a section's size.
    /// </summary>
    const float NodeReach = 0.5f;

    Query crossroads = null!, pedestrianNodes = null!, objects = null!;
    RoadSections sections = null!;

    protected override void OnCreate()
    {
        crossroads = Entities.Query().All<CrossroadBakingData, SegmentComponent>().None<CrossroadSubSegmentTag>();
        pedestrianNodes = Entities.Query().All<PedestrianNodeBakingData>();
        objects = Entities.Query().All<SectionObjectBakingData>();
        RunsOnlyWith(crossroads);
        RunsOnlyWith(pedestrianNodes);
    }

    protected override void OnUpdate()
    {
        var scene = new RoadScene(Entities);
        sections = new RoadSections(Entities, scene);
        var parts = new CrossroadParts(Entities, scene, sections);
        foreach (var crossroad in crossroads.ToArray())
        {
            ref var data = ref Entities.Write<CrossroadBakingData>(crossroad);
            data.PositionHash = scene.GetSectionHash(data.Position);
            if (scene.IsStreamed)
                parts.Place(crossroad);
        }
        if (!scene.IsStreamed)
            return;
        foreach (var node in pedestrianNodes.ToArray())
            PlacePedestrianNode(node);
        foreach (var o in objects.ToArray())
            PlaceObject(Entities.Read<SectionObjectBakingData>(o));
    }

    void PlacePedestrianNode(Entity node)
    {
        var data = Entities.Read<PedestrianNodeBakingData>(node);
        var hash = GetNodeHash(data);
        var segment = sections.GetOrCreate(hash, data.Position);
        Entities.Write<PedestrianNodeBakingData>(node).CrossroadEntity = segment;
        sections.Place(node, hash);
    }

    /// <summary>The section of the node's road, else of its light's junction, else of its own junction, else the nearest one.</summary>
    int GetNodeHash(in PedestrianNodeBakingData node)
    {
        if (Entities.TryRead(node.TrafficNodeScopeEntity, out TrafficNodeCrossroadRef reference)
            && GetCrossroadHash(reference.RelatedCrossroadEntity) is { } road)
            return road;
        if (Entities.TryRead(Entities.GetEntity(node.LightEntity), out TrafficLightHandlerBakingData light)
            && GetCrossroadHash(light.CrossroadEntity) is { } lit)
            return lit;
        return GetCrossroadHash(node.CrossroadEntity) ?? sections.FindHash(node.Position, NodeReach);
    }

    int? GetCrossroadHash(Entity crossroad) =>
        Entities.TryRead(Entities.GetEntity(crossroad), out SegmentComponent segment) ? segment.SegmentHash : null;

    void PlaceObject(in SectionObjectBakingData o)
    {
        SceneSection section = default;
        if (o.SectionObjectType is SectionObjectType.AttachToClosest or SectionObjectType.CreateNewIfNessesary)
        {
            var hash = sections.FindHash(o.Position, reach: o.SectionObjectType == SectionObjectType.AttachToClosest ? 1 : 0);
            section = Entities.Read<SceneSection>(sections.GetOrCreate(hash, o.Position));
        }
        else if (!Entities.TryRead(Entities.GetEntity(o.RelatedObject), out section))
            return;
        foreach (var entity in o.ChildEntities)
            Entities.Add(entity, section);
    }
}
