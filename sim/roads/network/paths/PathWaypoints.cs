namespace Streethaul.Sim.Roads;

/// <summary>Calculates the waypoints of a path from its control nodes.</summary>
public static class PathWaypoints
{
    /// <summary>How many control nodes a curve of this type has. Neighbouring curves share a node.</summary>
    public const int CUBE_BEZIER_TYPE = 3;
    public const int QUAD_BEZIER_TYPE = 4;

    /// <summary>
    /// Places the waypoints along the control nodes. If the path already has the right number of waypoints, they are moved and keep their
    /// settings, unless new ones are requested. New ones keep only the speed limits of those that they replace.
    /// </summary>
    public static void CreatePath(this Path path, bool createNewWaypoints = false)
    {
        var points = path.WayPointsCountPerCurve <= 1 ? [] : GetWaypointPositions(path);
        if (createNewWaypoints || points.Count != path.wayPoints.Count)
            Recreate(path, points);
        else
            for (var i = 0; i < points.Count; i++)
                path.wayPoints[i].Transform.Position = points[i];
        for (var i = 1; i + 1 < points.Count; i++)
            path.wayPoints[i].Transform.Rotation = MathUtilMethods.LookRotationSafe(points[i + 1] - points[i]);
    }

    static List<Vector3> GetWaypointPositions(Path path)
    {
        Vector3[] nodes = [.. path.nodes.Where(node => node.Object.Exists()).Select(node => node.Position)];
        return path.PathCurveType == PathCurveType.StraightLine
            ? PathHelper.CreateStraightPath(nodes, path.WayPointsCountPerCurve)
            : PathHelper.CreateCurvedPath(nodes, path.WayPointsCountPerCurve, path.PathCurveType);
    }

    static void Recreate(Path path, List<Vector3> points)
    {
        float[] oldSpeedLimits = [.. path.wayPoints.Select(waypoint => waypoint.SpeedLimit)];
        path.ClearWaypoints();
        for (var i = 0; i < points.Count; i++)
        {
            var waypoint = path.AddWayPoint(points[i], createNew: true, i);
            if (i < oldSpeedLimits.Length)
                waypoint.SpeedLimit = oldSpeedLimits[i];
        }
    }

    /// <summary>Appends or inserts a new waypoint, or moves the existing one.</summary>
    public static PathNode AddWayPoint(this Path path, Vector3 waypointPosition, bool createNew, int wayPointIndex, bool insertMode = false)
    {
        if (!createNew)
        {
            path.wayPoints[wayPointIndex].Transform.Position = waypointPosition;
            return path.wayPoints[wayPointIndex];
        }
        var o = path.Object.Scene.Create(GetWaypointName(wayPointIndex), path.WayPointsParent.Object);
        o.Transform.Position = waypointPosition;
        var waypoint = o.Add<PathNode>(added => added.SpeedLimit = path.PathSpeedLimit);
        if (!insertMode)
        {
            path.wayPoints.Add(waypoint);
            return waypoint;
        }
        path.wayPoints.Insert(wayPointIndex, waypoint);
        o.Transform.SiblingIndex = wayPointIndex;
        path.RenameWaypoints();
        return waypoint;
    }

    public static void ClearWaypoints(this Path path)
    {
        path.wayPoints.Clear();
        path.WayPointsParent.ClearChilds();
    }

    public static void RenameWaypoints(this Path path) =>
        path.IterateWaypoints((waypoint, index) => waypoint.Object.Name = GetWaypointName(index));

    public static string GetWaypointName(int index) => $"Waypoint{index + 1}";

    public static void ResetSpeedLimit(this Path path) => path.IterateWaypoints(waypoint => waypoint.SpeedLimit = path.PathSpeedLimit);

    public static void IterateWaypoints(this Path path, Action<PathNode> action) =>
        path.IterateWaypoints((waypoint, _) => action(waypoint));

    public static void IterateWaypoints(this Path path, Action<PathNode, int> action)
    {
        for (var i = 0; i < path.wayPoints.Count; i++)
            if (path.wayPoints[i].Exists())
                action(path.wayPoints[i], i);
    }

    public static void IterateWaypoints(this Path path, Action<PathNode> action, float distance, bool resetDistanceOnAction) =>
        path.IterateWaypoints((waypoint, _) => action(waypoint), distance, resetDistanceOnAction);

    /// <summary>
    /// Calls back for inner waypoints that are about this distance apart. If one gap is longer, the next one is shorter by as much, unless
    /// <paramref name="resetDistanceOnAction"/> is true.
    /// </summary>
    public static void IterateWaypoints(this Path path, Action<PathNode, int> action, float distance, bool resetDistanceOnAction)
    {
        float running = 0;
        for (var i = 1; i + 1 < path.wayPoints.Count; i++)
        {
            running += Vector3.Distance(path.wayPoints[i - 1].Transform.Position, path.wayPoints[i].Transform.Position);
            if (running < distance)
                continue;
            action(path.wayPoints[i], i);
            running = resetDistanceOnAction ? 0 : running - distance;
        }
    }
}
