using System.Collections;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// Puts ready-made pieces of road into a running city and takes them out again. What lies next to
/// each other is joined: cars and people go on from one piece to the next. A piece is there at once,
/// unless another was removed in the same frame: then it comes when the frame ends.
/// </summary>
public sealed class RuntimeRoadManager : RuntimeRoadManagerBase
{
    const float SpawnDelay = 0.2f; // seconds

    /// <summary>How far an open end looks for its neighbour, in metres. 0 for any distance.</summary>
    public float castDistance = 2;

    /// <summary>Come once the manager is ready, and the removals of the frame are over.</summary>
    readonly List<RuntimeSegment> segmentToAdds = [];

    /// <summary>In this frame. The graph still knows their paths.</summary>
    readonly List<RuntimeSegment> removed = [];
    readonly List<RuntimeSegment> segments = [];
    PlacedRoads roads = null!;
    CityUsers users = null!;
    bool simulationDisabled;

    /// <summary>The manager that woke last.</summary>
    public static RuntimeRoadManager? Instance => Host.Current?.Service<RuntimeRoadManager>();

    /// <summary>Cars and people can use the segment.</summary>
    public event Action<RuntimeSegment>? OnSegmentAdded;

    /// <summary>Called while the segment is still whole.</summary>
    public event Action<RuntimeSegment>? OnSegmentRemoved;

    /// <summary>There first, so that segments of the same scene find it.</summary>
    public override int Order => -10000;

    protected override void Wake()
    {
        Host.SetService(this);
        users = new CityUsers(DefaultWorldHolder.Of(Host));
        StartRoutine(Start());
    }

    protected override void Removed()
    {
        foreach (var segment in segments)
            segment.Dispose();
    }

    protected override void Warmup()
    {
        roads = new PlacedRoads(EntityManager, Graph, NodeResolver, PathHashMap);
        base.Warmup();
    }

    // ---- segments ----

    /// <summary>Segments place themselves: see <see cref="RuntimeSegment.PlaceSegment"/>.</summary>
    public void AddSegment(RuntimeSegment segment)
    {
        segmentToAdds.Add(segment);
        AddWaiting();
    }

    /// <summary>Cars and people on it go at once. One that was still to come is left out.</summary>
    public void RemoveSegment(RuntimeSegment segment)
    {
        if (segmentToAdds.Remove(segment))
            return;
        OnSegmentRemoved?.Invoke(segment);
        roads.Remove(segment);
        removed.Add(segment);
        if (removed.Count == 1)
            StartRoutine(FinishRemoval());
    }

    // ---- what is there for a node or a light; null for none ----

    /// <param name="rightDirection">A lane that leads into the segment. A one-way road has lanes of one direction only.</param>
    public Entity TryToGetEntity(TrafficNode trafficNode, bool rightDirection, int laneIndex) =>
        roads.TryToGetEntity(trafficNode, rightDirection, laneIndex);

    public Entity TryToGetEntity(PedestrianNode pedestrianNode) => roads.TryToGetEntity(pedestrianNode);
    public Entity TryToGetEntity(TrafficLightHandler? lightHandler) => roads.TryToGetEntity(lightHandler);

    /// <summary>The segment that a node belongs to. Null, with an error, for a node that nobody has baked.</summary>
    public static RuntimeSegment? GetOwnerSegment(TrafficNode trafficNode)
    {
        var owner = trafficNode.Get<NodeOwnerComponent>();
        if (owner?.OwnerSegment is { } segment)
            return segment;
        string fault = owner is null
            ? "doesn't have <b>NodeOwnerComponent</b>. Rebake your prefabs"
            : "<b>NodeOwnerComponent</b> owner reference is null.";
        Log.Error($"RuntimeRoadManager. Crossroad {trafficNode.CrossroadName} TrafficNode {trafficNode.Object.Name} {fault}");
        return null;
    }

    // ---- ways on foot between placed segments ----

    /// <summary>Lets people walk from one node to the other, and back.</summary>
    public void AddRuntimeConnection(PedestrianNode sourceNode, PedestrianNode connectedNode) => roads.Links.Add(sourceNode, connectedNode);

    public void RemoveRuntimeConnection(PedestrianNode sourceNode, PedestrianNode connectedNode) =>
        roads.Links.Remove(sourceNode, connectedNode);

    /// <summary>Leads the way between two nodes over a third one. False if that is too near to one of them.</summary>
    public bool JoinRuntimeConnection(PedestrianNode node1, PedestrianNode node2, PedestrianNode joinNode) =>
        roads.Links.Join(node1, node2, joinNode);

    public bool CanJoin(PedestrianNode node1, PedestrianNode node2, PedestrianNode joinNode) =>
        WalkwayLinks.CanJoin(node1, node2, joinNode);

    // ---- the city's life ----

