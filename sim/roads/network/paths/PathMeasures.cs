namespace Streethaul.Sim.Roads;

/// <summary>Measures a path along its waypoints, and stores where other paths cross it.</summary>
public static class PathMeasures
{
    public static void BakePathLength(this Path path) => path.PathLength = path.GetPathLength();

    /// <summary>
    /// Length from one waypoint to another, or by default of the whole path. If the start isn't before the end, returns the length of the
    /// segment that leads to the end, or of the first segment if nothing leads there.
    /// </summary>
    public static float GetPathLength(this Path path, int startIndex = -1, int endIndex = -1)
    {
        var last = path.wayPoints.Count - 1;
        if (last < 1)
            return 0;
        var start = Math.Clamp(startIndex, 0, last);
        var end = endIndex == -1 ? last : Math.Clamp(endIndex, 0, last);
        if (start >= end)
        {
            if (start == 0 || end == 0)
            {
                start = 0;
                end = 1;
            }
            else
                start = end - 1;
        }
        float length = 0;
        for (var i = start; i < end; i++)
            length += Vector3.Distance(path.wayPoints[i].Transform.Position, path.wayPoints[i + 1].Transform.Position);
        return length;
    }

    public static Vector3 GetMiddlePosition(this Path path)
    {
        var waypoints = path.wayPoints;
        return waypoints.Count switch
        {
            0 => path.Transform.Position,
            2 => (waypoints[0].Transform.Position + waypoints[1].Transform.Position) / 2,
            _ => waypoints[(waypoints.Count - 1) / 2].Transform.Position,
        };
    }

    /// <summary>Index of the waypoint to which a car at this point would drive; -1 if there is none.</summary>
    public static int GetTargetWaypointIndexByPoint(this Path path, Vector3 sourcePoint)
    {
        var waypoints = path.wayPoints;
        for (var i = 0; i + 1 < waypoints.Count; i++)
            if (VectorExtensions.IsBetween3DSpace(waypoints[i].Transform.Position, waypoints[i + 1].Transform.Position, sourcePoint))
                return i + 1;
        if (waypoints.Count == 0)
            return -1;
        PathHelper.GetAttachPoint(path, sourcePoint, out var index);
        return index < 0 ? -1 : index + 1;
    }

    public static void AddIntersectPoint(this Path path, Path.IntersectPointInfo info) => path.intersects.Add(info);

    public static void InitializeInstersects(this Path path, IEnumerable<Path.IntersectPointInfo> newIntersects)
    {
        Path.IntersectPointInfo[] taken = [.. newIntersects];
        path.intersects.Clear();
        path.intersects.AddRange(taken);
    }

    /// <summary>Removes the crossings of the path, also from the paths that it crosses.</summary>
    internal static void ForgetIntersects(this Path path)
    {
        foreach (var info in path.intersects)
            info.IntersectedPath.intersects.RemoveAll(other => other.IntersectedPath == path);
        path.intersects.Clear();
    }

    /// <summary>Sorts the crossings by their distance from the path's start.</summary>
    public static void SortIntersectsByDistance(this Path path)
    {
        var start = path.StartPosition;
        path.InitializeInstersects(path.intersects.OrderBy(info => Vector3.Distance(info.GetIntersectPoint(path), start)));
    }
}
