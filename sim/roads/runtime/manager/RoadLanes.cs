using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Keeps a traffic node for each lane at the ends of runtime roads.</summary>
sealed class RoadLanes(EntityManager entities, RoadJoints joints, RoadLights lights)
{
    readonly ComponentType[] nodeTypes =
    [
        ComponentType.Of<TrafficNodeComponent>(), ComponentType.Of<TrafficNodeAvailableComponent>(), ComponentType.Of<TrafficNodeSettingsComponent>(),
        ComponentType.Of<TrafficNodeCapacityComponent>(), ComponentType.Of<TrafficNodeAvailableTag>(), ComponentType.Of<LocalToWorld>(),
        ComponentType.Of<LocalTransform>(), ComponentType.Of<DynamicBuffer<PathConnectionElement>>(), .. CullComponentsExtension.GetComponentSet(),
    ];

    public void Add(RuntimeSegmentCustom segment)
    {
        foreach (TrafficNodeData node in segment.Nodes)
            Update(joints.Join(node));
    }

    public void Remove(RuntimeSegmentCustom segment)
    {
        foreach (TrafficNodeData node in segment.Nodes)
        {
            if (node.CrosswalkIndex == -1) continue;
            RoadJoint joint = joints[node];
            joint.Remove(node);
            Update(joint);
            if (joint.IsEmpty) joints.Release(joint);
        }
    }

    public Entity GetTrafficNode(TrafficNodeData node, int lane, bool external) =>
        node.CrosswalkIndex == -1 ? Entity.Null : joints[node].Lane(node, lane, external)?.Node ?? Entity.Null;

    /// <summary>Makes the lanes fit the pieces that are there now.</summary>
    void Update(RoadJoint joint)
    {
        for (int piece = 0; piece < 2; piece++)
        {
            var (into, outOf, lanes) = joint.Direction(piece);
            int count = Math.Max(into?.GetLaneCount(external: false) ?? 0, outOf?.GetLaneCount(external: true) ?? 0);
            while (lanes.Count > count)
            {
                entities.Destroy(lanes[^1].Node);
                lanes.RemoveAt(lanes.Count - 1);
            }
            while (lanes.Count < count)
                lanes.Add(new RoadLane { Node = Create(into, outOf, lanes.Count) });
            for (int i = 0; i < count; i++)
                Describe(lanes[i].Node, into, outOf, i);
        }
    }

    Entity Create(TrafficNodeData? into, TrafficNodeData? outOf, int lane)
    {
        bool external = into is null || lane >= into.GetLaneCount(external: false);
        TrafficNodeData node = external ? outOf! : into!;
        Entity entity = entities.Create(nodeTypes);
        var place = LocalTransform.At(node.GetLanePosition(lane, external), node.GetNodeRotation(external ? -1 : 1));
        entities.Write<LocalTransform>(entity) = place;
        entities.Write<LocalToWorld>(entity).Value = place.ToMatrix();
        entities.Write<TrafficNodeCapacityComponent>(entity).Capacity = -1;
        return entity;
    }

    /// <summary>The piece that the lane leads into says what it is like; without one, the piece that it comes from.</summary>
    void Describe(Entity entity, TrafficNodeData? into, TrafficNodeData? outOf, int lane)
    {
        TrafficNodeData node = into ?? outOf!;
        entities.Write<TrafficNodeComponent>(entity) = new TrafficNodeComponent
        {
            CrossRoadIndex = CrossroadOf(into) ?? CrossroadOf(outOf) ?? -1,
            LightEntity = into is null ? Entity.Null : lights.TryToGetLightEntity(into.Owner!, into.LightIndex),
        };
        entities.Write<TrafficNodeSettingsComponent>(entity) = new TrafficNodeSettingsComponent
        {
            TrafficNodeType = node.NodeType,
            LaneDirectionSide = into is null ? -1 : 1,
            LaneIndex = lane,
            ChanceToSpawn = node.ChanceToSpawn,
            Weight = node.Weight,
            CustomAchieveDistance = node.CustomAchieveDistance,
            HasCrosswalk = node.AddCrosswalk,
            AllowedRouteRandomizeSpawning = node.Owner!.StraightRoad,
            IsAvailableForSpawn = true,
            IsAvailableForSpawnTarget = true,
        };
    }

    int? CrossroadOf(TrafficNodeData? node) => node is not null && lights.Has(node.Owner!) ? node.Owner!.CrossroadIndex : null;
}
