using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// A ready-made road piece, which is added to the running city and removed from it as a whole. <see cref="SegmentBaking.Bake"/> collects
/// the data that the manager needs. The object has to be in its final position when the piece is placed.
/// </summary>
public sealed class RuntimeSegment : SceneComponent
{
    // Baking fills the following collections.
    internal readonly PathBakedDictionary bakedData = [];
    internal readonly CrossroadDataDictionary crossroadData = [];

    /// <summary>The paths of this road piece, by the node at which they end.</summary>
    internal readonly ConnectedNodeDataDictionary allConnectedPaths = [];

    /// <summary>The open ends of roads, which look for a neighbouring road piece.</summary>
    internal TrafficNode[] casterTrafficNodes = [];
    internal PedestrianNode[] pedestrianNodes = [];

    /// <summary>The index of a path in this array is its local index.</summary>
    internal Path[] paths = [];

    /// <summary>Long walkways, into which nodes of other road pieces may be joined.</summary>
    internal ConnectionEdge[] connectionEdges = [];
    internal NodeCaster[] nodeCasters = [];

    /// <summary>
    /// Whether the road piece is placed when it is enabled. This mustn't be used for pieces that are moved or turned afterwards.
    /// </summary>
    public bool AddOnAwake { get; set; }

    /// <summary>Whether the road piece is removed when it is disabled.</summary>
    public bool autoUnregisterOnDisable;

    /// <summary>Whether the road piece is part of the city, or waits to be added.</summary>
    public bool Placed { get; private set; }

    /// <summary>Whether the road piece was put together from several smaller ones.</summary>
    public bool IsChunk => crossroadData.Count > 1;

    /// <summary>
    /// The indexes of the paths in the road graph, by their local indexes. Null while the road piece isn't part of the city.
    /// </summary>
    public List<int>? TakenPaths { get; set; }

    /// <summary>Adds the road piece to the city, unless it is placed already. The scene needs a <see cref="RuntimeRoadManager"/>.</summary>
    public void PlaceSegment()
    {
        if (Placed)
            return;
        Placed = true;
        RuntimeRoadManager.Instance!.AddSegment(this);
    }

    /// <summary>Removes the road piece from the city. It does nothing if the piece isn't placed.</summary>
    public void RemoveSegment()
    {
        if (!Placed)
            return;
        Placed = false;
        if (RuntimeRoadManager.Instance is { IsDestroyed: false } manager)
            manager.RemoveSegment(this);
    }

    /// <summary>The index of a path in the road graph; -1 for a path that was destroyed or belongs to another road piece.</summary>
    public int GetGlobalPathIndex(Path? path) =>
        TakenPaths is not null && path.Exists() && Array.IndexOf(paths, path) is var local and not -1 ? TakenPaths[local] : -1;

    public bool PathIsTaken(int globalPathIndex) => TakenPaths?.Contains(globalPathIndex) ?? false;

    /// <summary>Returns null if no path ends at this node.</summary>
    public List<Path>? GetAllInnerPathsConnectedToNode(TrafficNode trafficNode) => allConnectedPaths.GetValueOrDefault(trafficNode)?.Paths;

    /// <summary>The paths that end on this lane of the node; null if there are none.</summary>
    public List<Path>? GetInnerPathsConnectedToNode(TrafficNode trafficNode, int connectedLane)
    {
        List<Path>? found = null;
        return GetInnerPathsConnectedToNodeNonAlloc(trafficNode, connectedLane, ref found) ? found : null;
    }

    public bool GetInnerPathsConnectedToNodeNonAlloc(TrafficNode trafficNode, int connectedLane, ref List<Path>? list)
    {
        list?.Clear();
        foreach (var path in GetAllInnerPathsConnectedToNode(trafficNode) ?? [])
            if (path.ConnectedLaneIndex == connectedLane)
                (list ??= []).Add(path);
        return list?.Count > 0;
    }

    public bool TrafficCasterNode(TrafficNode node) => casterTrafficNodes.Contains(node);

    /// <summary>The other paths that start on the same lane. Null for a path of another road piece.</summary>
    public List<Path>? GetNeighbourPaths(Path path) => bakedData.GetValueOrDefault(path)?.NeighboardsPaths;

    /// <summary>The paths on the adjacent lanes that lead to the same node.</summary>
    public List<Path>? GetParallelPaths(Path path) => bakedData.GetValueOrDefault(path)?.ParallelPaths;

    /// <summary>Whether pedestrians get into cars or buses at this node.</summary>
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
