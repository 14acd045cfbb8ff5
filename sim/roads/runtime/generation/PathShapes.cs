namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Creates the paths of junctions and dead ends from lane to lane.</summary>
sealed class PathShapes(RecordSource records)
{
    /// <summary>Cars that turn give way to those that drive straight on.</summary>
    internal const int TurnPriority = -1;

    /// <summary>Start and end of a path through a junction, from an own lane of the first node to an external lane of the second.</summary>
    public static (Vector3 Start, Vector3 End) GetLaneConnectionPoints(
        TrafficNodeData current,
        TrafficNodeData next,
        int sourceLane,
        int nextLane) =>
        (current.IsOneWay ? current.GetOneWaypoint(sourceLane) : current.GetRightSidePoint(sourceLane),
            next.IsOneWay ? next.GetOneWaypoint(nextLane, flip: true) : next.GetLeftSidePoint(nextLane));

    /// <summary>Paths that lead straight on have two waypoints, all others are curves.</summary>
    public PathData CreatePath(List<TrafficNodeData> nodes, PathDirectionType direction, int current, int next,
        int sourceLane, int connectedLane, RuntimeGenerationUtils.GenerationSettings settings)
    {
        var path = records.Path();
        path.SourceLaneIndex = sourceLane;
        path.ConnectedLaneIndex = connectedLane;
        path.ConnectedNodeIndex = next;
        var (start, end) = GetLaneConnectionPoints(nodes[current], nodes[next], sourceLane, connectedLane);
        if (direction == PathDirectionType.Forward)
        {
            path.SetSpeedLimitByKmh(settings.StraightSpeedLimit);
            path.Waypoints.Add(start);
            path.Waypoints.Add(end);
            return path;
        }
        path.SetSpeedLimitByKmh(settings.TurnSpeedLimit);
        path.Priority = TurnPriority;
        var reference = nodes.Count == 2 ? nodes[0] : nodes[current];
        var push = direction == PathDirectionType.Left
            ? Vector3.Transform(settings.PathCornerOffset, reference.Rotation)
            : Vector3.Zero;
        var corner = PathAttachHelper.GetSplineCornerPoint(
            start,
            end,
            -nodes[current].Forward,
            -nodes[next].Forward,
            allowClosestPoint: true);
        if (settings.TurnCurveType == TurnCurveType.BezierCube)
            AddCurve(path, [start, corner + push, end], settings.TurnWaypointCount);
        else
            AddCurve(path, [start, (start + corner) / 2 + push, (end + corner) / 2 + push, end], settings.TurnWaypointCount);
        return path;
    }

    /// <summary>
    /// Creates a path on which cars turn round. At the free end of a road, it leads from an external lane, on which cars arrive, to an own
    /// lane. In a junction with only one node, it is the other way round.
    /// </summary>
    public PathData CreateUTurnPath(TrafficNodeData node, int lane, bool external, int waypointCount)
    {
        var source = ClampToLanes(external);
        var target = ClampToLanes(!external);
        var start = node.GetLanePosition(source, left: external);
        var end = node.GetLanePosition(target, left: !external);
        var (first, second) = PathAttachHelper.GetArcControlPoints(start, end);
        var path = records.Path();
        path.SourceLaneIndex = source;
        path.ConnectedLaneIndex = target;
        path.ConnectedNodeIndex = node.LocalNodeIndex;
        path.External = external;
        AddCurve(path, [start, first, second, end], waypointCount);
        return path;

        int ClampToLanes(bool ofExternalSide) => Math.Min(Math.Max(lane, 0), node.GetLaneCount(ofExternalSide) - 1);
    }

    /// <summary>The control points bend the path on the ground only: its height changes evenly.</summary>
    internal static void AddCurve(PathData path, ReadOnlySpan<Vector3> controls, int waypointCount)
    {
        path.Waypoints.EnsureCapacity(waypointCount);
        for (var i = 0; i < waypointCount; i++)
        {
            var t = i / (waypointCount - 1f);
            var point = controls.Length == 3
                ? Bezier.CalculateCubeBezierPoint(t, controls[0], controls[1], controls[2])
                : Bezier.CalculateQuadBezierPoint(t, controls[0], controls[1], controls[2], controls[3]);
            path.Waypoints.Add(point.SetY(float.Lerp(controls[0].Y, controls[^1].Y, t)));
        }
    }
}
