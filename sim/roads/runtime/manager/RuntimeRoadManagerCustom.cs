using System.Collections;
using System.Runtime.ExceptionServices;

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Adds roads, such as those of map tiles, to a running city, and removes them. A worker thread prepares them, and then the main thread
/// adds a few road pieces a frame. Pieces that are removed before they were added are skipped.
/// </summary>
public class RuntimeRoadManagerCustom : RuntimeRoadManagerBase
{
    /// <summary>
    /// If true, and <see cref="MergeNeighbour"/> too, the ends of pieces at the same position are joined. Otherwise, only ends that already
    /// refer to each other are.
    /// </summary>
    public bool autoConnectNodes = true;

    /// <summary>
    /// If true, joined pieces share the lanes and pedestrian nodes where they meet. Otherwise, each keeps its own, and cars reach the next
    /// piece only by external lanes.
    /// </summary>
    public bool MergeNeighbour { get; set; } = true;

    // These three are read only when the manager starts.

    /// <summary>If true, walkways are linked with pedestrian nodes that the game creates near them.</summary>
    public bool runtimePedestrianNodes;

    /// <summary>Size of the grid cells in which pedestrian nodes are searched, in metres.</summary>
    public float spatialCellSize = 4;

    /// <summary>Number of cells for which memory is reserved.</summary>
    public int spatialGridCapacity = 2000;

    /// <summary>
    /// Greatest distance at which a walkway is linked with a pedestrian node of the game, in metres. For new roads, the value at the
    /// manager's start counts.
    /// </summary>
    public float autoConnectRadius = 20;

    RoadPreparation preparation = null!;
    RuntimeRoads? roads;
    CustomPedestrianNodes customNodes = null!;
    RoadAdd? add;

    /// <summary>
    /// Milliseconds of a frame after which the rest of a batch is added in the next frame. By default, a batch is added at once.
    /// </summary>
    public double MillisecondsPerFrame { get; set; } = double.PositiveInfinity;

    /// <summary>The manager that woke last.</summary>
    public static RuntimeRoadManagerCustom? Instance => Host.Current?.Service<RuntimeRoadManagerCustom>();

    /// <summary>True from the start of an add until its last piece is part of the city.</summary>
    public bool InProgress => add is { IsOver: false };

    /// <summary>Raised after each add, or after each batch of a batched add. Not if it has failed.</summary>
    public event Action? OnComplete;

    /// <summary>Raised with the removed pieces. The manager doesn't refer to them any more.</summary>
    public event Action<List<RuntimeSegmentCustom>>? OnRemoved;

    internal RuntimeRoads Roads => roads!;

    protected override void Wake()
    {
        Host.SetService(this);
        StartRoutine(InitRoutine());
    }

    /// <summary>Reserves memory for this many paths and entities, so that no data has to be moved while roads are added.</summary>
    public void Reserve(int paths, int entities)
    {
        Graph.EnsureCapacity(paths);
        NodeResolver.PathDataHashMap!.EnsureCapacity(paths);
        EntityManager.EnsureCapacity(entities);
    }

    /// <summary>Returns at once. The pieces are part of the city as soon as <see cref="InProgress"/> is false.</summary>
    public void AddSegments(List<RuntimeSegmentCustom> segments) => AddSegmentsBatched(segments, null, 0);

    /// <summary>Throws if the pieces can't be added.</summary>
    public void AddSegmentsSync(List<RuntimeSegmentCustom> segments)
    {
        if (segments.Count == 0)
            return;
        if (InProgress)
            throw StillInProgress();
        var started = StartAdd(segments, 0);
        started.Finish();
        if (started.Error is { } error)
            ExceptionDispatchInfo.Throw(error);
    }

    /// <summary>
    /// Adds this many pieces a frame, or all at once if the number is below 1. Calls back when no piece is waiting any more, unless some
    /// couldn't be added.
    /// </summary>
    public void AddSegmentsBatched(
        List<RuntimeSegmentCustom> segments,
        Action<List<RuntimeSegmentCustom>>? onResult,
        int addSegmentPerIteration)
    {
        if (InProgress)
            Log.Error(StillInProgress().Message);
        else
            StartRoutine(WaitForComplete(segments, onResult, onError: null, addSegmentPerIteration));
    }

