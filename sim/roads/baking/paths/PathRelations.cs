/*
 * Collects the relations in lists keyed by global path index, which is also a path's position in
 * the network's path list. Find is called once for each group of nodes and adds to what earlier
 * calls found; CreateGraph then joins everything into one graph, so it must come after the last
 * Find. Within a call, opposite, parallel, neighbouring and crossing paths come first, and
 * following paths last, because a path that joins another needs its own crossings for that. Some
 * results, such as options and following paths, are written straight into the network's paths.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Finds out which paths follow each other, cross, lie side by side, or start on the same lane.</summary>
sealed class PathRelations(EntityManager entities, TrafficNodeConversionSystem network)
{
    /// <summary>
    /// If a path joins another one less than 5 m before that one's end, it counts as ending there, too, so that both are followed by the
    /// same paths. In square metres.
    /// </summary>
    const float JoinsAtEndSq = 5 * 5;

    /// <summary>
    /// This is the system's own list, so changes to its paths are seen there too. The system must
    /// have filled it before this object is used.
    /// </summary>
    readonly List<PathBlobDataTemp> paths = network.PathConnectingMap;
    /// <summary>
    /// A crossing is stored only under the path whose node lists the point. The other path gets an
    /// entry only from its own points.
    /// </summary>
    readonly Lists<IntersectPathInfo> crossings = new();
    readonly Lists<int> neighbours = new(), parallels = new();

    sealed class Lists<T> : Dictionary<int, List<T>>
    {
        public void Add(int path, T entry)
        {
            if (!TryGetValue(path, out var entries))
                this[path] = entries = [];
            entries.Add(entry);
        }

        /// <summary>
        /// Gives an empty list for a path without entries and doesn't add the key, so reading
        /// leaves the dictionary unchanged.
        /// </summary>
        public IReadOnlyList<T> Of(int path) => this.GetValueOrDefault(path) ?? [];
    }

    /// <summary>
    /// Opposite paths are searched only among the nodes of one call. A node should be passed just
    /// once, since only crossings are checked for duplicates.
    /// </summary>
    public void Find(IEnumerable<Entity> nodes)
    {
        var scopes = new List<TrafficNodeScopeBakingData>();
        foreach (var node in nodes)
            if (entities.TryRead(node, out TrafficNodeScopeBakingData scope))
                scopes.Add(scope);

        // The search for each node covers only the nodes after it, so a pair is met once and both
        // directions are entered then.
        for (var i = 0; i < scopes.Count; i++)
            FindOpposite(scopes, i);
        foreach (var scope in scopes)
        {
            FindParallels(scope.RightLaneEntities);
            if (!scope.TempNode)
                FindParallels(scope.LeftLaneEntities);
            foreach (var lane in LanesOf(scope))
            {
                FindNeighbours(lane);
                FindCrossings(scope, lane);
            }
        }
        // Needs the crossings from the loop above to tell where a path joins another.
        foreach (var scope in scopes)
            foreach (var lane in LanesOf(scope))
                FindFollowing(lane);
    }

    /// <summary>
    /// Keeps the order of the path list, so that a path's position in the graph equals the global
    /// index that the relations refer to.
    /// </summary>
    public PathBlobDataGraph CreateGraph() => new()
    {
        Paths =
        [
            .. paths.Select((path, index) => new PathBlobData
            {
                NextConnectedPathsIndexes = [.. path.ConnectedIndexes],
                IntersectedPaths = [.. crossings.Of(index)],
                NeighbourPathsIndexes = [.. neighbours.Of(index)],
                ParallelPathsIndexes = [.. parallels.Of(index)],
                RouteNodes = path.Nodes,
                Path = path.Path,
            }),
        ],
    };

    /// <summary>
    /// Leaves out external lanes that the merged node's lanes replace, so that their paths aren't
    /// looked at.
    /// </summary>
    static IEnumerable<TrafficNodeTempData> LanesOf(TrafficNodeScopeBakingData scope) =>
        scope.TempNode ? scope.RightLaneEntities : scope.RightLaneEntities.Concat(scope.LeftLaneEntities);

    DynamicBuffer<PathConnectionElement> PathsOf(Entity lane) => entities.Read<DynamicBuffer<PathConnectionElement>>(lane);

    /// <summary>
    /// Enters both directions: if paths 4, 5 and 6 start on the lane, 4 gets 5 and 6, 5 gets 4 and
    /// 6, and 6 gets 4 and 5.
    /// </summary>
    void FindNeighbours(TrafficNodeTempData lane)
    {
        foreach (var path in PathsOf(lane.Entity))
            foreach (var other in PathsOf(lane.Entity))
                if (other.GlobalPathIndex != path.GlobalPathIndex)
                    neighbours.Add(path.GlobalPathIndex, other.GlobalPathIndex);
    }

    /// <summary>
    /// For a node's path next to the middle of the road, finds the oncoming path beside it. That one starts at the node where the first
    /// ends.
    /// </summary>
    void FindOpposite(List<TrafficNodeScopeBakingData> scopes, int first)
    {
        if (FirstPathOf(scopes[first]) is not { } path || paths[path].ConnectedNodeInstanceId == ObjectUtils.None)
            return;
        foreach (var scope in scopes.Skip(first + 1))
        {
            // A node without inner lanes is passed over and the search goes on, while one whose
            // first inner lane has no path ends it.
            if (scope.TrafficNodeInstanceId != paths[path].ConnectedNodeInstanceId || scope.RightLaneEntities.Length == 0)
                continue;
            if (FirstPathOf(scope) is not { } back)
                return;
            // The other path must lead back to the first node; otherwise the two don't run along
            // the same road.
            if (paths[back].ConnectedNodeInstanceId != scopes[first].TrafficNodeInstanceId)
                continue;
            paths[path].Options |= PathOptions.HasOppositeLane;
            paths[back].Options |= PathOptions.HasOppositeLane;
            parallels.Add(path, back);
            parallels.Add(back, path);
        }
    }

    /// <summary>
    /// Only the first connection of lane 0 counts. Gives null if there is no inner lane or no path
    /// on it.
    /// </summary>
    int? FirstPathOf(in TrafficNodeScopeBakingData scope) =>
        scope.RightLaneEntities is [var lane, ..] && PathsOf(lane.Entity) is { Length: > 0 } connections
            ? connections[0].GlobalPathIndex
            : null;

    /// <summary>
    /// Compares each lane with those directly beside it. Of three lanes, 0 is compared with 1, 1
    /// with 0 and 2, and 2 with 1, so each pair is met from both sides and a match is stored for
    /// both paths.
    /// </summary>
    void FindParallels(TrafficNodeTempData[] lanes)
    {
        for (var i = 0; i < lanes.Length; i++)
            for (var j = Math.Max(i - 1, 0); j <= i + 1 && j < lanes.Length; j++)
                if (j != i)
                    FindParallels(lanes[i], lanes[j]);
    }

    void FindParallels(TrafficNodeTempData lane, TrafficNodeTempData laneBeside)
    {
        foreach (var path in PathsOf(lane.Entity))
            foreach (var other in PathsOf(laneBeside.Entity))
                if (AreParallel(paths[path.GlobalPathIndex], paths[other.GlobalPathIndex]))
                    parallels.Add(path.GlobalPathIndex, other.GlobalPathIndex);
    }

    /// <summary>
    /// The check for None is needed because two paths without an end node would otherwise seem to
    /// end at the same one.
    /// </summary>
    static bool AreParallel(PathBlobDataTemp a, PathBlobDataTemp b) =>
        a.PathRoadType == PathRoadType.StraightRoad && b.PathRoadType == PathRoadType.StraightRoad
        && a.ConnectedNodeInstanceId != ObjectUtils.None && a.ConnectedNodeInstanceId == b.ConnectedNodeInstanceId;

    /// <summary>If two paths cross several times, only the first crossing counts.</summary>
    void FindCrossings(in TrafficNodeScopeBakingData scope, TrafficNodeTempData lane)
    {
        // The lane's range points into the node's own path array, not the global list. Range ends
        // are exclusive, so equal bounds give no paths or points.
        foreach (ref readonly var path in scope.PathTempSettingsDatas.AsSpan(lane.MinPathSettingsIndex..lane.MaxPathSettingsIndex))
            foreach (ref readonly var point in scope.IntersectPoints.AsSpan(path.MinIntersectPointIndex..path.MaxIntersectPointIndex))
            {
                // A point whose other path isn't in the network is reported and left out, as it
                // has no index to store.
                if (!network.InstanceIdToGlobalIndexPathMap.TryGetValue(point.IntersectedPathInstanceId, out var other))
                    BakingReport.Info(
                        $"InstanceIdToGlobalIndexPathMap {network.InstanceIdToGlobalIndexPathMap.Count} NOT contains PathInstanceId {point.IntersectedPathInstanceId}");
                else if (CrossingOf(path.GlobalPathIndex, other) is null)
                    crossings.Add(
                        path.GlobalPathIndex,
                        new IntersectPathInfo
                        {
                            IntersectedPathIndex = other,
                            IntersectPosition = point.Point,
                            LocalNodeIndex = point.LocalNodeIndex
                        });
            }
    }

    /// <summary>
    /// At most one entry can match, because FindCrossings stores a pair of paths only once.
    /// </summary>
    IntersectPathInfo? CrossingOf(int path, int other)
    {
        foreach (var crossing in crossings.Of(path))
            if (crossing.IntersectedPathIndex == other)
                return crossing;
        return null;
    }

    void FindFollowing(TrafficNodeTempData lane)
    {
        foreach (var connection in PathsOf(lane.Entity))
        {
            if (connection.ConnectedNodeEntity == Entity.Null)
            {
                Log.Info($"SourcePathIndex {connection.GlobalPathIndex} connected entity is null");
                return;
            }
            var path = paths[connection.GlobalPathIndex];
            // A path that ends at a lane is followed by the paths starting there. One that ends on
            // another path has to be traced through that path first.
            if (path.PathConnectionType == PathConnectionType.PathPoint)
                FindFollowingOfJoined(connection, path);
            else
                AddPathsOf(connection.ConnectedNodeEntity, path);
        }
    }

    /// <summary>If a path joins another one near that path's end, both are followed by the same paths.</summary>
    void FindFollowingOfJoined(in PathConnectionElement connection, PathBlobDataTemp path)
    {
        if (!network.InstanceIdToGlobalIndexPathMap.TryGetValue(path.ConnectedPathInstanceId, out var joined)
            || crossings.Of(connection.GlobalPathIndex).Count == 0)
        {
            BakingReport.Info(
                $"Path Instance id '{path.InstanceId}' ConnectedPathInstanceId {path.ConnectedPathInstanceId} Path Point Intersection not found");
            return;
        }
        // Set before the crossing is looked up, so the path keeps this index even if the lookup
        // fails.
        path.ConnectedPathIndex = joined;
        if (CrossingOf(connection.GlobalPathIndex, joined) is not { } crossing)
        {
            BakingReport.Info(
                $"Path Instance id '{path.InstanceId}' Connected PathInstanceId '{path.ConnectedPathInstanceId}'. Path Point Connected path not found. "
                + "Make sure that the path is connected to the correct lane index & last point aligned on connected path");
            return;
        }
        // Looks for the joined path among those of the connected lane, then takes the paths at its
        // far end. A crossing 4 m from the last waypoint gives 16, which is below 25, so they are
        // added; at 6 m it gives 36 and nothing is added. Distance is measured in a straight line.
        foreach (var other in PathsOf(connection.ConnectedNodeEntity))
            if (other.GlobalPathIndex == joined
                && Vector3.DistanceSquared(paths[joined].Nodes[^1].Position, crossing.IntersectPosition) < JoinsAtEndSq)
                AddPathsOf(other.ConnectedNodeEntity, path);
    }

    /// <summary>
    /// A target without a path buffer adds nothing. The check must come first, because PathsOf
    /// reads the buffer without testing for it.
    /// </summary>
    void AddPathsOf(Entity node, PathBlobDataTemp path)
    {
        if (!entities.Has<DynamicBuffer<PathConnectionElement>>(node))
            return;
        foreach (var next in PathsOf(node))
            path.ConnectedIndexes.Add(next.GlobalPathIndex);
    }
}
