using System.Collections;

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Adds the roads of map tiles to a running city, and takes them away. A worker prepares them; what is left for the main thread is
/// done a few segments a frame. Segments that are taken away while they still wait to be added are simply left out.
/// </summary>
public class RuntimeRoadManagerCustom : RuntimeRoadManagerBase
{
    /// <summary>
    /// Joins the ends of segments that lie at the same place. Otherwise only those are joined that name each other already.
    /// </summary>
    public bool autoConnectNodes = true;

    /// <summary>
    /// Segments that are joined share lanes and crossings. Otherwise each keeps its own, and
    /// cars get from one to the other only on paths that start on an external lane.
    /// </summary>
    public bool MergeNeighbour { get; set; } = true;

    /// <summary>
    /// Links walkways with the pedestrian nodes that the game sets near them. Settings from here on take effect when the manager starts.
    /// </summary>
    public bool runtimePedestrianNodes;

    /// <summary>Edge of the cells in which pedestrian nodes are looked for, in metres.</summary>
    public float spatialCellSize = 4;
    public int spatialGridCapacity = 2000;

    /// <summary>How far apart a walkway and a pedestrian node of the game may lie to be linked, in metres.</summary>
    public float autoConnectRadius = 20;

    readonly HashSet<RuntimeSegmentCustom> waiting = new(ReferenceEqualityComparer.Instance);
    RoadPreparation preparation = null!;
    RuntimeRoads? roads;
    CustomPedestrianNodes customNodes = null!;
    RoadBatch? batch;
    Task? preparing;
    int adds;

    /// <summary>The manager that woke last.</summary>
    public static RuntimeRoadManagerCustom? Instance => Host.Current?.Service<RuntimeRoadManagerCustom>();

    /// <summary>An add is under way, from its start until its last segment is there.</summary>
    public bool InProgress => batch is not null || waiting.Count > 0;

    /// <summary>After each add, and in a batched one after each batch.</summary>
    public event Action? OnComplete;

    /// <summary>With the segments that are gone. Nothing here refers to them any more.</summary>
    public event Action<List<RuntimeSegmentCustom>>? OnRemoved;

    internal RuntimeRoads Roads => roads!;

    protected override void Wake()
    {
        Host.SetService(this);
        StartRoutine(InitRoutine());
    }

    /// <summary>Makes room for so many paths and entities, so that nothing has to move to a larger place while roads come.</summary>
    public void Reserve(int paths, int entities)
    {
        Graph.EnsureCapacity(paths);
        NodeResolver.PathDataHashMap!.EnsureCapacity(paths);
        EntityManager.EnsureCapacity(entities);
    }

    /// <summary>Returns at once. The segments are there when <see cref="InProgress"/> is over.</summary>
    public void AddSegments(List<RuntimeSegmentCustom> segments) => AddSegmentsBatched(segments, null, 0);

    /// <summary>The segments are there when it returns.</summary>
    public void AddSegmentsSync(List<RuntimeSegmentCustom> segments)
    {
        if (segments.Count == 0)
            return;
        if (InProgress)
            throw StillInProgress();
        Prepare(segments);
        FinishBatch();
    }

    /// <summary>
    /// Adds a few segments a frame, or all at once if the number is below 1. Calls back when none of them waits any more.
    /// </summary>
    public void AddSegmentsBatched(
        List<RuntimeSegmentCustom> segments,
        Action<List<RuntimeSegmentCustom>>? onResult,
        int addSegmentPerIteration)
    {
        if (InProgress)
            Log.Error(StillInProgress().Message);
        else
            StartRoutine(WaitForComplete(segments, onResult, addSegmentPerIteration));
    }

    public Task AddSegmentsBatchedAsync(
        List<RuntimeSegmentCustom> segments,
        Action<List<RuntimeSegmentCustom>>? onResult,
        int addSegmentPerIteration)
    {
        if (InProgress)
            return Task.FromException(StillInProgress());
        var complete = new TaskCompletionSource();
        AddSegmentsBatched(segments, Complete, addSegmentPerIteration);
        return complete.Task;

        void Complete(List<RuntimeSegmentCustom> added)
        {
            onResult?.Invoke(added);
            complete.SetResult();
        }
    }

    /// <summary>At once. A neighbour that stays keeps all that it shared with a segment that goes.</summary>
    public void RemoveSegments(List<RuntimeSegmentCustom>? segments)
    {
        if (segments is null || segments.Count == 0)
            return;
        waiting.ExceptWith(segments);
        FinishBatch();
        roads?.Remove(segments);
        OnRemoved?.Invoke(segments);
    }

    /// <summary>Removes a few segments a frame, and calls back after the last ones.</summary>
    public void RemoveSegmentsBatched(List<RuntimeSegmentCustom> segments, Action? onResult, int removeSegmentPerIteration)
    {
        waiting.ExceptWith(segments);
        StartRoutine(RemovePartialRoutine([.. segments], onResult, removeSegmentPerIteration));
    }

    /// <summary>The traffic node of a lane at a segment's end, or none.</summary>
    public Entity GetTrafficNode(TrafficNodeData node, int laneIndex, bool external) =>
        roads?.GetTrafficNode(node, laneIndex, external) ?? Entity.Null;

