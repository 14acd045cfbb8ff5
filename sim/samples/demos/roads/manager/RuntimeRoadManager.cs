using System.Collections;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// Adds ready-made road pieces to a running city, and removes them. Neighbouring pieces are connected, so that cars and pedestrians can go
/// from one to the next. A piece is added at once or, if another one was removed in the same frame, at the end of the frame.
/// </summary>
public sealed class RuntimeRoadManager : RuntimeRoadManagerBase
{
    const float SpawnDelay = 0.2f; // seconds

    /// <summary>How far the open end of a road looks for a neighbour, in metres. With 0 the distance is unlimited.</summary>
    public float castDistance = 2;

    /// <summary>Road pieces that wait until the manager is ready and the frame's removals are finished.</summary>
    readonly List<RuntimeSegment> segmentToAdds = [];

    /// <summary>Road pieces that were removed in this frame. Their paths are still in the graph.</summary>
    readonly List<RuntimeSegment> removed = [];
    readonly List<RuntimeSegment> segments = [];
    PlacedRoads roads = null!;
    CityPopulation users = null!;
    bool simulationDisabled;

    /// <summary>The manager that woke last.</summary>
    public static RuntimeRoadManager? Instance => Host.Current?.Service<RuntimeRoadManager>();

    /// <summary>Raised when cars and pedestrians can use the road piece.</summary>
    public event Action<RuntimeSegment>? OnSegmentAdded;

    /// <summary>Raised before the road piece is removed, while all its parts exist.</summary>
    public event Action<RuntimeSegment>? OnSegmentRemoved;

    /// <summary>Wakes before all road pieces of the same scene, because they need the manager when they wake.</summary>
    public override int Order => -10000;

    protected override void Wake()
    {
        Host.SetService(this);
        users = new CityPopulation(DefaultWorldHolder.Of(Host));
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

    // ---- road pieces ----

    /// <summary>Called by <see cref="RuntimeSegment.PlaceSegment"/>.</summary>
    public void AddSegment(RuntimeSegment segment)
    {
        segmentToAdds.Add(segment);
        AddWaiting();
    }

    /// <summary>
    /// Removes a road piece with the cars and pedestrians on it. A piece that still waits to be added is only taken from the queue.
    /// </summary>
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

    /// <summary>The nodes of all road pieces that are part of the city.</summary>
    public IReadOnlyCollection<TrafficNode> Nodes => roads.Nodes;

    /// <summary>Whether no other road piece continues the road at this node.</summary>
    public bool IsOpen(TrafficNode node) => roads.IsOpen(node);

    // ---- the entity of a node or of a light; Entity.Null if there is none ----

    /// <param name="rightDirection">
    /// True for a lane that leads into the road piece. It is ignored for one-way roads, which have one direction only.
    /// </param>
    public Entity TryToGetEntity(TrafficNode trafficNode, bool rightDirection, int laneIndex) =>
        roads.TryToGetEntity(trafficNode, rightDirection, laneIndex);

    public Entity TryToGetEntity(PedestrianNode pedestrianNode) => roads.TryToGetEntity(pedestrianNode);
    public Entity TryToGetEntity(TrafficLightHandler? lightHandler) => roads.TryToGetEntity(lightHandler);

    /// <summary>Returns the road piece to which a node belongs. For a node that wasn't baked, it logs an error and returns null.</summary>
    public static RuntimeSegment? GetOwnerSegment(TrafficNode trafficNode)
    {
        var owner = trafficNode.Get<NodeOwnerComponent>();
        if (owner?.OwnerSegment is { } segment)
            return segment;
        var fault = owner is null
            ? "doesn't have <b>NodeOwnerComponent</b>. Rebake your prefabs"
            : "<b>NodeOwnerComponent</b> owner reference is null.";
        Log.Error($"RuntimeRoadManager. Crossroad {trafficNode.CrossroadName} TrafficNode {trafficNode.Object.Name} {fault}");
        return null;
    }

    // ---- walkways between placed road pieces ----

    /// <summary>Adds a walkway between the two nodes, for both directions.</summary>
    public void AddRuntimeConnection(PedestrianNode sourceNode, PedestrianNode connectedNode) => roads.Links.Add(sourceNode, connectedNode);

    public void RemoveRuntimeConnection(PedestrianNode sourceNode, PedestrianNode connectedNode) =>
        roads.Links.Remove(sourceNode, connectedNode);

    /// <summary>
    /// Leads the walkway between two nodes over a third one. Returns false if the third node is too near to one of them, or if one of the
    /// three isn't part of the city.
    /// </summary>
    public bool JoinRuntimeConnection(PedestrianNode node1, PedestrianNode node2, PedestrianNode joinNode) =>
        roads.Links.Join(node1, node2, joinNode);

    public bool CanJoin(PedestrianNode node1, PedestrianNode node2, PedestrianNode joinNode) =>
        WalkwayLinks.CanJoin(node1, node2, joinNode);

    // ---- traffic and pedestrians ----

    /// <summary>Removes all cars and pedestrians, and stops spawning new ones.</summary>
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

    /// <summary>Removes all cars and pedestrians, either immediately or in the next frame.</summary>
    public void ClearTraffic(bool immediate)
    {
        if (immediate)
            users.ClearAtOnce();
        else
            users.Clear();
    }

    /// <summary>
    /// Removes all roads from the city, including those that other code has added. The road pieces still count as placed. A piece comes
    /// back when it is removed and placed again.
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
        foreach (var entity in nodesAndLights.SelectMany(query => query.ToArray()).ToArray())
            EntityManager.Destroy(entity);
        roads = new PlacedRoads(EntityManager, Graph, NodeResolver, PathHashMap);
    }

