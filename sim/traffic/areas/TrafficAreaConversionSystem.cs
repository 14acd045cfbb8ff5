using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Links the lanes of an area's nodes to the area, and puts the area into the scene section of its junction.</summary>
[RunsAfter<TrafficNodeConversionSystem>]
[RunsAfter<TrafficSectionConversionSystem>]
public sealed class TrafficAreaConversionSystem : BakingSystem
{
    Query areas = null!;

    protected override void OnCreate() => RunsOnlyWith(areas = Entities.Query().All<TrafficAreaBakerTempBakingData>());

    protected override void OnUpdate()
    {
        foreach (var area in areas.ToArray())
        {
            var parts = Entities.Read<TrafficAreaBakerTempBakingData>(area);
            AddNodes(area, TrafficAreaNodeType.Default, parts.DefaultNodes, parts.PlaceNodeTypes[0]);
            AddNodes(area, TrafficAreaNodeType.Enter, parts.EnterNodes, parts.PlaceNodeTypes[1]);
            AddNodes(area, TrafficAreaNodeType.Queue, parts.QueueNodes, parts.PlaceNodeTypes[2]);
            AddNodes(area, TrafficAreaNodeType.Exit, parts.ExitNodes, parts.PlaceNodeTypes[3]);
            if (parts.RelatedSegment != Entity.Null && Entities.TryRead(Entities.GetEntity(parts.RelatedSegment), out SceneSection section))
                Entities.Add(area, section);
        }
    }

    void AddNodes(Entity area, TrafficAreaNodeType type, Entity[] nodes, TrafficAreaAuthoring.NodePlaceType place)
    {
        foreach (var node in nodes)
        {
            if (!Entities.TryRead(node, out TrafficNodeScopeBakingData scope))
                continue;
            var lanes = place switch
            {
                TrafficAreaAuthoring.NodePlaceType.Default => scope.GetMainLaneEntities(),
                TrafficAreaAuthoring.NodePlaceType.ForceRightLane => scope.RightLaneEntities,
                TrafficAreaAuthoring.NodePlaceType.ForceLeftLane when scope.TempNode => scope.GetCurrentLaneEntities(Entities),
                TrafficAreaAuthoring.NodePlaceType.ForceLeftLane => scope.LeftLaneEntities,
                _ => [],
            };
            foreach (var lane in lanes)
                AddLane(area, type, lane.Entity);
        }
    }

    void AddLane(Entity area, TrafficAreaNodeType type, Entity lane)
    {
        if (type == TrafficAreaNodeType.Enter)
            Entities.Buffer<TrafficAreaEnterNodeElement>(area).Add(new(lane));
        if (type == TrafficAreaNodeType.Queue)
            Entities.Buffer<TrafficAreaQueueNodeElement>(area).Add(new(lane));
        Entities.Add(lane, new TrafficAreaNode { TrafficAreaNodeType = type, AreaEntity = area });
        Entities.Add<TrafficAreaEntryNodeComponent>(lane);
        Entities.AddDisabled<TrafficAreaProcessEnteredNodeTag>(lane);
    }
}
