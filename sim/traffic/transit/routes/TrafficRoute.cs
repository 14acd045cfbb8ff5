using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// A route through an authored road network: the lanes that a vehicle drives, in
/// their order, and the places where it changes to a lane beside its own.
/// </summary>
public class TrafficRoute : SceneComponent
{
    public enum NodeType
    {
        Default = 0,

        /// <summary>A lane change starts on the path.</summary>
        StartTransition = 1,

        /// <summary>A lane change ends on the path.</summary>
        EndTransition = 2,
    }

    public sealed class RouteChangeLaneTransition
    {
        public required Path SourcePath;
        public required Path TargetPath;

        /// <summary>Metres along the source path at which the lane change starts.</summary>
        public float SourceOffset;

        /// <summary>Metres along the target path at which it ends.</summary>
        public float TargetOffset;

        /// <summary>In km/h.</summary>
        public float SpeedLimit;
    }

    public sealed class TrafficNodeData
    {
        public List<Path> RelatedPaths = [];
    }

    public sealed class TrafficNodeRouteDictionary : AbstractSerializableDictionary<TrafficNode, TrafficNodeData>;

    /// <summary>Metres along the road that a vehicle needs at least to change lanes.</summary>
    const float ShortestTransition = 8;

    /// <summary>Metres along its first path at which a new lane change starts.</summary>
    public float sourceOffset = 4;

    /// <summary>Metres along its second path at which a new lane change ends.</summary>
    public float targetOffset = 8;

    /// <summary>Paths that start at the same node, and fewer metres apart than this, lie side by side.</summary>
    public float distanceBeetweenParallelNodes = 4;

    /// <summary>Whether an editor shows only the lanes that touch the route.</summary>
    public bool showOnlyRelatedNodes = true;

    readonly List<Path> routes = [];
    readonly List<RouteChangeLaneTransition> routeChangeLaneTransitions = [];
    readonly TrafficNodeRouteDictionary trafficNodeRouteData = [];

    public IReadOnlyList<Path> Routes => routes;
    public IReadOnlyList<RouteChangeLaneTransition> RouteChangeLaneTransitions => routeChangeLaneTransitions;
    [HideInView] public float TransitionDistance { get => sourceOffset; set => sourceOffset = value; }

    /// <summary>Adds a path. If it lies beside one that is already on the route, the vehicle changes lanes there.</summary>
    public void AddPath(Path path)
    {
        if (routes.Contains(path))
            return;
        var beside = routes.Find(other => other.SourceTrafficNode == path.SourceTrafficNode
            && Vector3.Distance(other.StartPosition, path.StartPosition) < distanceBeetweenParallelNodes);
        routes.Add(path);
        if (beside is not null)
            AddRouteTransition(beside, path);
        AddNodeData(path);
    }

    /// <summary>Replaces the whole route by a saved one. No lane changes are added to it.</summary>
    public void Restore(IEnumerable<Path> paths, IEnumerable<RouteChangeLaneTransition> transitions)
    {
        ClearRoute();
        routes.AddRange(paths);
        routeChangeLaneTransitions.AddRange(transitions);
        RefreshRelatedNodes();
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

    /// <summary>Also removes the lane changes to and from the path, since they would lead off the route.</summary>
    public void RemovePath(Path path)
    {
        routes.Remove(path);
        foreach (var transition in routeChangeLaneTransitions)
            if (transition.SourcePath == path || transition.TargetPath == path)
                transition.SourcePath.HightlightNormalizedLength = transition.TargetPath.HightlightNormalizedLength = 1;
        routeChangeLaneTransitions.RemoveAll(transition => transition.SourcePath == path || transition.TargetPath == path);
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

    /// <summary>Returns the point where the path's lane change starts or ends; zero if there is none.</summary>
    public Vector3 GetSourceTransitionPoint(Path path, bool isSource) =>
        GetTransition(path, isSource) is { } transition ? GetSourceTransitionPoint(transition, path) : Vector3.Zero;

    public static Vector3 GetSourceTransitionPoint(RouteChangeLaneTransition transition, Path path) =>
        transition.SourcePath == path ? GetOffsetPoint(path, transition.SourceOffset)
        : transition.TargetPath == path ? GetOffsetPoint(path, transition.TargetOffset)
        : Vector3.Zero;

    public void RefreshRelatedNodes()
    {
        trafficNodeRouteData.Clear();
        foreach (var path in routes)
            AddNodeData(path);
    }

    public bool ShouldShowPath(Path path) =>
        !showOnlyRelatedNodes || trafficNodeRouteData.Count == 0 || NodesOf(path).Exists(node => trafficNodeRouteData.ContainsKey(node));

    /// <summary>Moves the start or end of a lane change to the path's point nearest to a place, but leaves room for the change.</summary>
    public static void MoveTransition(RouteChangeLaneTransition transition, bool isSource, Vector3 place)
    {
        var path = isSource ? transition.SourcePath : transition.TargetPath;
        var offset = GetOffset(path, place);
        if (isSource)
            transition.SourceOffset = Math.Clamp(offset, 0, Math.Max(transition.TargetOffset - ShortestTransition, 0));
        else
            transition.TargetOffset = Math.Min(Math.Max(offset, transition.SourceOffset + ShortestTransition), path.GetPathLength());
    }

    static float GetOffset(Path path, Vector3 place)
    {
        var nearest = PathHelper.GetAttachPoint(path, place, out var segment);
        var offset = Vector3.Distance(path.WayPoints[segment].Transform.Position, nearest);
        return segment == 0 ? offset : offset + path.GetPathLength(0, segment);
    }

    // ---- Display in an editor ----

    /// <summary>Metres from the start of the path at which the route's vehicles enter it.</summary>
    public float GetDrivenStart(Path path) => GetTransition(path, isSource: false)?.TargetOffset ?? 0;

    /// <summary>Highlights the part of each path on which the route's vehicles drive.</summary>
    public void Highlight()
    {
        foreach (var path in routes)
        {
            var length = path.GetPathLength();
            var end = GetTransition(path, isSource: true)?.SourceOffset ?? length;
            path.HightlightNormalizedLength = Math.Clamp((end - GetDrivenStart(path)) / length, 0, 1);
        }
    }

    /// <summary>Returns the point at a distance along the path, at most the path's end.</summary>
    static Vector3 GetOffsetPoint(Path path, float offset)
    {
        offset = Math.Clamp(offset, 0, path.GetPathLength());
        for (var i = 0; i + 1 < path.WayPoints.Count; i++)
        {
            var start = path.WayPoints[i].Transform.Position;
            var segment = path.WayPoints[i + 1].Transform.Position - start;
            // The last segment takes all that remains, so that rounding errors don't lead past it.
            if (offset <= segment.Length() || i == path.WayPoints.Count - 2)
                return start + segment.Normalized() * offset;
            offset -= segment.Length();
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
        foreach (var node in NodesOf(path))
        {
            if (!trafficNodeRouteData.TryGetValue(node, out var data))
                trafficNodeRouteData[node] = data = new TrafficNodeData();
            if (!data.RelatedPaths.Contains(path))
                data.RelatedPaths.Add(path);
        }
    }

    void RemoveNodeData(Path path)
    {
        foreach (var node in NodesOf(path))
            if (trafficNodeRouteData.TryGetValue(node, out var data) && data.RelatedPaths.Remove(path) && data.RelatedPaths.Count == 0)
                trafficNodeRouteData.Remove(node);
    }
}
