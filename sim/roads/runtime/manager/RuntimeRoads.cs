using System.Collections;
using System.Runtime.InteropServices;

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// The runtime roads in the running city, and the order in which their parts are added and removed. For the main thread only.
/// </summary>
sealed class RuntimeRoads
{
    readonly HashSet<RuntimeSegmentCustom> allSegments = new(ReferenceEqualityComparer.Instance);
    readonly OpenRoadEnds? openEnds;
    readonly RoadLights lights;
    readonly RuntimeRoadLanes lanes;
    readonly RoadPaths paths;
    readonly RoadUsers users;

    // Filled anew by each removal.
    readonly List<RuntimeSegmentCustom> present = [];
    readonly HashSet<int> removedPaths = [];
    readonly HashSet<Entity> removedNodes = [];
    readonly HashSet<EntityPair> removedWalkways = [];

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

    public bool Contains(RuntimeSegmentCustom segment) => allSegments.Contains(segment);

    public void Add(RoadBatch batch)
    {
        for (var adding = AddSlowly(batch); adding.MoveNext();)
        { }
    }

    /// <summary>Adds the batch in small steps, after each of which the game may go on for a frame.</summary>
    public IEnumerator AddSlowly(RoadBatch batch)
    {
        // A path may lead onto a lane of another road piece, so all lanes come first.
        foreach (var segment in batch.Segments)
        {
            allSegments.Add(segment);
            lights.Add(segment);
            lanes.Add(segment);
            yield return null;
        }
        int path = 0, crossing = 0;
        foreach (var segment in batch.Segments)
        {
            paths.Add(segment, CollectionsMarshal.AsSpan(batch.Paths).Slice(path, segment.AllPaths.Count));
            path += segment.AllPaths.Count;
            for (; crossing < batch.Crossings.Count && batch.Crossings[crossing].Junction == segment; crossing++)
                paths.Add(batch.Crossings[crossing]);
            if (segment.LightCrossroad)
                paths.SortCrossings(segment);
            Walkways.Add(segment);
            Walkways.Connect(segment);
            CustomNodes?.AddRoad(segment);
            yield return null;
        }
    }

    /// <summary>Skips pieces that aren't in the running city.</summary>
    /// <param name="leaving">All pieces that are removed together. They keep the walkways between them for the next time.</param>
    public void Remove(List<RuntimeSegmentCustom> segments, HashSet<RuntimeSegmentCustom> leaving)
    {
        FindPresent(segments);
        if (present.Count == 0)
            return;
        users.DestroyTraffic(removedPaths);
        foreach (var segment in present)
        {
            CustomNodes?.RemoveRoad(segment);
            Walkways.Remove(segment, leaving, removedNodes, removedWalkways);
            paths.Remove(segment);
            lanes.Remove(segment);
            lights.Remove(segment);
        }
        OpenEnds(present);
        users.DestroyPedestrians(removedNodes, removedWalkways);
    }

    void FindPresent(List<RuntimeSegmentCustom> segments)
    {
        present.Clear();
        removedPaths.Clear();
        removedNodes.Clear();
        removedWalkways.Clear();
        foreach (var segment in segments)
        {
            if (!allSegments.Remove(segment))
                continue;
            present.Add(segment);
            removedPaths.UnionWith(segment.TakenPaths ?? []);
            foreach (var node in segment.Nodes)
                foreach (var path in paths.LeadingInto(node))
                    removedPaths.Add(path.GlobalPathIndex);
        }
    }

    public void OpenEnds(List<RuntimeSegmentCustom> segments)
    {
        foreach (var segment in segments)
            foreach (var node in segment.Nodes)
                openEnds?.Remove(node);
    }

    public Entity GetTrafficNode(TrafficNodeData node, int laneIndex, bool external) =>
        lanes.Find(node, laneIndex, external)?.Node ?? Entity.Null;

    public Entity TryToGetLightEntity(RuntimeSegmentCustom segment, int lightIndex) => lights.TryToGetLightEntity(segment, lightIndex);
}
