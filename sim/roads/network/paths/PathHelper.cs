namespace Streethaul.Sim.Roads;

/// <summary>Creates and removes paths, finds points on them, and finds where they cross.</summary>
public static partial class PathHelper
{
    static readonly Template template = new("Path", o => o.Add<Path>());

    /// <summary>A path without nodes.</summary>
    public static Template GetPathTemplate() => template;

    public static void DestroyPath(Path path) => path.Object.DestroyNow();

    /// <summary>
    /// Turns an empty path into a straight one from an external lane to another node. A step other than 0 adds control nodes at this
    /// distance from each other, in metres.
    /// </summary>
    public static Path CreateConnectedStraightPath(
        Path path,
        TrafficNode sourceTrafficNode,
        TrafficNode targetTrafficNode,
        int sourceLaneIndex,
        int connectedLaneIndex,
        float wayPointStepOffset = 0)
    {
        path.SourceTrafficNode = sourceTrafficNode;
        path.ConnectedTrafficNode = targetTrafficNode;
        path.ConnectedLaneIndex = connectedLaneIndex;
        var start = path.AddNode();
        var end = path.AddNode();
        if (sourceLaneIndex != -1)
        {
            sourceTrafficNode.AddPath(path, sourceLaneIndex, reparent: true, isExternalLane: true);
            path.Transform.LocalPosition = Vector3.Zero;
            start.Position = sourceTrafficNode.GetLeftSidePoint(sourceLaneIndex);
        }
        if (connectedLaneIndex != -1)
            end.Position = targetTrafficNode.GetRightSidePoint(connectedLaneIndex);
        if (wayPointStepOffset != 0)
            AddNodesBetween(path, start.Position, end.Position, wayPointStepOffset);
        path.WayPointsCountPerCurve = 2;
        path.PathCurveType = PathCurveType.StraightLine;
        path.PathRoadType = PathRoadType.StraightRoad;
        path.CreatePath(createNewWaypoints: true);
        return path;
    }

    static void AddNodesBetween(Path path, Vector3 start, Vector3 end, float step)
    {
        var direction = (end - start).Normalized();
        var count = (int)(Vector3.Distance(start, end) / step);
        for (var i = 1; i <= count; i++)
        {
            var point = start + direction * (i * step);
            if (i == count && Vector3.Distance(point, end) < step / 2)
                break;
            path.InsertNode(i, changeSiblingIndex: true).Position = point;
        }
        path.RenameNodes();
    }

    /// <summary>Moves both ends of a lane to the right, by the offset times the lane's index.</summary>
    public static void GetShiftedPositionByLane(ref Vector3 sourcePosition, ref Vector3 targetPosition, float laneOffSet, int laneIndex)
    {
        if (laneIndex <= 0)
            return;
        var shift = (targetPosition - sourcePosition).Normalized().RightOnGround() * (laneOffSet * laneIndex);
        sourcePosition += shift;
        targetPosition += shift;
    }

    // ---- points on a path ----

    public static Vector3 GetAttachPoint(Path targetPath, Vector3 sourcePosition) => GetAttachPoint(targetPath, sourcePosition, out _);

    /// <summary>Returns the path's nearest point, and the index of the waypoint before it.</summary>
    public static Vector3 GetAttachPoint(Path targetPath, Vector3 sourcePosition, out int index)
    {
        var points = targetPath.WaypointPositionArray;
        var lastSegment = points.Length - 2;
        var nearest = points[0];
        var least = Vector3.DistanceSquared(nearest, sourcePosition);
        index = Math.Min(0, lastSegment);
        for (var i = 0; i <= lastSegment; i++)
        {
            var point = Math3d.ProjectPointOnLineSegment(points[i], points[i + 1], sourcePosition);
            var distance = Vector3.DistanceSquared(point, sourcePosition);
            if (distance >= least)
                continue;
            least = distance;
            nearest = point;
            index = point == points[i + 1] ? Math.Min(i + 1, lastSegment) : i;
        }
        return nearest;
    }

    /// <summary>
    /// Returns the control node where the path is nearest to the point. An end is moved there; between the ends, a new node is inserted,
    /// unless one lies within the precision. If the point is farther from the path than that, the path is bent towards it.
    /// </summary>
    public static Transform GetOrInsertPoint(Path path, Vector3 point, out int index, float nodePrecision)
    {
        var attach = GetAttachPoint(path, point);
        var target = Vector3.Distance(attach, point) > nodePrecision ? point : attach;
        index = 0;
        for (var i = 1; i < path.nodes.Count; i++)
            if (Vector3.DistanceSquared(path.nodes[i].Position, target) < Vector3.DistanceSquared(path.nodes[index].Position, target))
                index = i;
        var nearest = path.nodes[index];
        var isEnd = index == 0 || index == path.nodes.Count - 1;
        if (isEnd || Vector3.Distance(nearest.Position, target) <= nodePrecision)
        {
            nearest.Position = target;
            return nearest;
        }
        if (VectorExtensions.IsBetween3DSpace(nearest.Position, path.nodes[index + 1].Position, target))
            index++;
        return path.InsertNode(target, index);
    }

    public static Vector3 GetPosition(Path path, float normalizedLength) => GetPosition(path, normalizedLength, out _, out _);

    public static Vector3 GetPosition(Path path, float normalizedLength, out Quaternion spawnRotation) =>
        GetPosition(path, normalizedLength, out _, out spawnRotation);

    /// <summary>
    /// Returns the position at a share of the path's length, the next waypoint, and a car's rotation. Beyond the path's end, returns zero
    /// and the waypoint -1.
    /// </summary>
    public static Vector3 GetPosition(Path path, float normalizedLength, out int targetWaypointIndex, out Quaternion spawnRotation)
    {
        var distance = path.GetPathLength() * normalizedLength;
        float running = 0;
        for (var i = 0; i + 1 < path.wayPoints.Count; i++)
        {
            var start = path.wayPoints[i].Transform.Position;
            var segment = path.wayPoints[i + 1].Transform.Position - start;
            var length = segment.Length();
            if (running + length < distance)
            {
                running += length;
                continue;
            }
            targetWaypointIndex = i + 1;
            spawnRotation = MathUtilMethods.LookRotationSafe(path.wayPoints[i].BackwardDirection ? -segment : segment);
            return start + segment.Normalized() * (distance - running);
        }
        targetWaypointIndex = -1;
        spawnRotation = Quaternion.Identity;
        return Vector3.Zero;
    }
}
