namespace Streethaul.Sim.Roads.Runtime;

public static partial class RoadSceneUtils
{
    const int WaypointsOfCurve = 10;

    /// <summary>Creates a path with control nodes, but without waypoints. Only its two ends have their positions yet.</summary>
    public static Path CreatePath(
        PathCurveType curveType,
        TrafficNode sourceNode,
        TrafficNode targetNode,
        Vector3 sourcePosition,
        Vector3 targetPosition)
    {
        var parent = sourceNode.PathParent ?? sourceNode.Transform;
        var path = parent.Object.Scene.Create(GetPathTemplate(), parent.Object).Get<Path>()!;
        path.SourceTrafficNode = sourceNode;
        path.ConnectedTrafficNode = targetNode;
        path.PathCurveType = curveType;
        if (curveType != PathCurveType.StraightLine)
            path.WayPointsCountPerCurve = WaypointsOfCurve;
        var count = curveType switch
        {
            PathCurveType.BezierCube => 3,
            PathCurveType.BezierQuad => 4,
            _ => 2,
        };
        for (var i = 0; i < count; i++)
            path.AddNode();
        path.Nodes[0].Position = sourcePosition;
        path.Nodes[^1].Position = targetPosition;
        return path;
    }

    public static Path CreatePathBezierCube(TrafficNode sourceNode, TrafficNode targetNode, Vector3 p1, Vector3 p2, Vector3 p3)
    {
        var path = CreatePath(PathCurveType.BezierCube, sourceNode, targetNode, p1, p3);
        path.Nodes[1].Position = p2;
        return path;
    }

    public static Path CreatePathBezierQuad(TrafficNode sourceNode, TrafficNode targetNode, Vector3 p1, Vector3 p2, Vector3 p3, Vector3 p4)
    {
        var path = CreatePath(PathCurveType.BezierQuad, sourceNode, targetNode, p1, p4);
        path.Nodes[1].Position = p2;
        path.Nodes[2].Position = p3;
        return path;
    }

    // ---- turning round at a node ----

    /// <summary>
    /// Creates a U-turn for each lane. With direction 1, the paths start on external lanes, as at the end of a road; otherwise, on inner
    /// ones. A one-way road gets none, and removes its cars there.
    /// </summary>
    public static void CreateUTurnPaths(TrafficNode sourceNode, float stretchFactor, float angle, int direction)
    {
        if (sourceNode.IsOneWay)
        {
            sourceNode.TrafficNodeType = TrafficNodeType.DestroyVehicle;
            return;
        }
        for (var lane = 0; lane < sourceNode.ExternalLaneCount; lane++)
            CreateUTurnPath(sourceNode, lane, stretchFactor, angle, direction);
    }

    public static Path CreateUTurnPath(TrafficNode sourceNode, int laneIndex, float stretchFactor, float angle, int direction)
    {
        var external = direction == 1;
        var targetLane = Math.Clamp(laneIndex, 0, Math.Max(sourceNode.GetLaneCount(!external) - 1, 0));
        var start = sourceNode.GetLanePosition(laneIndex, external);
        var end = sourceNode.GetLanePosition(targetLane, !external);
        // On inner and on external lanes, the loop starts in the direction of travel and turns left.
        var (first, second) = PathAttachHelper.GetArcControlPoints(start, end, stretchFactor, angle);
        var path = CreatePathBezierQuad(sourceNode, sourceNode, start, first, second, end);
        path.ConnectedLaneIndex = targetLane;
        path.CreatePath(createNewWaypoints: true);
        sourceNode.AddPath(path, laneIndex, reparent: false, isExternalLane: external);
        return path;
    }
}
