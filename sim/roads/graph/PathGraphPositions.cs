namespace Streethaul.Sim.Roads;

// Points on a path. Segment i leads from waypoint i to waypoint i + 1.
public static partial class PathGraphExtension
{
    /// <summary>Finds the point at this distance from the path's start, or the path's end if the path is shorter.</summary>
    public static void GetPositionOnRoad(this PathGraphSystem.Singleton graph, int pathIndex, float targetPathLength,
        out Vector3 spawnPosition, out Vector3 spawnDirection, out int pathNodeIndex)
    {
        var nodes = graph.GetRouteNodes(pathIndex);
        Walk(
            nodes,
            nodes.IsEmpty ? default : nodes[0].Position,
            0,
            targetPathLength,
            out spawnPosition,
            out spawnDirection,
            out pathNodeIndex);
    }

    public static Vector3 GetPositionOnRoad(this PathGraphSystem.Singleton graph, int pathIndex, float targetPathLength)
    {
        graph.GetPositionOnRoad(pathIndex, targetPathLength, out var position, out _, out _);
        return position;
    }

    /// <summary>
    /// Starts at the point of the path that is closest to <paramref name="startPoint"/>, and goes along the path for
    /// <paramref name="offset"/> metres. If the path ends earlier, <paramref name="remainDistance"/> is the rest of that distance.
    /// </summary>
    public static void GetPositionOnRoad(this PathGraphSystem.Singleton graph, int pathIndex, Vector3 startPoint, float offset,
        out Vector3 spawnPosition, out Vector3 spawnDirection, out int pathNodeIndex, out float remainDistance)
    {
        var closest = graph.GetClosestPoint(pathIndex, startPoint, out var segment);
        remainDistance = Walk(
            graph.GetRouteNodes(pathIndex),
            closest,
            segment,
            offset,
            out spawnPosition,
            out spawnDirection,
            out pathNodeIndex);
    }

    public static Vector3 GetPositionOnRoad(this PathGraphSystem.Singleton graph, int pathIndex, Vector3 startPoint, float offset) =>
        graph.GetPositionOnRoad(pathIndex, startPoint, offset, out _);

    public static Vector3 GetPositionOnRoad(
        this PathGraphSystem.Singleton graph,
        int pathIndex,
        Vector3 startPoint,
        float offset,
        out float remainDistance)
    {
        graph.GetPositionOnRoad(pathIndex, startPoint, offset, out var position, out _, out _, out remainDistance);
        return position;
    }

    /// <summary>Goes along the path from a point of a segment. Returns how much of the distance is left at the path's end, or 0.</summary>
    static float Walk(ReadOnlySpan<RouteNodeData> nodes, Vector3 from, int segment, float distance,
        out Vector3 position, out Vector3 direction, out int nodeIndex)
    {
        position = default;
        direction = default;
        nodeIndex = -1;
        if (nodes.Length < 2)
            return 0;
        for (var i = segment; i + 1 < nodes.Length; i++)
        {
            var length = Vector3.Distance(from, nodes[i + 1].Position);
            if (length > 0 && distance <= length)
            {
                direction = Direction(nodes, i);
                position = from + direction * distance;
                nodeIndex = i;
                return 0;
            }
            distance -= length;
            from = nodes[i + 1].Position;
        }
        nodeIndex = nodes.Length - 1;
        position = nodes[^1].Position;
        direction = Direction(nodes, nodeIndex);
        return distance;
    }

    /// <summary>The first waypoint ahead of a point, seen from above; -1 if the point lies beside no segment.</summary>
    public static int GetTargetWaypointIndexByPoint(this PathGraphSystem.Singleton graph, int pathIndex, Vector3 sourcePoint)
    {
        var nodes = graph.GetRouteNodes(pathIndex);
        for (var i = 0; i + 1 < nodes.Length; i++)
        {
            var start = Flat(nodes[i].Position);
            var segment = Flat(nodes[i + 1].Position) - start;
            var toPoint = Flat(sourcePoint) - start;
            if (Vector2.Dot(segment, toPoint) > 0 && segment.LengthSquared() >= toPoint.LengthSquared())
                return i + 1;
        }
        return -1;

        static Vector2 Flat(Vector3 point) => new(point.X, point.Z);
    }

