using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// The lanes at the nodes of placed segments. Two nodes that face each other share theirs. Where one road
/// has more lanes than the other, the surplus ones are closed, so that cars leave them in time.
/// </summary>
sealed class SegmentLanes(EntityManager entities, SegmentLights lights, PathGraphSystem.Singleton graph)
    : RoadLanes<SegmentEnd>(entities, new())
{
    readonly EntityManager entities = entities;
    readonly Dictionary<TrafficNode, SegmentEnd> ends = [];
    readonly Dictionary<RuntimeSegment, List<SegmentEnd>> endsOfSegments = [];

    /// <param name="findPartner">Finds the node that another one faces, or none.</param>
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
                    MakeRoomForOne(end);
            }
        }
    }

    public void Remove(RuntimeSegment segment)
    {
        if (!endsOfSegments.Remove(segment, out var gone))
            return;
        foreach (var end in gone)
        {
            ends.Remove(end.Node);
            Remove(end);
        }
    }

    /// <summary>The node is there, and no other one has met it.</summary>
    public bool IsOpen(TrafficNode node) => ends.TryGetValue(node, out var end) && PartnerOf(end) is null;

    public TrafficNode? PartnerOf(TrafficNode? node) =>
        node is not null && ends.TryGetValue(node, out var end) ? PartnerOf(end)?.Node : null;

    /// <summary>The number of the crossing at a node, or none.</summary>
    public int? CrosswalkOf(TrafficNode node) => ends.GetValueOrDefault(node)?.CrosswalkIndex;

    /// <summary>A one-way node has lanes on one side only, whichever is asked for.</summary>
    public RoadLane? Find(TrafficNode? node, int lane, bool isExternal) =>
        node is not null && ends.TryGetValue(node, out var end) ? Find(end, lane, node.IsOneWay ? node.IsEndOfOneWay : isExternal) : null;

    protected override LocalTransform GetPlace(SegmentEnd end, int lane, bool isExternal) =>
        LocalTransform.At(end.Node.GetLanePosition(lane, isExternal), end.Node.GetNodeRotation(isExternal ? -1 : 1));

    /// <summary>The segment that the lane leads into says what it is like; without one, the segment that it comes from.</summary>
    protected override void Describe(Entity lane, SegmentEnd? into, SegmentEnd? outOf, int index)
    {
        var end = into ?? outOf!;
        entities.Write<TrafficNodeSettingsComponent>(lane) = end.Node.GetLaneSettings(index, into is null ? -1 : 1) with
        { IsAvailableForSpawnTarget = !RuntimeSegment.IsLinkedTrafficNode(end.Node) };
        Entity light = LightOf(into, 1);
        entities.Write<TrafficNodeComponent>(lane) = new TrafficNodeComponent
        {
            CrossRoadIndex =
                (into is { Crossroad.HasLights: false } && outOf is { Crossroad.HasLights: true } ? outOf : end).Crossroad.CrossroadIndex,
            LightEntity = light != Entity.Null ? light : LightOf(outOf, -1),
        };
    }

    /// <summary>Cars keep off the lane unless they leave it at once. Open again, its paths admit ordinary traffic.</summary>
    protected override void BlindnessChanged(RoadLane lane)
    {
        entities.SetEnabled<TrafficNodeComponent>(lane.Node, !lane.IsBlind);
        foreach (int path in lane.Arriving)
            graph.SetGroup(path, lane.IsBlind ? 0 : TrafficGroupType.Default);
    }

    Entity LightOf(SegmentEnd? end, int side) =>
        end is not null && end.Node.HasLight(side) ? lights.Find(end.Node.TrafficLightHandler) : Entity.Null;

    /// <summary>
    /// A car parks or stops at the node, and people come to it. One that parks has to drive right into its place: others would wait for it.
    /// </summary>
    void MakeRoomForOne(SegmentEnd end)
    {
        float parkingDistance = entities.HasSingleton<TrafficParkingConfigReference>()
            ? entities.Singleton<TrafficParkingConfigReference>().Config.DefaultAchieveDistance
            : 0;
        foreach (var (lane, isExternal, _) in end.Node.GetLanes(includeExternal: true, checkForExist: false))
        {
            Entity node = Find(end, lane, isExternal)!.Node;
            entities.Write<TrafficNodeCapacityComponent>(node).Capacity = 1;
            entities.Add<DynamicBuffer<ConnectedPedestrianNodeElement>>(node);
            ref var settings = ref entities.Write<TrafficNodeSettingsComponent>(node);
            if (settings is { TrafficNodeType: TrafficNodeType.Parking, CustomAchieveDistance: 0 })
                settings.CustomAchieveDistance = parkingDistance;
        }
    }
}