    /// <summary>The light of a crossroad's group, or none.</summary>
    public Entity TryToGetLightEntity(RuntimeSegmentCustom segment, int lightIndex) =>
        roads?.TryToGetLightEntity(segment, lightIndex) ?? Entity.Null;

    // Pedestrian nodes that belong to no road. The game may set and link them at any time once the manager is ready.

    public PedestrianNodeData CreateCustomRuntimeNode(Vector3 position)
    {
        var node = new PedestrianNodeData { Position = position };
        CreateCustomRuntimeNode(node);
        return node;
    }

    public void CreateCustomRuntimeNode(PedestrianNodeData node) => customNodes.Create(node);
    public void CreateCustomRuntimeNodes(List<PedestrianNodeData> nodes) => nodes.ForEach(customNodes.Create);
    public void AddCustomNodeConnection(PedestrianNodeData a, PedestrianNodeData b) => customNodes.AddConnection(a, b);
    public bool RemoveCustomNodeConnection(PedestrianNodeData a, PedestrianNodeData b) => roads!.Walkways.RemoveCustomConnection(a, b);

    /// <summary>Links the node with the walkways near it. Needs <see cref="runtimePedestrianNodes"/>.</summary>
    public void LinkRuntimeToRoadSystem(PedestrianNodeData node) => LinkRuntimeToRoadSystem(node, autoConnectRadius);
    public void LinkRuntimeToRoadSystem(PedestrianNodeData node, float maxDistance) => customNodes.LinkToRoad(node, maxDistance);
    public void RemoveCustomRuntimeNode(PedestrianNodeData? node) => RemoveCustomRuntimeNodes(node is null ? null : [node]);
    public void RemoveCustomRuntimeNodes(List<PedestrianNodeData>? nodes) => nodes?.ForEach(customNodes.Remove);
    public void FindNodesInRadiusNonAlloc(Vector3 position, float radius, List<PedestrianNodeData> results) =>
        customNodes.FindNodesInRadiusNonAlloc(position, radius, results);

    /// <summary>Runs all of it once, so that the first street costs no more than the others.</summary>
    protected override void Warmup()
    {
        OpenRoadEnds? openEnds = autoConnectNodes && MergeNeighbour ? new OpenRoadEnds() : null;
        preparation = new RoadPreparation(openEnds, MergeNeighbour);
        roads = new RuntimeRoads(EntityManager, Graph, NodeResolver, PathHashMap, openEnds, MergeNeighbour);
        customNodes = new CustomPedestrianNodes(
            EntityManager,
            roads.Walkways,
            new PedestrianNodeGrid(spatialCellSize, spatialGridCapacity),
            autoConnectRadius);
        if (runtimePedestrianNodes)
            roads.CustomNodes = customNodes;
        List<RuntimeSegmentCustom> segments = [WarmupSegment.Create()];
        AddSegmentsSync(segments);
        RemoveSegments(segments);
        WarmupComplete = true;
    }

    IEnumerator WaitForComplete(List<RuntimeSegmentCustom> segments, Action<List<RuntimeSegmentCustom>>? onResult, int count)
    {
        int add = ++adds;
        waiting.UnionWith(segments);
        var order = new Queue<RuntimeSegmentCustom>(segments);
        // Whoever removes all that waits may start another add before this one has noticed.
        while (add == adds && waiting.Count > 0)
        {
            Prepare(NextOf(order, count < 1 ? order.Count : count));
            yield return preparing;
            if (add == adds)
                FinishBatch();
        }
        onResult?.Invoke(segments);
    }

    List<RuntimeSegmentCustom> NextOf(Queue<RuntimeSegmentCustom> order, int count)
    {
        var next = new List<RuntimeSegmentCustom>(count);
        while (next.Count < count && order.TryDequeue(out var segment))
            if (waiting.Remove(segment))
                next.Add(segment);
        return next;
    }

    IEnumerator RemovePartialRoutine(List<RuntimeSegmentCustom> segments, Action? onResult, int count)
    {
        foreach (RuntimeSegmentCustom[] part in segments.Chunk(Math.Max(count, 1)))
        {
            // Else the frame would wait for the worker that prepares what is being added.
            while (preparing is { IsCompleted: false })
                yield return null;
            RemoveSegments([.. part]);
            yield return null;
        }
        onResult?.Invoke();
    }

    void Prepare(List<RuntimeSegmentCustom> segments)
    {
        var next = new RoadBatch(segments);
        batch = next;
        preparing = Workers.Run(() => preparation.Prepare(next));
    }

    /// <summary>Puts the batch that a worker has prepared into the world, and waits for it if need be.</summary>
    void FinishBatch()
    {
        if (batch is not { } finished)
            return;
        try
        {
            preparing!.GetAwaiter().GetResult();
            roads!.Add(finished);
        }
        catch (Exception e)
        {
            Log.Error($"Roads could not be added: {e}");
            roads!.Remove(finished.Segments);
            roads.Part(finished.Segments);
        }
        batch = null;
        if (WarmupComplete)
            OnComplete?.Invoke();
    }

    static InvalidOperationException StillInProgress() => new("Manager still in progress. Check InProgress flag");
}