    /// <summary>
    /// Returns the nearest path, or -1 if none is as near as <paramref name="within"/>. All paths of the city are searched. To find one for
    /// a place that somebody has clicked, <see cref="PathHashMapSystem"/> is quicker, but less exact.
    /// </summary>
    /// <param name="distanceTo">
    /// Metres to a path, never fewer than those on the ground. Infinity for a path that isn't wanted.
    /// </param>
    internal static int FindNearest(
        this PathGraphSystem.Singleton graph,
        Vector3 place,
        Func<int, float> distanceTo,
        float within = float.PositiveInfinity)
    {
        var nearest = -1;
        for (var path = 0; path < graph.Count(); path++)
        {
            if (!graph.Exist(path) || graph.IsFartherThan(within, path, place))
                continue;
            var distance = distanceTo(path);
            if (distance >= within)
                continue;
            within = distance;
            nearest = path;
        }
        return nearest;
    }

    /// <summary>
    /// PERF: tells quickly that a path is too far away, so that only a few have to be measured exactly. No point of a path is farther from
    /// its start than the path is long.
    /// </summary>
    static bool IsFartherThan(this PathGraphSystem.Singleton graph, float distance, int path, Vector3 place) =>
        Vector3.Distance(graph.GetStartPosition(path).Flat(), place.Flat()) - graph.GetPathData(path).PathLength > distance;

    public static Vector3 GetClosestPoint(this PathGraphSystem.Singleton graph, int pathIndex, Vector3 sourcePosition) =>
        graph.GetClosestPoint(pathIndex, sourcePosition, out _);

    public static Vector3 GetClosestPoint(
        this PathGraphSystem.Singleton graph,
        in PathData pathData,
        Vector3 sourcePosition,
        out int waypointIndex) =>
        graph.GetClosestPoint(pathData.PathIndex, sourcePosition, out waypointIndex);

    /// <summary>Returns the closest point of the path, and its segment. The path's end has the index of the last waypoint.</summary>
    public static Vector3 GetClosestPoint(
        this PathGraphSystem.Singleton graph,
        int pathIndex,
        Vector3 sourcePosition,
        out int waypointIndex)
    {
        var nodes = graph.GetRouteNodes(pathIndex);
        var closest = Vector3.Zero;
        var index = -1;
        var closestDistance = float.MaxValue;
        for (var i = 0; i + 1 < nodes.Length; i++)
        {
            var start = nodes[i].Position;
            var segment = nodes[i + 1].Position - start;
            var along = Vector3.Dot(sourcePosition - start, segment) / segment.LengthSquared();
            if (along is >= 0 and <= 1)
                KeepIfCloser(start + segment * along, i);
        }
        // Outside a bend, a waypoint can be the closest point.
        for (var i = 0; i < nodes.Length; i++)
            KeepIfCloser(nodes[i].Position, i);
        waypointIndex = index;
        return closest;

        void KeepIfCloser(Vector3 point, int i)
        {
            var distance = Vector3.DistanceSquared(point, sourcePosition);
            if (distance >= closestDistance)
                return;
            closest = point;
            closestDistance = distance;
            index = i;
        }
    }

    public static Vector3 GetDirection(this PathGraphSystem.Singleton graph, int pathIndex, int waypointIndex) =>
        Direction(graph.GetRouteNodes(pathIndex), waypointIndex);

    public static Quaternion GetRotation(this PathGraphSystem.Singleton graph, int pathIndex, int waypointIndex) =>
        Rotations.Look(graph.GetDirection(pathIndex, waypointIndex));

    /// <summary>Towards the next waypoint that lies elsewhere. At the path's end, the direction in which the path arrives.</summary>
    static Vector3 Direction(ReadOnlySpan<RouteNodeData> nodes, int waypoint)
    {
        waypoint = Math.Min(waypoint, nodes.Length - 1);
        var here = nodes[waypoint].Position;
        for (var i = waypoint + 1; i < nodes.Length; i++)
            if (nodes[i].Position != here)
                return Vector3.Normalize(nodes[i].Position - here);
        for (var i = waypoint - 1; i >= 0; i--)
            if (nodes[i].Position != here)
                return Vector3.Normalize(here - nodes[i].Position);
        return Vector3.Zero;
    }
}
