using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// The lanes at the nodes of placed road pieces. Two nodes that face each other share their lanes. If one road has more lanes than the
/// other, its additional lanes are closed at this node, so that cars leave them in time.
/// </summary>
sealed class SegmentLanes(EntityManager entities, SampleSegmentLights lights, PathGraphSystem.Singleton graph)
    : RoadLanes<SegmentEnd>(entities, new())
{
    readonly EntityManager entities = entities;
    readonly Dictionary<TrafficNode, SegmentEnd> ends = [];
    readonly Dictionary<RuntimeSegment, List<SegmentEnd>> endsOfSegments = [];

    public IReadOnlyCollection<TrafficNode> Nodes => ends.Keys;

    /// <param name="findPartner">Returns the node that faces another node, or null.</param>
    public void Add(RuntimeSegment segment, Func<TrafficNode, TrafficNode?> findPartner)
    {
        endsOfSegments.Add(segment, []);
        foreach (var crossroad in segment.crossroadData.Keys)
        {
            if (!crossroad.Exists())
                continue;
            foreach (var node in crossroad.TrafficNodes)
            {
                var end = new SegmentEnd(node, crossroad);
                Add(end, findPartner(node) is { } partner ? ends.GetValueOrDefault(partner) : null);
                ends.Add(node, end);
                endsOfSegments[segment].Add(end);
                if (RuntimeSegment.IsLinkedTrafficNode(node))
                    LimitToOneCar(end);
            }
        }
    }

    public void Remove(RuntimeSegment segment)
    {
        if (!endsOfSegments.Remove(segment, out var removedEnds))
            return;
        foreach (var end in removedEnds)
        {
            ends.Remove(end.Node);
            Remove(end);
        }
    }

    /// <summary>Whether the node belongs to a placed road piece and isn't connected to a node of another one.</summary>
    public bool IsOpen(TrafficNode node) => ends.TryGetValue(node, out var end) && PartnerOf(end) is null;

    public TrafficNode? PartnerOf(TrafficNode? node) =>
        node is not null && ends.TryGetValue(node, out var end) ? PartnerOf(end)?.Node : null;

    /// <summary>The index of the crosswalk at a node, or null.</summary>
    public int? CrosswalkOf(TrafficNode node) => ends.GetValueOrDefault(node)?.CrosswalkIndex;

    /// <summary>A one-way node has lanes on one side only, so the side is ignored for it.</summary>
    public RoadLane? Find(TrafficNode? node, int lane, bool isExternal) =>
        node is not null && ends.TryGetValue(node, out var end) ? Find(end, lane, node.IsOneWay ? node.IsEndOfOneWay : isExternal) : null;

    protected override LocalTransform GetPlace(SegmentEnd end, int lane, bool isExternal) =>
        LocalTransform.At(end.Node.GetLanePosition(lane, isExternal), end.Node.GetNodeRotation(isExternal ? -1 : 1));

    /// <summary>
    /// The settings come from the road piece into which the lane leads. If there is none, they come from the piece where it starts.
    /// </summary>
    protected override void UpdateComponents(Entity lane, SegmentEnd? into, SegmentEnd? outOf, int index)
    {
        var end = into ?? outOf!;
        entities.Write<TrafficNodeSettingsComponent>(lane) = end.Node.GetLaneSettings(index, into is null ? -1 : 1) with
        { IsAvailableForSpawnTarget = !RuntimeSegment.IsLinkedTrafficNode(end.Node) };
        var light = LightOf(into, 1);
        entities.Write<TrafficNodeComponent>(lane) = new TrafficNodeComponent
        {
            CrossRoadIndex =
                (into is { Crossroad.HasLights: false } && outOf is { Crossroad.HasLights: true } ? outOf : end).Crossroad.CrossroadIndex,
            LightEntity = light != Entity.Null ? light : LightOf(outOf, -1),
        };
    }

    /// <summary>
    /// Closes the paths that end on a lane if the road continues without this lane, so that cars change to another lane in time. When the
    /// lane is opened again, ordinary traffic may use these paths.
    /// </summary>
    protected override void MatchChanged(RoadLane lane)
    {
        entities.SetEnabled<TrafficNodeComponent>(lane.Node, !lane.IsUnmatched);
        foreach (var path in lane.Arriving)
            graph.SetGroup(path, lane.IsUnmatched ? 0 : TrafficGroupType.Default);
    }

    Entity LightOf(SegmentEnd? end, int side) =>
        end is not null && end.Node.HasLight(side) ? lights.Find(end.Node.TrafficLightHandler) : Entity.Null;

    /// <summary>
    /// Sets up a node at which cars park or buses stop, and to which pedestrians walk. Only one car may use it. A car that parks has to
    /// drive right into its parking place. If it stopped earlier, other cars would wait behind it.
    /// </summary>
    void LimitToOneCar(SegmentEnd end)
    {
        var parkingDistance = entities.HasSingleton<TrafficParkingConfigReference>()
            ? entities.Singleton<TrafficParkingConfigReference>().Config.DefaultAchieveDistance
            : 0;
        foreach (var (lane, isExternal, _) in end.Node.GetLanes(includeExternal: true, checkForExist: false))
        {
            var node = Find(end, lane, isExternal)!.Node;
            entities.Write<TrafficNodeCapacityComponent>(node).Capacity = 1;
            entities.Add<DynamicBuffer<ConnectedPedestrianNodeElement>>(node);
            ref var settings = ref entities.Write<TrafficNodeSettingsComponent>(node);
            if (settings is { TrafficNodeType: TrafficNodeType.Parking, CustomAchieveDistance: 0 })
                settings.CustomAchieveDistance = parkingDistance;
        }
    }
}
