using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// The entities of the pedestrian nodes of placed road pieces. Where two pieces meet, both have a node at each end of the crosswalk, and
/// these two nodes share an entity.
/// </summary>
sealed class SegmentWalkways(EntityManager entities, SegmentLanes lanes, SampleSegmentLights lights)
{
    readonly Dictionary<PedestrianNode, Entity> entitiesOfNodes = [];
    readonly Dictionary<Entity, List<PedestrianNode>> nodesOfEntities = [];

    public void Add(RuntimeSegment segment)
    {
        foreach (var node in segment.pedestrianNodes)
        {
            if (!node.Exists() || entitiesOfNodes.ContainsKey(node))
                continue;
            var nodeEntity = Find(TryToGetMergeNode(node));
            if (nodeEntity == Entity.Null)
                nodesOfEntities.Add(nodeEntity = Create(node), []);
            entitiesOfNodes.Add(node, nodeEntity);
            nodesOfEntities[nodeEntity].Add(node);
            Update(nodeEntity);
        }
    }

    /// <summary>Returns the entities that nodes of other road pieces still use. All others are destroyed.</summary>
    public List<Entity> Remove(RuntimeSegment segment, HashSet<Entity> destroyed)
    {
        var remaining = new List<Entity>();
        foreach (var node in segment.pedestrianNodes)
        {
            if (!entitiesOfNodes.Remove(node, out var nodeEntity))
                continue;
            nodesOfEntities[nodeEntity].Remove(node);
            if (nodesOfEntities[nodeEntity].Count > 0)
            {
                remaining.Add(nodeEntity);
                Update(nodeEntity);
                continue;
            }
            nodesOfEntities.Remove(nodeEntity);
            destroyed.Add(nodeEntity);
            entities.Destroy(nodeEntity);
        }
        return remaining;
    }

    /// <summary>Returns Entity.Null if the node has no entity.</summary>
    public Entity Find(PedestrianNode? node) => node is null ? Entity.Null : entitiesOfNodes.GetValueOrDefault(node);

    /// <summary>The nodes that share this entity. A destroyed entity has none.</summary>
    public IReadOnlyList<PedestrianNode> NodesOf(Entity nodeEntity) => nodesOfEntities.GetValueOrDefault(nodeEntity) ?? [];

    /// <summary>Returns the node of another road piece at the same end of a crosswalk.</summary>
    PedestrianNode? TryToGetMergeNode(PedestrianNode node)
    {
        if (node.ConnectedTrafficNode is not { IsDestroyed: false } road || road.GetCrosswalkNodeIndex(node) is not (var end and not -1))
            return null;
        // The two road nodes face each other, so their crosswalks have their ends in opposite order.
        return lanes.PartnerOf(road)?.GetCrosswalkNode(1 - end) is { IsDestroyed: false, Object.IsActive: true } merged ? merged : null;
    }

    Entity Create(PedestrianNode node)
    {
        var nodeEntity = entities.Create(RuntimeRoadManagerBase.PedestrianNodeArchetype);
        entities.Write<NodeSettingsComponent>(nodeEntity) = PedestrianNodeLinks.SettingsOf(node, sumWeight: 0);
        entities.Write<NodeCapacityComponent>(nodeEntity) = new NodeCapacityComponent
        {
            MaxAvailableCount = node.PedestrianNodeType == PedestrianNodeType.CarParking ? 1 : node.Capacity,
            CurrentCount = node.Capacity,
        };
        if (node.Capacity >= 0)
            entities.Add<NodeHasCapacityOptionTag>(nodeEntity);
        if (node.CanSpawnInView)
            entities.Add<NodeCanSpawnInVisionTag>(nodeEntity);
        node.AddTypeComponents(entities, nodeEntity);
        if (node.ConnectedTrafficNode is { IsDestroyed: false } road && RuntimeSegment.IsLinkedTrafficNode(road))
            LinkLane(nodeEntity, road);
        return nodeEntity;
    }

    /// <summary>Connects the node to the lane at which a car stands. Pedestrians get into this car and out of it.</summary>
    void LinkLane(Entity nodeEntity, TrafficNode road)
    {
        if (lanes.Find(road, 0, isExternal: true) is not { Node: var lane })
            return;
        entities.Write<TrafficNodeCapacityComponent>(lane).PedestrianNodeEntity = nodeEntity;
        entities.Buffer<ConnectedPedestrianNodeElement>(lane).Add(new ConnectedPedestrianNodeElement { PedestrianNodeEntity = nodeEntity });
        entities.Add(nodeEntity, new NodeLinkedTrafficNodeComponent { LinkedEntity = lane });
    }

    /// <summary>
    /// Applies the data of all nodes that share the entity. A light of one of them is valid for all. Of two roads with different widths,
    /// the wider one determines the position, so that pedestrians don't wait on it.
    /// </summary>
    void Update(Entity nodeEntity)
    {
        var nodes = nodesOfEntities[nodeEntity];
        var transform = LocalTransform.At(nodes.MaxBy(DistanceFromRoad)!.Transform.Position, Quaternion.Identity);
        entities.Write<LocalTransform>(nodeEntity) = transform;
        entities.Write<LocalToWorld>(nodeEntity).Value = transform.ToMatrix();
        entities.Write<NodeLightSettingsComponent>(nodeEntity) = new NodeLightSettingsComponent
        {
            LightEntity = nodes.Select(node => lights.Find(node.RelatedTrafficLightHandler)).FirstOrDefault(light => light != Entity.Null),
            HasCrosswalk = true,
            CrosswalkIndex = nodes[0].ConnectedTrafficNode is { IsDestroyed: false } road ? lanes.CrosswalkOf(road) ?? 0 : -1,
        };
    }

    static float DistanceFromRoad(PedestrianNode node) =>
        node.ConnectedTrafficNode is { IsDestroyed: false } road
            ? Vector3.DistanceSquared(node.Transform.Position, road.Transform.Position)
            : 0;
}
