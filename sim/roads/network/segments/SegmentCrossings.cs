namespace Streethaul.Sim.Roads;

/// <summary>Finds where the paths of a road piece cross each other, so that cars know when to give way.</summary>
public static class SegmentCrossings
{
    const float Reach = 0.2f; // metres; paths that come closer to each other count as crossing

    public static void BakeTrafficNodes(this RoadSegment segment)
    {
        TrafficNode[] nodes = [.. segment.Object.GetInChildren<TrafficNode>()];
        foreach (var node in nodes)
            node.ClearIntersectionLanes();
        for (var i = 0; i < nodes.Length; i++)
            for (var j = 0; j < nodes.Length; j++)
            {
                IterateIntesectionLanes(i, j, nodes[i].Lanes, nodes[j].Lanes);
                IterateIntesectionLanes(i, j, nodes[i].Lanes, nodes[j].ExternalLanes);
                IterateIntesectionLanes(i, j, nodes[j].Lanes, nodes[i].ExternalLanes);
                IterateIntesectionLanes(i, j, nodes[i].ExternalLanes, nodes[j].ExternalLanes);
            }
    }

    /// <summary>
    /// Like <see cref="BakeTrafficNodes"/>, but for a piece whose neighbours may be baked already. Finds again where their paths cross its
    /// own.
    /// </summary>
    internal static void BakeCrossings(this RoadSegment segment)
    {
        Path[] own = [.. segment.Object.GetInChildren<TrafficNode>().SelectMany(static node => PathsOf(node))];
        Path[] foreign =
        [
            .. own.SelectMany(static path => path.Intersects)
                .Select(static info => info.IntersectedPath)
                .Distinct()
                .Except(own),
        ];
        segment.BakeTrafficNodes();
        CheckIntersections(own, foreign);
        segment.BakePathsIntoNeighbours();
    }

    static IEnumerable<Path> PathsOf(TrafficNode node)
    {
        foreach (var (path, _, _) in node.GetPaths(includeExternal: true))
            yield return path;
    }

    /// <summary>
    /// Finds where paths that lead into neighbouring pieces cross the paths there. Call <see cref="BakeTrafficNodes"/> for all pieces
    /// first, because it removes these crossings.
    /// </summary>
    public static void BakePathsIntoNeighbours(this RoadSegment segment)
    {
        foreach (var path in segment.Object.GetInChildren<TrafficNode>().SelectMany(GetPathsIntoNeighbours))
            CheckNeighbour(segment, path);
    }

    /// <summary>Of one node, skips pairs of lanes with the same index, because their paths don't cross.</summary>
    public static void IterateIntesectionLanes(int indexNode1, int indexNode2, List<LaneArray> lanes1, List<LaneArray> lanes2)
    {
        for (var a = 0; a < lanes1.Count; a++)
            for (var b = 0; b < lanes2.Count; b++)
                if (a != b || indexNode1 != indexNode2)
                    CheckIntersections(lanes1[a].paths, lanes2[b].paths);
    }

    /// <summary>Stores each crossing in both paths, with the index of the waypoint before it.</summary>
    public static void CheckIntersections(IReadOnlyList<Path> paths1, IReadOnlyList<Path> paths2)
    {
        var lines2 = new Vector3[paths2.Count][]; // stored, because reading them takes longer than most comparisons
        foreach (var path1 in paths1)
        {
            if (!path1.Exists())
                continue;
            var points1 = path1.WaypointPositionArray;
            for (var i = 0; i < paths2.Count; i++)
            {
                var path2 = paths2[i];
                if (!path2.Exists() || path1.Intersects.Any(known => known.IntersectedPath == path2))
                    continue;
                var points2 = lines2[i] ??= path2.WaypointPositionArray;
                var point = PathHelper.GetPathIntersection(points1, points2, out var index1, out var index2, Reach);
                if (index1 < 0)
                    continue;
                Record(path1, path2, point, index1);
                Record(path2, path1, point, index2);
            }
        }
    }

    /// <summary>The paths of a junction store positions relative to it, so that the whole piece can be moved.</summary>
    static void Record(Path path, Path crossed, Vector3 point, int waypointIndex)
    {
        var root = path.TrafficLightCrossroad?.Transform;
        path.AddIntersectPoint(new()
        {
            IntersectedPath = crossed,
            IntersectPoint = root?.ToLocal(point) ?? point,
            LocalNodeIndex = waypointIndex,
            LocalSpace = root is not null,
        });
        path.SortIntersectsByDistance();
    }

    // ---- paths that lead into the next junction ----

    static IEnumerable<Path> GetPathsIntoNeighbours(TrafficNode node)
    {
        foreach (var (path, _, external) in node.GetPaths(includeExternal: true))
            if (path.InversedSideConnection || (external && path.Nodes.Count > 2 && node.LockPathAutoCreation))
                yield return path;
    }

    static void CheckNeighbour(RoadSegment segment, Path path)
    {
        if (path.ConnectedTrafficNode is not { } end
            || end.TrafficLightCrossroad is not { } neighbour
            || neighbour.Object == segment.Object)
            return;
        foreach (var node in neighbour.TrafficNodes)
            foreach (var (_, _, lane) in node.GetLanes(includeExternal: true, checkForExist: true))
                CheckIntersections([path], lane!.paths);
        foreach (var other in end.GetAllConnectedOuterPaths(allowCrossroadPath: false, forceSearch: true))
            if (other != path && other.TrafficLightCrossroad is not null)
                CheckIntersections([path], [other]);
    }
}
