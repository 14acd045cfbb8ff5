using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// The places to which people walk on placed segments. Where two segments meet,
/// both have a node at each end of the crossing, but one place.
/// </summary>
sealed class SegmentWalkways(EntityManager entities, SegmentLanes lanes, SegmentLights lights)
{
    readonly Dictionary<PedestrianNode, Entity> places = [];
    readonly Dictionary<Entity, List<PedestrianNode>> nodes = [];

    public void Add(RuntimeSegment segment)
    {
        foreach (var node in segment.pedestrianNodes)
        {
            if (!node.Exists() || places.ContainsKey(node))
                continue;
            Entity place = Find(TryToGetMergeNode(node));
            if (place == Entity.Null)
                nodes.Add(place = Create(node), []);
            places.Add(node, place);
            nodes[place].Add(node);
            Update(place);
        }
    }

    /// <summary>Returns the places that other segments still use. The others are gone.</summary>
    public List<Entity> Remove(RuntimeSegment segment, HashSet<Entity> destroyed)
    {
        var remaining = new List<Entity>();
        foreach (var node in segment.pedestrianNodes)
        {
            if (!places.Remove(node, out Entity place))
                continue;
            nodes[place].Remove(node);
            if (nodes[place].Count > 0)
            {
                remaining.Add(place);
                Update(place);
                continue;
            }
            nodes.Remove(place);
            destroyed.Add(place);
            entities.Destroy(place);
        }
        return remaining;
    }

    /// <summary>Null for none.</summary>
    public Entity Find(PedestrianNode? node) => node is null ? Entity.Null : places.GetValueOrDefault(node);

    /// <summary>None for a place that is gone.</summary>
    public IReadOnlyList<PedestrianNode> NodesAt(Entity place) => nodes.GetValueOrDefault(place) ?? [];

    /// <summary>The other segment's node at the same end of a crossing.</summary>
    PedestrianNode? TryToGetMergeNode(PedestrianNode node)
    {
        if (node.ConnectedTrafficNode is not { IsDestroyed: false } road || road.GetCrosswalkNodeIndex(node) is not (var end and not -1))
            return null;
        // The two look at each other.
        return lanes.PartnerOf(road)?.GetCrosswalkNode(1 - end) is { IsDestroyed: false, Object.IsActive: true } twin ? twin : null;
    }

    Entity Create(PedestrianNode node)
    {
        Entity place = entities.Create(RuntimeRoadManagerBase.PedestrianNodeArchetype);
        entities.Write<NodeSettingsComponent>(place) = PedestrianNodeLinks.SettingsOf(node, sumWeight: 0);
        entities.Write<NodeCapacityComponent>(place) = new NodeCapacityComponent
        {
            MaxAvailableCount = node.PedestrianNodeType == PedestrianNodeType.CarParking ? 1 : node.Capacity,
            CurrentCount = node.Capacity,
        };
        if (node.Capacity >= 0)
            entities.Add<NodeHasCapacityOptionTag>(place);
        if (node.CanSpawnInView)
            entities.Add<NodeCanSpawnInVisionTag>(place);
        node.AddTypeComponents(entities, place);
        if (node.ConnectedTrafficNode is { IsDestroyed: false } road && RuntimeSegment.IsLinkedTrafficNode(road))
            LinkLane(place, road);
        return place;
    }

    /// <summary>People get into the car that stands there, and out of it.</summary>
    void LinkLane(Entity place, TrafficNode road)
    {
        if (lanes.Find(road, 0, isExternal: true) is not { Node: var lane })
            return;
        entities.Write<TrafficNodeCapacityComponent>(lane).PedestrianNodeEntity = place;
        entities.Buffer<ConnectedPedestrianNodeElement>(lane).Add(new ConnectedPedestrianNodeElement { PedestrianNodeEntity = place });
        entities.Add(place, new NodeLinkedTrafficNodeComponent { LinkedEntity = lane });
    }

    /// <summary>People obey the light of whichever segment has one, and keep off the wider of two roads.</summary>
    void Update(Entity place)
    {
        var names = nodes[place];
        var transform = LocalTransform.At(names.MaxBy(DistanceFromRoad)!.Transform.Position, Quaternion.Identity);
        entities.Write<LocalTransform>(place) = transform;
        entities.Write<LocalToWorld>(place).Value = transform.ToMatrix();
        entities.Write<NodeLightSettingsComponent>(place) = new NodeLightSettingsComponent
        {
            LightEntity = names.Select(node => lights.Find(node.RelatedTrafficLightHandler)).FirstOrDefault(light => light != Entity.Null),
            HasCrosswalk = true,
            CrosswalkIndex = names[0].ConnectedTrafficNode is { IsDestroyed: false } road ? lanes.CrosswalkOf(road) ?? 0 : -1,
        };
    }

    static float DistanceFromRoad(PedestrianNode node) =>
        node.ConnectedTrafficNode is { IsDestroyed: false } road
            ? Vector3.DistanceSquared(node.Transform.Position, road.Transform.Position)
            : 0;
}
