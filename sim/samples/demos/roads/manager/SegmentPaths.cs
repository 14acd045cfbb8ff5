using System.Runtime.InteropServices;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using PathData = Streethaul.Sim.Roads.PathData;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>Adds the paths of placed road pieces to the road graph, and removes them.</summary>
sealed class SegmentPaths(
    SegmentLanes lanes,
    RoadPathLinks links,
    PathGraphSystem.Singleton graph,
    PathHashMapSystem.Singleton? pathHashMap)
{
    readonly Dictionary<RuntimeSegment, List<(int Path, RoadLane? Start, RoadLane? End)>> connectionsOfSegments = [];
    readonly List<RouteNodeData> routeNodes = [];

    /// <summary>The road piece's lanes must have been added before.</summary>
    public void Add(RuntimeSegment segment)
    {
        // The graph expects new indexes in ascending order. So all paths are added here, before they are connected below.
        segment.TakenPaths = graph.GetEmptyPaths(segment.paths.Length);
        foreach (var path in segment.paths)
            graph.AddPath(Describe(segment, path));
        connectionsOfSegments.Add(segment, []);
        foreach (var path in segment.paths)
        {
            var index = segment.GetGlobalPathIndex(path);
            AddCrossings(segment, path, index);
            AddRouteNodes(path, index);
            graph.AddNeighbourPaths(index, IndexesOf(segment, segment.GetNeighbourPaths(path)));
            graph.AddParallelPaths(index, IndexesOf(segment, segment.GetParallelPaths(path)), hasOppositeLane: false);
            Connect(segment, path, index);
        }
    }

    /// <summary>Disconnects the paths, so that no more cars use them. It has to be called before the lanes are removed.</summary>
    public void Close(RuntimeSegment segment)
    {
        if (!connectionsOfSegments.Remove(segment, out var connections))
            return;
        foreach (var (path, start, end) in connections)
        {
            links.Remove(path, start, end);
            pathHashMap?.RemovePath(path);
        }
    }

    /// <summary>Removes the paths from the graph. <see cref="Close"/> has to be called before.</summary>
    public void Remove(RuntimeSegment segment)
    {
        graph.RemovePaths(segment.TakenPaths ?? []);
        segment.Dispose();
    }

    PathData Describe(RuntimeSegment segment, Path path) => new()
    {
        PathIndex = segment.GetGlobalPathIndex(path),
        PathLength = path.PathLength,
        ConnectedPathIndex = EndsOnPath(path) ? segment.GetGlobalPathIndex(path.ConnectedPath) : -1,
        SourceLaneIndex = path.SourceLaneIndex,
        Priority = path.Priority,
        Options = TrafficNodeBaker.GetOptions(path, checkCustomNode: true),
        PathCurveType = path.PathCurveType,
        PathRoadType = path.PathRoadType,
        PathConnectionType = path.PathConnectionType,
        TrafficGroup = IsClosed(path) ? 0 : path.TrafficGroup,
    };

    /// <summary>Whether the path leads nowhere, or to a lane that has no matching one in the next road piece.</summary>
    bool IsClosed(Path path) => EndsOnPath(path) ? !path.ConnectedPath.Exists() : EndOf(path) is { IsUnmatched: true };

    void AddCrossings(RuntimeSegment segment, Path path, int index)
    {
        foreach (var crossing in path.Intersects)
            if (segment.GetGlobalPathIndex(crossing.IntersectedPath) is var other and not -1)
                graph.AddIntersection(index, new IntersectPathInfo
                {
                    IntersectedPathIndex = other,
                    IntersectPosition = crossing.GetIntersectPoint(path),
                    LocalNodeIndex = (byte)crossing.LocalNodeIndex,
                });
    }

    void AddRouteNodes(Path path, int index)
    {
        if (path.WayPoints.Count == 0)
            return;
        routeNodes.Clear();
        foreach (var waypoint in path.WayPoints)
            routeNodes.Add(BakedPaths.CreateRouteNode(path, waypoint));
        graph.AddRouteNodes(index, CollectionsMarshal.AsSpan(routeNodes));
        pathHashMap?.AddPath(index, graph.GetRouteNodes(index));
    }

    static int[] IndexesOf(RuntimeSegment segment, List<Path>? paths) => [.. (paths ?? []).Select(segment.GetGlobalPathIndex)];

    void Connect(RuntimeSegment segment, Path path, int index)
    {
        var start = lanes.Find(path.SourceTrafficNode, path.SourceLaneIndex, path.IsExternal);
        var end = EndOf(path);
        connectionsOfSegments[segment].Add((index, start, EndsOnPath(path) ? null : end));
        if (start is null)
            return;
        if (EndsOnPath(path))
            links.AddLeaving(index, start, end);
        else
            links.Add(index, start, end);
        if (end is null && path.ConnectedTrafficNode is { IsOneWay: false } target)
            Log.Info(
                $"RuntimeSegment {segment.Object.Name}. Crossroad {target.CrossroadName} Broken traffic node {target.Object.Name} found. Ensure that all segments in this segment are correctly located.");
    }

    /// <summary>The lane on which the path ends. For a path that joins another one, it is the lane on which the other one starts.</summary>
    RoadLane? EndOf(Path path)
    {
        if (!EndsOnPath(path))
            return lanes.Find(
                path.ConnectedTrafficNode,
                path.ConnectedLaneIndex,
                isExternal: path.IsExternal == path.InversedSideConnection);
        return path.ConnectedPath is { IsDestroyed: false } joined
            ? lanes.Find(joined.SourceTrafficNode, joined.SourceLaneIndex, joined.IsExternal)
            : null;
    }

    static bool EndsOnPath(Path path) => path.PathConnectionType == PathConnectionType.PathPoint;
}
