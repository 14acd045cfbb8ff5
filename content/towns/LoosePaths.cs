using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>Creates traffic nodes and paths one by one, for tracks that no road generator can lay.</summary>
static class LoosePaths
{
    /// <summary>
    /// Adds a node with a single lane in its middle. Nodes face the cars that arrive, so this one faces against the direction of travel.
    /// </summary>
    public static TrafficNode AddNode(SceneObject segment, Vector3 place, Vector3 direction)
    {
        var node = segment.Scene.Create(TrafficNodeTemplate.Default, segment).Get<TrafficNode>()!;
        node.Transform.Place(place, Rotations.Look(-direction));
        node.IsOneWay = true;
        node.LaneCount = 1;
        node.LockPathAutoCreation = true;
        node.RemoveCrosswalk();
        node.Resize();
        return node;
    }

    /// <param name="speedLimit">In km/h.</param>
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

    /// <summary>Lays rails that only trams and trains may use, so that no other vehicle chooses them.</summary>
    public static void AddRails(TrafficNode from, TrafficNode to, IEnumerable<Vector3> line, float speedLimit) =>
        AddPath(from, 0, to, 0, line, speedLimit, static path =>
        {
            path.Object.Name = "Rails";
            path.Rail = true;
            path.TrafficGroupMask = new()
            {
                TrafficMaskGroup = TrafficGroupMask.MaskType.Allowed,
                TrafficGroupAllowed = TrafficGroupType.Tram
            };
        });
}