    /// <summary>Everybody goes, and nobody comes any more.</summary>
    public void DisableSimulation()
    {
        if (simulationDisabled)
            return;
        simulationDisabled = true;
        users.SetSpawning(false);
        users.Clear();
    }

    public void ResumeSimulation()
    {
        if (!simulationDisabled)
            return;
        simulationDisabled = false;
        users.SetSpawning(true);
    }

    /// <summary>Sends all cars and people away: immediately, or in the next frame.</summary>
    public void ClearTraffic(bool immediate)
    {
        if (immediate)
            users.ClearAtOnce();
        else
            users.Clear();
    }

    /// <summary>
    /// Takes all roads out of the city, whoever made them. Segments still count as
    /// placed; they come back when they have been removed and placed again.
    /// </summary>
    public void ClearGraph(bool includeTraffic)
    {
        if (!Init)
            return;
        if (includeTraffic)
            ClearTraffic(immediate: true);
        foreach (var segment in segments)
            segment.Dispose();
        Graph.ClearGraph();
        NodeResolver.Clear();
        PathHashMap?.Clear();
        var nodesAndLights = (Query[])
        [
            EntityManager.Query().Present<TrafficNodeComponent>(),
            EntityManager.Query().Present<NodeSettingsComponent>(),
            EntityManager.Query().Present<LightHandlerComponent>(),
        ];
        foreach (Entity entity in nodesAndLights.SelectMany(query => query.ToArray()).ToArray())
            EntityManager.Destroy(entity);
        roads = new PlacedRoads(EntityManager, Graph, NodeResolver, PathHashMap);
    }

    /// <summary>Fills the city with cars and people at once, if its start-up is over.</summary>
    public void ForceTrafficSpawn() => users.Spawn();

    /// <summary>The same a moment later.</summary>
    public void ForceTrafficSpawnAsync() => StartRoutine(SpawnRoutine(userSpawn: true));

    /// <summary>Empties the city, lets the caller rebuild its roads, and fills it again.</summary>
    /// <param name="autoRegisterSegments">Places all segments of the scene that aren't placed.</param>
    public void RegenerateGraphAsync(Action regenerateSceneAction, bool autoRegisterSegments, Action? onComplete = null) =>
        StartRoutine(RegenerateGraph(regenerateSceneAction, autoRegisterSegments, onComplete));

    // ---- routines ----

    IEnumerator Start()
    {
        yield return InitRoutine();
        AddWaiting();
    }

    /// <summary>
    /// All removals of a frame are finished before anything is added: cars that were sent away have let go of the paths by then.
    /// </summary>
    IEnumerator FinishRemoval()
    {
        yield return FrameEnd.Wait;
        foreach (var segment in removed)
        {
            roads.Forget(segment);
            segments.Remove(segment);
        }
        removed.Clear();
        AddWaiting();
    }

    IEnumerator SpawnRoutine(bool userSpawn)
    {
        if (userSpawn)
            yield return new WaitSeconds(SpawnDelay);
        else
        {
            var nodes = EntityManager.Query().Present<TrafficNodeComponent>();
            if (nodes.IsEmpty)
                yield break;
            var available = EntityManager.Query().Present<TrafficNodeComponent>().None<CulledEventTag>();
            yield return new WaitWhile(() => Graph.allPaths.Count == 0 || available.IsEmpty);
        }
        ForceTrafficSpawn();
    }

    IEnumerator RegenerateGraph(Action regenerateSceneAction, bool autoRegisterSegments, Action? onComplete)
    {
        DisableSimulation();
        yield return new WaitWhile(() => users.HasTraffic);
        ClearGraph(includeTraffic: false);
        regenerateSceneAction();
        if (autoRegisterSegments)
            foreach (var segment in ObjectUtils.FindObjectsOfType<RuntimeSegment>())
                segment.PlaceSegment();
        yield return new WaitWhile(() => removed.Count > 0); // what takes the place of removed segments comes after them
        ResumeSimulation();
        yield return SpawnRoutine(userSpawn: false);
        onComplete?.Invoke();
        yield return null;
    }

    /// <summary>Whoever hears of one segment may remove another, and then the rest goes on waiting.</summary>
    void AddWaiting()
    {
        if (!Init || removed.Count > 0)
            return;
        while (removed.Count == 0 && segmentToAdds.Count > 0)
        {
            var segment = segmentToAdds[0];
            segmentToAdds.RemoveAt(0);
            roads.Add(segment, castDistance);
            segments.Add(segment);
            OnSegmentAdded?.Invoke(segment);
        }
        RecalculateNavigation();
    }

    /// <summary>Whoever was sent somewhere looks for his way again.</summary>
    static void RecalculateNavigation()
    {
        foreach (var service in (EntityCustomPathServiceBase?[])[TrafficCustomPathService.Instance, PedestrianCustomPathService.Instance])
            if (service.Exists())
                service.RecalculateAllTargets();
    }
}
