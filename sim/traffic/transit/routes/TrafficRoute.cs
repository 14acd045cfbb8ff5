using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// A way over an authored road network: the lanes that a vehicle drives, in
/// their order, and where it changes from one to the lane beside it.
/// </summary>
public class TrafficRoute : SceneComponent
{
    public enum NodeType
    {
        Default = 0,

        /// <summary>A lane change starts on the path.</summary>
        StartTransition = 1,

        /// <summary>A lane change ends on it.</summary>
        EndTransition = 2,
    }

    public sealed class RouteChangeLaneTransition
    {
        public required Path SourcePath;
        public required Path TargetPath;

        // Metres along each path.
        public float SourceOffset;
        public float TargetOffset;

        /// <summary>In km/h.</summary>
        public float SpeedLimit;
    }

    public sealed class TrafficNodeData
    {
        public List<Path> RelatedPaths = [];
    }

    public sealed class TrafficNodeRouteDictionary : AbstractSerializableDictionary<TrafficNode, TrafficNodeData>;

    // Where a new lane change starts and ends, in metres along its paths.
    public float sourceOffset = 4;
    public float targetOffset = 8;

    /// <summary>Paths of one node that start closer to each other than this lie side by side.</summary>
    public float distanceBeetweenParallelNodes = 4;
    public bool showOnlyRelatedNodes = true;

    readonly List<Path> routes = [];
    readonly List<RouteChangeLaneTransition> routeChangeLaneTransitions = [];
    readonly TrafficNodeRouteDictionary trafficNodeRouteData = [];

    public IReadOnlyList<Path> Routes => routes;
    public IReadOnlyList<RouteChangeLaneTransition> RouteChangeLaneTransitions => routeChangeLaneTransitions;
    public float TransitionDistance { get => sourceOffset; set => sourceOffset = value; }

    /// <summary>A path beside one that is already on the route makes the vehicle change lanes.</summary>
    public void AddPath(Path path)
    {
        if (routes.Contains(path))
            return;
        Path? beside = routes.Find(other => other.SourceTrafficNode == path.SourceTrafficNode
            && Vector3.Distance(other.StartPosition, path.StartPosition) < distanceBeetweenParallelNodes);
        routes.Add(path);
        if (beside is not null)
            AddRouteTransition(beside, path);
        AddNodeData(path);
    }

    public void AddRouteTransition(Path source, Path target)
    {
        if (routeChangeLaneTransitions.Exists(transition => transition.SourcePath == source && transition.TargetPath == target))
            return;
        routeChangeLaneTransitions.Add(new RouteChangeLaneTransition
        {
            SourcePath = source,
            TargetPath = target,
            SourceOffset = Math.Min(sourceOffset, source.GetPathLength()),
            TargetOffset = Math.Min(targetOffset, target.GetPathLength()),
        });
    }

    public void RemovePath(Path path)
    {
        routes.Remove(path);
        int transition = routeChangeLaneTransitions.FindIndex(transition => transition.SourcePath == path || transition.TargetPath == path);
        if (transition != -1)
            routeChangeLaneTransitions.RemoveAt(transition);
        RemoveNodeData(path);
    }

    public void SwapTransition(RouteChangeLaneTransition transition) =>
        (transition.SourcePath, transition.TargetPath) = (transition.TargetPath, transition.SourcePath);

    public void ClearRoute()
    {
        routes.Clear();
        routeChangeLaneTransitions.Clear();
        trafficNodeRouteData.Clear();
    }

    public NodeType GetNodeType(Path path)
    {
        foreach (var transition in routeChangeLaneTransitions)
        {
            if (transition.SourcePath == path)
                return NodeType.StartTransition;
            if (transition.TargetPath == path)
                return NodeType.EndTransition;
        }
        return NodeType.Default;
    }

    public RouteChangeLaneTransition? GetTransition(Path path, bool isSource) =>
        routeChangeLaneTransitions.Find(transition => (isSource ? transition.SourcePath : transition.TargetPath) == path);

    public RouteChangeLaneTransition? GetTransition(Path path) =>
        routeChangeLaneTransitions.Find(transition => transition.SourcePath == path || transition.TargetPath == path);

    /// <summary>Where the path's lane change starts or ends; zero if there is none.</summary>
    public Vector3 GetSourceTransitionPoint(Path path, bool isSource) =>
        GetTransition(path, isSource) is { } transition ? GetSourceTransitionPoint(transition, path) : Vector3.Zero;

    public static Vector3 GetSourceTransitionPoint(RouteChangeLaneTransition transition, Path path) =>
        transition.SourcePath == path ? GetOffsetPoint(path, transition.SourceOffset)
        : transition.TargetPath == path ? GetOffsetPoint(path, transition.TargetOffset)
        : Vector3.Zero;

    public void RefreshRelatedNodes()
    {
        trafficNodeRouteData.Clear();
        foreach (Path path in routes)
            AddNodeData(path);
    }

    public bool ShouldShowPath(Path path) =>
        !showOnlyRelatedNodes || trafficNodeRouteData.Count == 0 || NodesOf(path).Exists(node => trafficNodeRouteData.ContainsKey(node));

    /// <summary>Not beyond the path's end.</summary>
    static Vector3 GetOffsetPoint(Path path, float offset)
    {
        offset = Math.Clamp(offset, 0, path.GetPathLength());
        for (int i = 0; i + 1 < path.WayPoints.Count; i++)
        {
            Vector3 start = path.WayPoints[i].Transform.Position;
            Vector3 way = path.WayPoints[i + 1].Transform.Position - start;
            // The last stretch takes what is left, so that rounding doesn't lead past it.
            if (offset <= way.Length() || i == path.WayPoints.Count - 2)
                return start + way.Normalized() * offset;
            offset -= way.Length();
        }
        return Vector3.Zero;
    }

    static List<TrafficNode> NodesOf(Path path)
    {
        List<TrafficNode> nodes = [];
        if (path.SourceTrafficNode is { } source)
            nodes.Add(source);
        if (path.ConnectedTrafficNode is { } connected)
            nodes.Add(connected);
        return nodes;
    }

    void AddNodeData(Path path)
    {
        foreach (TrafficNode node in NodesOf(path))
        {
            if (!trafficNodeRouteData.TryGetValue(node, out var data))
                trafficNodeRouteData[node] = data = new TrafficNodeData();
            if (!data.RelatedPaths.Contains(path))
                data.RelatedPaths.Add(path);
        }
    }

    void RemoveNodeData(Path path)
    {
        foreach (TrafficNode node in NodesOf(path))
            if (trafficNodeRouteData.TryGetValue(node, out var data) && data.RelatedPaths.Remove(path) && data.RelatedPaths.Count == 0)
                trafficNodeRouteData.Remove(node);
    }
}
