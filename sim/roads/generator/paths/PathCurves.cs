namespace Streethaul.Sim.Roads;

/// <summary>Bends paths between the lanes on which they start and end.</summary>
public static class PathCurves
{
    /// <summary>
    /// Side -1 is for a path that leaves the piece at the target, +1 for one that continues there, as on
    /// the ring of a roundabout. It makes a difference only if the target is one-way.
    /// </summary>
    public static (Vector3 Start, Vector3 End) GetLaneConnectionPoints(
        TrafficNode source,
        TrafficNode target,
        int sourceLaneIndex,
        int targetLaneIndex,
        int side)
    {
        var start = source.IsOneWay
            ? source.GetOneWaypoint(sourceLaneIndex, flipDirection: false)
            : source.GetRightSidePoint(sourceLaneIndex);
        var end = target.IsOneWay
            ? target.GetOneWaypoint(targetLaneIndex, flipDirection: side == -1)
            : target.GetLeftSidePoint(targetLaneIndex);
        return (start, end);
    }

    public static void SetPathConnection(this RoadSegmentCreator creator, TrafficNode source, TrafficNode target, int sourceLaneIndex,
        int connectedLaneIndex, Path path, TurnCurveType turnCurveType, bool bezier, bool arc, int side)
    {
        var (start, end) = GetLaneConnectionPoints(source, target, sourceLaneIndex, connectedLaneIndex, side);
        var nodes = path.Nodes;
        nodes[0].Position = start;
        nodes[^1].Position = end;
        if (arc)
            (nodes[1].Position, nodes[2].Position) =
                PathAttachHelper.GetArcControlPoints(start, end, creator.Paths.stretchFactor, creator.Paths.stretchAngle);
        else if (bezier)
            Bend(creator, source, target, path, turnCurveType);
        path.ConnectedTrafficNode = target;
        path.ConnectedLaneIndex = connectedLaneIndex;
        path.CreatePath(createNewWaypoints: true);
    }

    static void Bend(RoadSegmentCreator creator, TrafficNode source, TrafficNode target, Path path, TurnCurveType turnCurveType)
    {
        var nodes = path.Nodes;
        var into = -source.Transform.Forward;
        var back = -target.Transform.Forward;
        var offset = GetCornerOffset(creator, source, path);
        if (turnCurveType == TurnCurveType.BezierCube)
        {
            nodes[1].Position =
                PathAttachHelper.GetSplineCornerPoint(nodes[0].Position, nodes[^1].Position, into, back, allowClosestPoint: true) + offset;
            return;
        }
        var (first, second) = PathAttachHelper.GetSplineTwoCornerPoint(
            nodes[0].Position,
            nodes[^1].Position,
            into,
            back,
            allowClosestPoint: true);
        nodes[1].Position = first + offset;
        nodes[2].Position = second + offset;
    }

    /// <summary>How far the bend of a left turn is moved. Otherwise, left turns from opposite roads would meet in the middle.</summary>
    static Vector3 GetCornerOffset(RoadSegmentCreator creator, TrafficNode source, Path path)
    {
        if (path.DirectionType != PathDirectionType.Left)
            return Vector3.Zero;
        var corner = creator.TrafficNodeCount == 2 ? creator.createdTrafficNodes[0] : source;
        return Vector3.Transform(creator.Paths.pathCorner1Offset, corner.Transform.Rotation);
    }

    /// <summary>Creates a path that is part of a circle.</summary>
    public static Path CreateArcPath(
        this RoadSegmentCreator creator,
        TrafficNode sourceNode,
        TrafficNode targetNode,
        int sourceLaneIndex,
        int targetLaneIndex,
        Vector3 center,
        float speedLimit,
        int priority,
        float waypointOffset)
    {
        var path = creator.CreatePath(PathDirectionType.Right, sourceNode, targetNode, TurnCurveType.BezierQuad, arc: false);
        var (start, end) = GetLaneConnectionPoints(sourceNode, targetNode, sourceLaneIndex, targetLaneIndex, side: 1);
        var (nodes, curveLength) = GetArc(start, end, center);
        path.PlaceNodes(nodes);
        var count = MathF.Round(curveLength / waypointOffset);
        path.WayPointsCountPerCurve = Math.Max(float.IsFinite(count) ? (int)count : 1, creator.Paths.wayPointTurnCurveCount);
        path.ConnectedLaneIndex = targetLaneIndex;
        path.PathSpeedLimit = speedLimit;
        path.Priority = priority;
        path.PathRoadType = PathRoadType.StraightRoad;
        path.CreatePath(createNewWaypoints: true);
        return path;
    }

    /// <summary>
    /// Calculates the control nodes of a path round a circle, and the length of each of its curves. Cars always drive round it to the left,
    /// however far.
    /// </summary>
    internal static (Vector3[] Nodes, float CurveLength) GetArc(Vector3 start, Vector3 end, Vector3 center)
    {
        var degrees = Angles.Turn(start - center, end - center);
        if (degrees > 0)
            degrees -= 360;
        var curves = degrees < -180 ? 2 : 1; // a single curve would bulge out there
        var radius = (start - center).Flat().Length();
        var angle = Rotations.Radians(-degrees) / curves;
        var handle = MathF.Tan(angle / 4) * (4f / 3) * radius;
        var nodes = new Vector3[curves * 3 + 1];
        for (var i = 0; i <= curves; i++)
        {
            var place = i == 0 ? start : i == curves ? end : center + Vector3.Transform(start - center, Rotations.Yaw(degrees / curves));
            var ahead = Vector3.Cross(place - center, Vector3.UnitY).Normalized() * handle;
            nodes[i * 3] = place;
            if (i > 0)
                nodes[i * 3 - 1] = place - ahead;
            if (i < curves)
                nodes[i * 3 + 1] = place + ahead;
        }
        return (nodes, radius * angle);
    }

    /// <summary>How far a car that arrives at the first node turns towards the second, in degrees to the right.</summary>
    public static float GetSignedAngleRelativeNextTrafficNode(TrafficNode source, TrafficNode target)
    {
        var direction = (target.Transform.Position - source.Transform.Position).Normalized();
        var angle = Angles.Turn(-source.Transform.Forward, direction);
        if (Vector3.Dot(direction, target.Transform.Forward) >= 0)
            return angle;
        return angle < 0 ? -180 - angle : 180 - angle;
    }

    /// <summary>Lets cars be spawned along a path, but not right before its end.</summary>
    public static void SetInnerSpawnNodes(Path path, float minSpawnNodeOffset)
    {
        PathNode? last = null;
        path.IterateWaypoints(waypoint =>
        {
            waypoint.SpawnNode = true;
            last = waypoint;
        }, minSpawnNodeOffset, resetDistanceOnAction: true);
        if (last is not null && Vector3.Distance(last.Transform.Position, path.EndPosition) < minSpawnNodeOffset / 2)
            last.SpawnNode = false;
    }
}
