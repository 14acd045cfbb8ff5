using System.Runtime.InteropServices;

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>The runtime roads in the world, and the order in which their parts are added and removed. For the main thread only.</summary>
sealed class RuntimeRoads
{
    readonly HashSet<RuntimeSegmentCustom> allSegments = new(ReferenceEqualityComparer.Instance);
    readonly OpenRoadEnds? openEnds;
    readonly RoadLights lights;
    readonly RuntimeRoadLanes lanes;
    readonly RoadPaths paths;
    readonly RoadUsers users;

    public RuntimeRoads(EntityManager entities, PathGraphSystem.Singleton graph, TrafficNodeResolverSystem.RuntimePathDataRef pathNodes,
        PathHashMapSystem.Singleton? pathHashMap, OpenRoadEnds? openEnds, bool sharesLanes = true)
    {
        this.openEnds = openEnds;
        lights = new RoadLights(entities);
        lanes = new RuntimeRoadLanes(entities, Joints, lights, sharesLanes);
        paths = new RoadPaths(lanes, new RoadPathLinks(entities, graph, pathNodes), graph, pathHashMap, sharesLanes);
        Walkways = new RoadWalkways(entities, lights, sharesLanes);
        users = new RoadUsers(entities);
    }

    public RoadJoints<TrafficNodeData> Joints { get; } = new();
    public RoadWalkways Walkways { get; }

    /// <summary>If set, these nodes are linked to roads near them.</summary>
    public CustomPedestrianNodes? CustomNodes { get; set; }

    public void Add(RoadBatch batch)
    {
        var records = CollectionsMarshal.AsSpan(batch.Paths);
        foreach (RuntimeSegmentCustom segment in batch.Segments)
        {
            allSegments.Add(segment);
            lights.Add(segment);
            lanes.Add(segment);
        }
        foreach (RuntimeSegmentCustom segment in batch.Segments)
        {
            paths.Add(segment, records[..segment.AllPaths.Count]);
            records = records[segment.AllPaths.Count..];
        }
        foreach (var (segment, crossing) in batch.Crossings)
            paths.Add(segment, crossing);
        foreach (RuntimeSegmentCustom segment in batch.Segments)
        {
            if (segment.LightCrossroad)
                paths.SortCrossings(segment);
            Walkways.Add(segment);
        }
        foreach (RuntimeSegmentCustom segment in batch.Segments)
        {
            Walkways.Connect(segment);
            CustomNodes?.AddRoad(segment);
        }
    }

    /// <summary>Skips segments that aren't in the world.</summary>
    public void Remove(List<RuntimeSegmentCustom> segments)
    {
        var present = segments.FindAll(allSegments.Remove);
        if (present.Count == 0)
            return;
        users.DestroyTraffic([.. present.SelectMany(segment => segment.TakenPaths ?? [])]);
        var pedestrianNodes = new HashSet<Entity>();
        var removedWalkways = new HashSet<EntityPair>();
        foreach (RuntimeSegmentCustom segment in present)
        {
            CustomNodes?.RemoveRoad(segment);
            Walkways.Remove(segment, pedestrianNodes, removedWalkways);
            paths.Remove(segment);
            lanes.Remove(segment);
            lights.Remove(segment);
        }
        OpenEnds(present);
        users.DestroyPedestrians(pedestrianNodes, removedWalkways);
    }

    public void OpenEnds(List<RuntimeSegmentCustom> segments)
    {
        foreach (RuntimeSegmentCustom segment in segments)
            foreach (TrafficNodeData node in segment.Nodes)
                openEnds?.Remove(node);
    }

    public Entity GetTrafficNode(TrafficNodeData node, int laneIndex, bool external) =>
        lanes.Find(node, laneIndex, external)?.Node ?? Entity.Null;

    public Entity TryToGetLightEntity(RuntimeSegmentCustom segment, int lightIndex) => lights.TryToGetLightEntity(segment, lightIndex);
}