    /// <summary>Fills the city with cars and pedestrians at once. It does nothing while the city still starts.</summary>
    public void ForceTrafficSpawn() => users.Spawn();

    /// <summary>Like <see cref="ForceTrafficSpawn"/>, but after a short delay.</summary>
    public void ForceTrafficSpawnAsync() => StartRoutine(SpawnRoutine(userSpawn: true));

    /// <summary>Removes all traffic and roads, calls an action that builds new roads, and fills the city again.</summary>
    /// <param name="autoRegisterSegments">Whether all road pieces of the scene are placed that aren't placed yet.</param>
    public void RegenerateGraphAsync(Action regenerateSceneAction, bool autoRegisterSegments, Action? onComplete = null) =>
        StartRoutine(RegenerateGraph(regenerateSceneAction, autoRegisterSegments, onComplete));

    // ---- routines ----

    IEnumerator Start()
    {
        yield return InitRoutine();
        AddWaiting();
    }

    /// <summary>
    /// Finishes all removals of a frame before any road piece is added. By the end of the frame, the removed cars have released their
    /// paths.
    /// </summary>
    IEnumerator FinishRemoval()
    {
        yield return FrameEnd.Wait;
        foreach (var segment in removed)
        {
            roads.RemovePaths(segment);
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
        // Road pieces that replace removed ones are only added after the removal.
        yield return new WaitWhile(() => removed.Count > 0);
        ResumeSimulation();
        yield return SpawnRoutine(userSpawn: false);
        onComplete?.Invoke();
        yield return null;
    }

    /// <summary>
    /// A listener of <see cref="OnSegmentAdded"/> may remove a road piece. The remaining pieces then wait until this removal is finished.
    /// </summary>
    void AddWaiting()
    {
        if (!Init || removed.Count > 0)
            return;
        while (removed.Count == 0 && segmentToAdds.Count > 0)
        {
            var segment = segmentToAdds[0];
            segmentToAdds.RemoveAt(0);
            if (segment.IsDestroyed)
                continue; // its scene object was destroyed while it waited
            roads.Add(segment, castDistance);
            segments.Add(segment);
            OnSegmentAdded?.Invoke(segment);
        }
        RecalculateNavigation();
    }

    /// <summary>Cars and pedestrians that were sent to a destination plan their routes again.</summary>
    static void RecalculateNavigation()
    {
        foreach (var service in (EntityCustomPathServiceBase?[])[TrafficCustomPathService.Instance, PedestrianCustomPathService.Instance])
            if (service.Exists())
                service.RecalculateAllTargets();
    }
}
