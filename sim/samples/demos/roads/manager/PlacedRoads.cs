using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// The road pieces that are part of the city. This class adds and removes the lights, lanes, paths and walkways of a piece in the necessary
/// order.
/// </summary>
sealed class PlacedRoads
{
    readonly SampleSegmentLights lights;
    readonly SegmentLanes lanes;
    readonly SegmentPaths paths;
    readonly SegmentWalkways walkways;
    readonly SegmentNeighbours neighbours;
    readonly RoadUsers users;

    public PlacedRoads(EntityManager entities, PathGraphSystem.Singleton graph, TrafficNodeResolverSystem.RuntimePathDataRef pathNodes,
        PathHashMapSystem.Singleton? pathHashMap)
    {
        lights = new SampleSegmentLights(entities);
        lanes = new SegmentLanes(entities, lights, graph);
        paths = new SegmentPaths(lanes, new RoadPathLinks(entities, graph, pathNodes), graph, pathHashMap);
        walkways = new SegmentWalkways(entities, lanes, lights);
        Links = new WalkwayLinks(entities, walkways);
        neighbours = new SegmentNeighbours(entities, lanes, walkways, Links);
        users = new RoadUsers(entities);
    }

    public WalkwayLinks Links { get; }
    public IReadOnlyCollection<TrafficNode> Nodes => lanes.Nodes;

    public void Add(RuntimeSegment segment, float castDistance)
    {
        PhysicsWorld.Of(segment.Host).Sync();
        lights.Add(segment);
        lanes.Add(segment, node => neighbours.TryToGetConnectedNode(segment, node, castDistance));
        paths.Add(segment);
        walkways.Add(segment);
        neighbours.ConnectPedNodes(segment);
    }

    /// <summary>
    /// Removes a road piece with the cars and pedestrians on it. Things that it shares with neighbouring pieces are kept. Its paths stay in
    /// the graph until <see cref="RemovePaths"/> is called.
    /// </summary>
    public void Remove(RuntimeSegment segment)
    {
        users.DestroyTraffic([.. segment.TakenPaths ?? []]);
        paths.Close(segment);
        lights.Remove(segment);
        lanes.Remove(segment);
        var destroyed = new HashSet<Entity>();
        var removedLinks = new HashSet<EntityPair>();
        Links.Remove(segment, remaining: walkways.Remove(segment, destroyed), removedLinks);
        users.DestroyPedestrians(destroyed, removedLinks);
    }

    /// <summary>Removes the paths of a removed road piece from the graph.</summary>
    public void RemovePaths(RuntimeSegment segment) => paths.Remove(segment);

    public bool IsOpen(TrafficNode node) => lanes.IsOpen(node);

    public Entity TryToGetEntity(TrafficNode trafficNode, bool rightDirection, int laneIndex) =>
        lanes.Find(trafficNode, laneIndex, isExternal: !rightDirection)?.Node ?? Entity.Null;

    public Entity TryToGetEntity(PedestrianNode pedestrianNode) => walkways.Find(pedestrianNode);
    public Entity TryToGetEntity(TrafficLightHandler? lightHandler) => lights.Find(lightHandler);
}
