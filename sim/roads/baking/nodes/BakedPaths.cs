/*
 * Flattens the paths of one traffic node into four lists, which its TrafficNodeScopeBakingData
 * takes over. Begin notes where a path's waypoints, crossings and nodes start, Add or AddMerge
 * appends them, and End notes where they stop, so one path has to be finished before the next
 * begins. For each path, End adds one entry to settings and one to the lane's buffer, and
 * BakedConnections pairs the two by their order. MoveTo is called once the node's last lane is
 * done.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Collects the data of a traffic node's paths, one path after another.</summary>
sealed class BakedPaths(SceneBaking baking)
{
    /// <summary>Almost no length, but not 0, because calculations divide by it.</summary>
    const float MergeLength = 0.01f;
    const TrafficGroupType AllGroups = (TrafficGroupType)(-1);

    readonly List<PathTempSettingsData> settings = [];
    readonly List<RouteNodeData> wayPoints = [];
    readonly List<TempIntersectPointData> intersectPoints = [];
    readonly List<TempSubTrafficNodeData> subNodes = [];

    /// <summary>
    /// TrafficNodeBaker reads this before and after a lane to get the lane's range of paths.
    /// </summary>
    public int Count => settings.Count;

    /// <summary>Moves all data to the scope, and clears the lists.</summary>
    public void MoveTo(ref TrafficNodeScopeBakingData scope)
    {
        // The spreads copy into new collections, so clearing the lists below leaves the scope's
        // data as it is.
        scope.PathTempSettingsDatas = [.. settings];
        scope.WayPoints = [.. wayPoints];
        scope.IntersectPoints = [.. intersectPoints];
        scope.SubNodes = [.. subNodes];
        settings.Clear();
        wayPoints.Clear();
        intersectPoints.Clear();
        subNodes.Clear();
    }

    /// <summary>
    /// Adds a path that starts on the lane, and its connection to the lane's buffer. Skips a path without waypoints.
    /// </summary>
    public void Add(Path path, Entity lane, int laneIndex, int side, Entity target, bool inversedConnection)
    {
        // Returning before Begin leaves both settings and the lane's buffer without an entry, so
        // their order still matches.
        if (path.WayPoints.Count == 0)
            return;
        var data = Begin(path.InstanceId);
        var hasCustomNode = false;
        for (var i = 0; i < path.WayPoints.Count; i++)
        {
            var waypoint = path.WayPoints[i];
            if (waypoint.IsDestroyed)
            {
                var source = path.SourceTrafficNode is { } start ? $"{start.CrossroadName} {start.Object.Name}" : "";
                BakingReport.Warn($"{source} {path.Object.Name} {BakingReport.IdOf(path)} Waypoint index '{i}' is null");
                // The waypoints after it move down by one in the baked path; BakedIndexOf allows
                // for that.
                continue;
            }
            hasCustomNode |= waypoint.CustomGroup;
            // Has to come before the waypoint is added: the list's count is then this waypoint's
            // position. With a start of 10 and 13 in the list, LocalWaypointIndex is 3.
            if (waypoint.SpawnNode && path.SourceTrafficNode is { } node)
                subNodes.Add(new TempSubTrafficNodeData
                {
                    Entity = TrafficNodeEntities.CreateSubNode(baking, node, waypoint, laneIndex, side),
                    LocalWaypointIndex = wayPoints.Count - data.MinPathWaypointIndex
                });
            wayPoints.Add(CreateRouteNode(path, waypoint));
        }
        AddCrossings(path);

        var endsOnPath = path.PathConnectionType == PathConnectionType.PathPoint;
        // Only one of the two ids is looked up, depending on what the path ends on; the other is
        // ObjectUtils.None.
        data.ConnectedPathInstanceId = endsOnPath ? IdOf(path.ConnectedPath) : ObjectUtils.None;
        data.ConnectedNodeInstanceId = endsOnPath ? ObjectUtils.None : IdOf(path.ConnectedTrafficNode);
        data.ConnectedLaneIndex = path.ConnectedLaneIndex;
        data.InversedConnection = inversedConnection;
        // checkCustomNode is off because the loop has already found hasCustomNode, from just the
        // waypoints that are baked.
        data.Path = new PathData
        {
            PathLength = path.PathLength,
            SourceLaneIndex = laneIndex,
            Priority = path.Priority,
            Options = TrafficNodeBaker.GetOptions(path, checkCustomNode: false)
                | (hasCustomNode ? PathOptions.HasCustomNode : PathOptions.None),
            PathCurveType = path.PathCurveType,
            PathRoadType = path.PathRoadType,
            PathConnectionType = path.PathConnectionType,
            TrafficGroup = path.TrafficGroup,
        };
        End(data, lane, target, CustomLightOf(path));
    }

    public static RouteNodeData CreateRouteNode(Path path, PathNode waypoint) => new()
    {
        Position = waypoint.Transform.Position,
        SpeedLimit = waypoint.SpeedLimitMs,
        ForwardNodeDirection = !waypoint.BackwardDirection,
        TrafficGroup = waypoint.CustomGroup ? waypoint.CustomGroupType : path.TrafficGroup,
    };

    /// <summary>Adds the path from a merged node's external lane to the other node, which has the same position.</summary>
    public void AddMerge(TrafficNode merged, Entity lane, int laneIndex)
    {
        var partner = merged.MergeNode!;
        // Without an id, BakedConnections leaves this path out of its id map, where merge paths
        // would all have the same key.
        var data = Begin(ObjectUtils.None);
        AddPoint(merged.GetLanePosition(laneIndex, leftLane: true));
        AddPoint(partner.GetLanePosition(laneIndex, leftLane: false));
        data.ConnectedPathInstanceId = ObjectUtils.None;
        data.ConnectedNodeInstanceId = merged.InstanceId;
        // InversedConnection stays false, so from an external lane BakedConnections picks a right
        // lane of a two-way target.
        data.ConnectedLaneIndex = laneIndex;
        data.Path = new PathData
        {
            PathLength = MergeLength,
            SourceLaneIndex = laneIndex,
            TrafficGroup = AllGroups,
        };
        End(data, lane, EntityOf(partner), customLight: Entity.Null);

        void AddPoint(Vector3 position) =>
            wayPoints.Add(new RouteNodeData { Position = position, ForwardNodeDirection = true, TrafficGroup = AllGroups });
    }

    PathTempSettingsData Begin(int instanceId) => new()
    {
        InstanceId = instanceId,
        MinPathWaypointIndex = wayPoints.Count,
        MinIntersectPointIndex = intersectPoints.Count,
        MinSubNodeIndex = subNodes.Count,
    };

    /// <summary>
    /// The counts after the last item are exclusive ends. A path of 3 waypoints after 4 others gets
    /// 4 and 7; without nodes along it, MinSubNodeIndex equals MaxSubNodeIndex.
    /// </summary>
    void End(PathTempSettingsData data, Entity lane, Entity target, Entity customLight)
    {
        data.MaxPathWaypointIndex = wayPoints.Count;
        data.MaxIntersectPointIndex = intersectPoints.Count;
        data.MaxSubNodeIndex = subNodes.Count;
        settings.Add(data);
        // GlobalPathIndex is -1 until BakedConnections numbers the path, and so are the hashes
        // unless it sets them.
        baking.Entities.Buffer<PathConnectionElement>(lane).Add(new PathConnectionElement
        {
            GlobalPathIndex = -1,
            ConnectedHash = -1,
            ConnectedSubHash = -1,
            ConnectedNodeEntity = target,
            CustomLightEntity = customLight,
        });
    }

    void AddCrossings(Path path)
    {
        foreach (var crossing in path.Intersects)
        {
            if (crossing.IntersectedPath.IsDestroyed)
            {
                var source = path.SourceTrafficNode is { } node
                    ? $"{node.Object.Name} {BakingReport.IdOf(node)}"
                    : $"Source 'Null' {ObjectUtils.InstanceIdText}";
                BakingReport.Warn(
                    $"{path.SourceTrafficNode?.CrossroadName} {source} {path.Object.Name} {BakingReport.IdOf(path)} intersected path is null");
                continue;
            }
            // A negative LocalNodeIndex becomes 255. With waypoints 0 to 3 and 1 missing, a
            // crossing at 3 is stored as 2 and one at 1 as 0.
            intersectPoints.Add(new TempIntersectPointData
            {
                Point = crossing.GetIntersectPoint(path),
                LocalNodeIndex = crossing.LocalNodeIndex < 0 ? byte.MaxValue : (byte)BakedIndexOf(path, crossing.LocalNodeIndex),
                IntersectedPathInstanceId = crossing.IntersectedPath.InstanceId,
            });
        }
    }

    /// <summary>Missing waypoints aren't baked. In place of one, returns the index of the last one before it.</summary>
    static int BakedIndexOf(Path path, int waypoint) =>
        Math.Max(path.WayPoints.Take(waypoint + 1).Count(static other => !other.IsDestroyed) - 1, 0);

    /// <summary>
    /// A handler alone isn't enough: it must also have a custom light for this very path.
    /// </summary>
    Entity CustomLightOf(Path path) => path.CustomLightHandler is { } light && light.HasCustomLight(path) ? EntityOf(light) : Entity.Null;

    Entity EntityOf(SceneComponent component) => baking.EntityOf(component.Object, TransformUse.None);

    static int IdOf(EngineObject? o) => o?.InstanceId ?? ObjectUtils.None;
}
