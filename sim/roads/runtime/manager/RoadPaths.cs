using System.Runtime.InteropServices;

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Adds the paths of runtime roads to the road graph.</summary>
/// <param name="sharesLanes">
/// If true, each path ends in its own road piece, and the next one starts on the same lane. Otherwise, a path may lead into the next piece.
/// </param>
sealed class RoadPaths(
    RuntimeRoadLanes lanes,
    RoadPathLinks links,
    PathGraphSystem.Singleton graph,
    PathHashMapSystem.Singleton? pathHashMap,
    bool sharesLanes)
{
    readonly List<RouteNodeData> routeNodes = [];
    readonly List<int> related = [];

    /// <summary>The lanes of the piece have to exist already.</summary>
    /// <param name="records">One for each path, in the form that the graph stores.</param>
    public void Add(RuntimeSegmentCustom segment, ReadOnlySpan<Roads.PathData> records)
    {
        // The graph needs new indexes in ascending order, so all records are added at once and in this order.
        segment.TakenPaths = graph.GetEmptyPaths(segment.AllPaths.Count);
        foreach (var path in segment.AllPaths)
        {
            path.GlobalPathIndex = segment.TakenPaths[path.LocalPathIndex];
            graph.AddPath(records[path.LocalPathIndex] with { PathIndex = path.GlobalPathIndex });
            AddRouteNodes(path);
        }
        foreach (var node in segment.Nodes)
        {
            if (node.PathCount == 0 && node.HasRightLanes)
                Log.Info($"CrossroadID {segment.CrossroadID} {segment.Position} LocalNodeIndex {node.LocalNodeIndex} doesn't have paths");
            foreach (var path in segment.GetNodePaths(node))
            {
                AddNeighbours(segment, node, path);
                if (segment.StraightRoad)
                    AddParallels(segment, node, path);
                Connect(segment, node, path);
            }
        }
    }

    public void Add(in PathCrossing crossing)
    {
        var first = crossing.Junction.GetPathIndex(crossing.LocalPathIndex1);
        var second = crossing.Junction.GetPathIndex(crossing.LocalPathIndex2);
        graph.AddIntersection(first, new IntersectPathInfo
        { IntersectedPathIndex = second, IntersectPosition = crossing.Position, LocalNodeIndex = (byte)crossing.LocalNodeIndex1 });
        graph.AddIntersection(second, new IntersectPathInfo
        { IntersectedPathIndex = first, IntersectPosition = crossing.Position, LocalNodeIndex = (byte)crossing.LocalNodeIndex2 });
    }

    public void SortCrossings(RuntimeSegmentCustom segment)
    {
        foreach (var path in segment.TakenPaths!)
            if (graph.GetIntersectedPaths(path).Length > 1)
                graph.SortIntersection(path);
    }

    /// <summary>Call this before the lanes are removed.</summary>
    public void Remove(RuntimeSegmentCustom segment)
    {
        if (segment.TakenPaths is null)
            return;
        foreach (var node in segment.Nodes)
        {
            foreach (var path in LeadingInto(node))
                Remove(node.ConnectedExternalNode!, path);
            foreach (var path in segment.GetNodePaths(node))
                Remove(node, path);
        }
        segment.Dispose();
    }

    void Remove(TrafficNodeData node, PathData path)
    {
        // It is gone already if it led into another piece that was removed.
        if (!node.Owner!.RemoveGlobalPath(path.GlobalPathIndex))
            return;
        links.Remove(path.GlobalPathIndex, Start(node, path), End(node.Owner, path));
        pathHashMap?.RemovePath(path.GlobalPathIndex);
        graph.RemovePath(path.GlobalPathIndex);
    }

    /// <summary>
    /// The paths of the neighbouring piece that lead into this one. Without it, cars would stand on them for good. If this piece was
    /// removed before, the neighbour has lost them, and another road may have their indexes by now.
    /// </summary>
    public IEnumerable<PathData> LeadingInto(TrafficNodeData node) =>
        !sharesLanes && node.ConnectedExternalNode is { Owner: { TakenPaths: { } taken } neighbour } end
            ? neighbour.AllPaths.Where(path =>
                path.External && neighbour.HasLocalPathIndex(end, path.LocalPathIndex) && taken.Contains(path.GlobalPathIndex))
            : [];

    RoadLane? Start(TrafficNodeData node, PathData path) => lanes.Find(node, path.SourceLaneIndex, path.External);

    /// <summary>
    /// Returns the lane on which a path ends. Usually this is an external lane, on which cars leave the piece. A path with
    /// <see cref="PathData.External"/> ends on an own lane: that of the next piece, or of the same node if cars turn round there.
    /// </summary>
    RoadLane? End(RuntimeSegmentCustom segment, PathData path)
    {
        var node = segment.GetNode(path.ConnectedNodeIndex);
        if (!sharesLanes && path.External)
            node = node?.ConnectedExternalNode ?? node;
        return lanes.Find(node, path.ConnectedLaneIndex, !path.External);
    }

    void Connect(RuntimeSegmentCustom segment, TrafficNodeData node, PathData path)
    {
        if (Start(node, path) is { } start)
            links.Add(path.GlobalPathIndex, start, End(segment, path));
        else
            Log.Info(
                $"RuntimeRoadManagerCustom. Node {node.IsOneWay} position {node.Position}. Lane position {path.StartPosition} The path {path.GlobalPathIndex} can't be created source lane {path.SourceLaneIndex} entity node doesn't exist");
    }

    void AddRouteNodes(PathData path)
    {
        routeNodes.Clear();
        foreach (var waypoint in path.Waypoints)
            routeNodes.Add(new RouteNodeData
            { Position = waypoint, SpeedLimit = path.SpeedLimit, ForwardNodeDirection = true, TrafficGroup = path.TrafficGroup });
        graph.AddRouteNodes(path.GlobalPathIndex, CollectionsMarshal.AsSpan(routeNodes));
        pathHashMap?.AddPath(path.GlobalPathIndex, graph.GetRouteNodes(path.GlobalPathIndex));
    }

    /// <summary>Neighbours start on the same lane.</summary>
    void AddNeighbours(RuntimeSegmentCustom segment, TrafficNodeData node, PathData path)
    {
        related.Clear();
        foreach (var other in segment.GetNodePaths(node))
            if (other != path
                && other.SourceLaneIndex == path.SourceLaneIndex
                && (other.External == path.External || !segment.StraightRoad))
                related.Add(other.GlobalPathIndex);
        if (related.Count > 0)
            graph.AddNeighbourPaths(path.GlobalPathIndex, CollectionsMarshal.AsSpan(related));
    }

    void AddParallels(RuntimeSegmentCustom segment, TrafficNodeData node, PathData path)
    {
        related.Clear();
        var hasOpposite = graph.GetPathData(path.GlobalPathIndex).HasOppositeLane;
        if (hasOpposite)
            related.Add(segment.GetPathIndex(segment.Nodes[1 - node.LocalNodeIndex].MinLocalPathIndex));
        foreach (var beside in (ReadOnlySpan<int>)[path.LocalPathIndex - 1, path.LocalPathIndex + 1])
            if (segment.HasLocalPathIndex(node, beside)
                && AreParallel(path, segment.AllPaths[beside])
                && path.ConnectedNodeIndex != node.LocalNodeIndex)
                related.Add(segment.GetPathIndex(beside));
        if (related.Count > 0)
            graph.AddParallelPaths(path.GlobalPathIndex, CollectionsMarshal.AsSpan(related), hasOpposite);
    }

    static bool AreParallel(PathData a, PathData b) =>
        Math.Abs(a.SourceLaneIndex - b.SourceLaneIndex) == 1 && a.ConnectedNodeIndex == b.ConnectedNodeIndex;
}
