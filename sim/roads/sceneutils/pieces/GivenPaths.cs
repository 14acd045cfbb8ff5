namespace Streethaul.Sim.Roads.Runtime;

public static partial class RoadSceneUtils
{
    /// <summary>A path is a turn if the cosine of the angle between it and its first node is smaller.</summary>
    const float StraightCosine = 0.9f;

    public static Template GetPathTemplate() => PathHelper.GetPathTemplate();

    /// <summary>
    /// Creates a path along given waypoints. Stores in the record on which lanes it starts and ends, and moves the
    /// first and the last waypoint there. The caller has to add the path to its first node.
    /// </summary>
    public static Path CreatePath(RoadSegmentCreator creator, TrafficNode sourceNode, PathData pathData)
    {
        var waypoints = pathData.Waypoints;
        var direction = (waypoints[^1] - waypoints[0]).Normalized();
        var target = creator.TryToGetNode(pathData.ConnectedNodeIndex)
            ?? creator.TryToGetClosestNode(waypoints[^1], checkClosestLane: true)!;
        var (startLane, _) = sourceNode.GetClosestLane(waypoints[0], out var start);
        var (endLane, _) = target.GetClosestLane(waypoints[^1], out var end);
        if (pathData.StartLaneIndex == -1)
            pathData.StartLaneIndex = startLane;
        if (pathData.ConnectedLaneIndex == -1)
            pathData.ConnectedLaneIndex = endLane;
        waypoints[0] = start;
        waypoints[^1] = end;

        var path = creator.CreateEmptyPath(sourceNode, $"Path_{pathData.StartLaneIndex}_{pathData.ConnectedLaneIndex}");
        path.Transform.Place(sourceNode.Transform.Position, sourceNode.Transform.Rotation);
        path.ConnectedTrafficNode = target;
        path.ConnectedLaneIndex = pathData.ConnectedLaneIndex;
        path.PathSpeedLimit = pathData.SpeedLimit;
        var turns = creator.TrafficNodeCount > 2 && Vector3.Dot(-sourceNode.Transform.Forward, direction) < StraightCosine;
        if (turns || creator.TrafficNodeCount == 1)
            path.PathRoadType = PathRoadType.TurnRoad;
        if (!pathData.DefaultPriority)
            path.Priority = pathData.Priority;
        AddWaypoints(path, waypoints);
        return path;
    }

    /// <summary>Creates a path that belongs to no node.</summary>
    public static Path CreatePath(Scene scene, List<Vector3> waypoints)
    {
        var path = scene.Create(GetPathTemplate()).Get<Path>()!;
        AddWaypoints(path, waypoints);
        return path;
    }

    static void AddWaypoints(Path path, List<Vector3> waypoints)
    {
        foreach (var waypoint in waypoints)
            path.AddNode(waypoint);
        path.CreatePath(createNewWaypoints: true);
    }
}