    /// <summary>The task fails if some pieces couldn't be added. The others are part of the city even then.</summary>
    public Task AddSegmentsBatchedAsync(
        List<RuntimeSegmentCustom> segments,
        Action<List<RuntimeSegmentCustom>>? onResult,
        int addSegmentPerIteration)
    {
        if (InProgress)
            return Task.FromException(StillInProgress());
        var complete = new TaskCompletionSource();
        StartRoutine(WaitForComplete(segments, Complete, complete.SetException, addSegmentPerIteration));
        return complete.Task;

        void Complete(List<RuntimeSegmentCustom> added)
        {
            try
            {
                onResult?.Invoke(added);
                complete.SetResult();
            }
            catch (Exception e)
            {
                complete.SetException(e);
            }
        }
    }

    /// <summary>Removes the pieces at once. Lanes and pedestrian nodes that they shared with their neighbours stay.</summary>
    public void RemoveSegments(List<RuntimeSegmentCustom>? segments)
    {
        if (segments?.Count > 0)
            Remove(segments, [.. segments]);
    }

    /// <param name="leaving">All pieces that are removed together, now or in other frames.</param>
    void Remove(List<RuntimeSegmentCustom> segments, HashSet<RuntimeSegmentCustom> leaving)
    {
        add?.Skip(segments);
        add?.FinishBatch();
        roads?.Remove(segments, leaving);
        Listeners.Tell(OnRemoved, "roads", listener => listener(segments));
    }

    /// <summary>
    /// Removes this many pieces a frame, and calls back after the last ones. It waits for roads that are being added, except for the pieces
    /// themselves.
    /// </summary>
    public void RemoveSegmentsBatched(List<RuntimeSegmentCustom> segments, Action? onResult, int removeSegmentPerIteration) =>
        StartRoutine(RemovePartialRoutine([.. segments], onResult, removeSegmentPerIteration));

    public Entity GetTrafficNode(TrafficNodeData node, int laneIndex, bool external) =>
        roads?.GetTrafficNode(node, laneIndex, external) ?? Entity.Null;

    public Entity TryToGetLightEntity(RuntimeSegmentCustom segment, int lightIndex) =>
        roads?.TryToGetLightEntity(segment, lightIndex) ?? Entity.Null;

    // Pedestrian nodes that belong to no road. The game may create and link them at any time once the manager is ready.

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

    /// <summary>Adds and removes one piece, so that the first street takes no longer than the others.</summary>
    protected override void Warmup()
    {
        var openEnds = autoConnectNodes && MergeNeighbour ? new OpenRoadEnds() : null;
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

    /// <summary>Skips pieces that are in the running city already.</summary>
    RoadAdd StartAdd(List<RuntimeSegmentCustom> segments, int batchSize) =>
        add = new(roads!, preparation, segments.Distinct().Where(segment => !roads!.Contains(segment)), batchSize, () =>
        {
            if (WarmupComplete)
                Listeners.Tell(OnComplete, "roads", static listener => listener());
        });

    IEnumerator WaitForComplete(
        List<RuntimeSegmentCustom> segments,
        Action<List<RuntimeSegmentCustom>>? onResult,
        Action<Exception>? onError,
        int count)
    {
        var started = StartAdd(segments, count);
        while (!started.IsOver)
        {
            started.Continue(MillisecondsPerFrame);
            if (!started.IsOver)
                yield return null;
        }
        if (started.Error is { } error)
            onError?.Invoke(error);
        else
            onResult?.Invoke(segments);
    }

    IEnumerator RemovePartialRoutine(List<RuntimeSegmentCustom> segments, Action? onResult, int count)
    {
        add?.Skip(segments);
        HashSet<RuntimeSegmentCustom> leaving = [.. segments];
        foreach (var part in segments.Chunk(Math.Max(count, 1)))
        {
            while (InProgress)
                yield return null;
            Remove([.. part], leaving);
            yield return null;
        }
        onResult?.Invoke();
    }

    static InvalidOperationException StillInProgress() => new("Manager still in progress. Check InProgress flag");
}
