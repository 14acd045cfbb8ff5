using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>Nodes and paths that no generator lays.</summary>
static class LoosePaths
{
    /// <summary>With a single lane in its middle. It looks against the cars that come to it.</summary>
    public static TrafficNode AddNode(SceneObject segment, Vector3 place, Vector3 direction)
    {
        var node = segment.Scene.Create(TrafficNodeTemplate.Default, segment).Get<TrafficNode>()!;
        node.Transform.Place(place, Rotations.Look(-direction));
        node.IsOneWay = true;
        node.LaneCount = 1;
        node.LockPathAutoCreation = true;
        node.HasCrosswalk = false;
        node.TrafficNodeCrosswalk?.Disconnect();
        node.TrafficNodeCrosswalk?.Disable();
        node.Resize();
        return node;
    }

    /// <summary>Speeds in km/h.</summary>
    public static void AddPath(
        TrafficNode from,
        int fromLane,
        TrafficNode to,
        int toLane,
        IEnumerable<Vector3> line,
        float speedLimit,
        Action<Path>? set = null)
    {
        var path = from.Object.Scene.Create(PathHelper.GetPathTemplate(), from.Object).Get<Path>()!;
        path.SourceTrafficNode = from;
        path.ConnectedTrafficNode = to;
        path.ConnectedLaneIndex = toLane;
        from.AddPath(path, fromLane);
        foreach (var point in line)
            path.AddNode(point);
        path.PathCurveType = PathCurveType.StraightLine;
        path.WayPointsCountPerCurve = 2;
        path.PathSpeedLimit = speedLimit;
        set?.Invoke(path);
        path.CreatePath(createNewWaypoints: true);
        path.ResetSpeedLimit();
    }
}
