using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// A ready-made piece of road that is put into the running city as a whole, and taken out again. <see cref="SegmentBaking.Bake"/>
/// finds out all that the manager has to know of it. Set it in its place before it is placed.
/// </summary>
public sealed class RuntimeSegment : SceneComponent
{
    // Filled in by baking.
    internal readonly PathBakedDictionary bakedData = [];
    internal readonly CrossroadDataDictionary crossroadData = [];

    /// <summary>The paths of the piece that end at a node.</summary>
    internal readonly ConnectedNodeDataDictionary allConnectedPaths = [];

    /// <summary>Open ends, which look for a neighbour.</summary>
    internal TrafficNode[] casterTrafficNodes = [];
    internal PedestrianNode[] pedestrianNodes = [];

    /// <summary>A path's place in it is its local index.</summary>
    internal Path[] paths = [];

    /// <summary>Long ways on foot, into which nodes of other pieces may be joined.</summary>
    internal ConnectionEdge[] connectionEdges = [];
    internal NodeCaster[] nodeCasters = [];

    /// <summary>Places the segment as soon as it is switched on. Not for pieces that are still moved or turned then.</summary>
    public bool AddOnAwake { get; set; }

    /// <summary>Removes the segment when it is switched off.</summary>
    public bool autoUnregisterOnDisable;

    /// <summary>The segment is in the city, or on its way there.</summary>
    public bool Placed { get; private set; }

    /// <summary>Several crossroads in one.</summary>
    public bool IsChunk => crossroadData.Count > 1;

    /// <summary>The global index of each path, by its local one. Null while the segment isn't in the city.</summary>
    public List<int>? TakenPaths { get; set; }

    /// <summary>Needs the scene's <see cref="RuntimeRoadManager"/>. Does nothing if the segment is placed.</summary>
    public void PlaceSegment()
    {
        if (Placed)
            return;
        Placed = true;
        RuntimeRoadManager.Instance!.AddSegment(this);
    }

    /// <summary>Does nothing if the segment isn't placed.</summary>
    public void RemoveSegment()
    {
        if (!Placed)
            return;
        Placed = false;
        if (RuntimeRoadManager.Instance is { IsDestroyed: false } manager)
            manager.RemoveSegment(this);
    }

    /// <summary>-1 if the path is gone, or belongs to another piece.</summary>
    public int GetGlobalPathIndex(Path? path) =>
        TakenPaths is not null && path.Exists() && Array.IndexOf(paths, path) is var local and not -1 ? TakenPaths[local] : -1;

    public bool PathIsTaken(int globalPathIndex) => TakenPaths?.Contains(globalPathIndex) ?? false;

    /// <summary>Null if none ends there.</summary>
    public List<Path>? GetAllInnerPathsConnectedToNode(TrafficNode trafficNode) => allConnectedPaths.GetValueOrDefault(trafficNode)?.Paths;

    /// <summary>The paths that end on a lane of the node, or null if there are none.</summary>
    public List<Path>? GetInnerPathsConnectedToNode(TrafficNode trafficNode, int connectedLane)
    {
        List<Path>? found = null;
        return GetInnerPathsConnectedToNodeNonAlloc(trafficNode, connectedLane, ref found) ? found : null;
    }

    public bool GetInnerPathsConnectedToNodeNonAlloc(TrafficNode trafficNode, int connectedLane, ref List<Path>? list)
    {
        list?.Clear();
        foreach (Path path in GetAllInnerPathsConnectedToNode(trafficNode) ?? [])
            if (path.ConnectedLaneIndex == connectedLane)
                (list ??= []).Add(path);
        return list?.Count > 0;
    }

    public bool TrafficCasterNode(TrafficNode node) => casterTrafficNodes.Contains(node);

    /// <summary>Other paths that start on the same lane. Null for a path of another piece.</summary>
    public List<Path>? GetNeighbourPaths(Path path) => bakedData.GetValueOrDefault(path)?.NeighboardsPaths;

    /// <summary>Paths on the lanes beside it that lead to the same node.</summary>
    public List<Path>? GetParallelPaths(Path path) => bakedData.GetValueOrDefault(path)?.ParallelPaths;

    /// <summary>Cars and people meet at the node.</summary>
    public static bool IsLinkedTrafficNode(TrafficNode node) =>
        node.TrafficNodeType is TrafficNodeType.Parking or TrafficNodeType.TrafficPublicStop;

    public void Dispose() => TakenPaths = null;

    protected override void TurnedOn()
    {
        if (AddOnAwake)
            PlaceSegment();
    }

    protected override void TurnedOff()
    {
        if (autoUnregisterOnDisable)
            RemoveSegment();
    }
}
