namespace Streethaul.Sim.Roads.Runtime;

/// <summary>The lanes of runtime roads, which are added and removed while the game runs.</summary>
/// <param name="sharesLanes">If true, two pieces that meet have a common joint, and share its lanes.</param>
sealed class RuntimeRoadLanes(EntityManager entities, RoadJoints<TrafficNodeData> joints, RoadLights lights, bool sharesLanes)
    : RoadLanes<TrafficNodeData>(entities, joints)
{
    readonly EntityManager entities = entities;

    public void Add(RuntimeSegmentCustom segment)
    {
        foreach (var node in segment.Nodes)
            Add(node, sharesLanes ? node.ConnectedExternalNode : null);
    }

    public void Remove(RuntimeSegmentCustom segment)
    {
        foreach (var node in segment.Nodes)
            Remove(node);
    }

    protected override LocalTransform GetPlace(TrafficNodeData end, int lane, bool isExternal) =>
        LocalTransform.At(end.GetLanePosition(lane, isExternal), end.GetNodeRotation(isExternal ? -1 : 1));

    /// <summary>The lane gets the settings of the piece that it enters, or else of the piece that it leaves.</summary>
    protected override void UpdateComponents(Entity lane, TrafficNodeData? into, TrafficNodeData? outOf, int index)
    {
        var node = into ?? outOf!;
        entities.Write<TrafficNodeComponent>(lane) = new TrafficNodeComponent
        {
            CrossRoadIndex = CrossroadOf(into) ?? CrossroadOf(outOf) ?? -1,
            LightEntity = into is null ? Entity.Null : lights.TryToGetLightEntity(into.Owner!, into.LightIndex),
        };
        ref var settings = ref entities.Write<TrafficNodeSettingsComponent>(lane);
        settings = new TrafficNodeSettingsComponent
        {
            TrafficNodeType = node.NodeType,
            LaneDirectionSide = into is null ? -1 : 1,
            LaneIndex = index,
            ChanceToSpawn = node.ChanceToSpawn,
            CustomAchieveDistance = node.CustomAchieveDistance,
            HasCrosswalk = node.AddCrosswalk,
            AllowedRouteRandomizeSpawning = node.Owner!.StraightRoad,
        };
        settings.Open(into?.WhyClosed is null, node.Weight);
    }

    int? CrossroadOf(TrafficNodeData? node) => node is not null && lights.Has(node.Owner!) ? node.Owner!.CrossroadIndex : null;
}
