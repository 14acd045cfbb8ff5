/*
 * Builds paths in layers. CreateEmptyPath instantiates the template below the source node, the
 * first CreatePath sets type, priority, speed limit and control nodes from the settings, and the
 * overload with lanes lets SetPathConnection place those nodes and generate the waypoints. The
 * shorter overloads only fill in the curve type from the settings. PathCurves.CreateArcPath uses
 * the layer without lanes, since it places the nodes on a circle itself.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Creates single paths between the nodes of a piece. Other classes decide which ones are needed.</summary>
public static class PathCreation
{
    /// <summary>Creates a path with control nodes that have no positions yet. An arc is a turn with four of them.</summary>
    public static Path CreatePath(this RoadSegmentCreator creator, PathDirectionType pathDirectionType, TrafficNode sourceTrafficNode,
        TrafficNode? targetTrafficNode, TurnCurveType turnCurveType, bool arc)
    {
        var settings = creator.Paths;
        var isStraight = pathDirectionType == PathDirectionType.Forward;
        var path = creator.CreateEmptyPath(sourceTrafficNode, $"Path{(isStraight ? "Straight" : $"{pathDirectionType}Turn")}");
        path.ConnectedTrafficNode = targetTrafficNode;
        path.DirectionType = pathDirectionType;
        // Arc is ignored here, so it must not be combined with Forward: a straight path gets two
        // nodes, but SetPathConnection writes to a third one for an arc.
        if (isStraight)
        {
            path.PathCurveType = PathCurveType.StraightLine;
            path.PathRoadType = PathRoadType.StraightRoad;
            path.Priority = settings.straightRoadPriority;
            path.WayPointsCountPerCurve = settings.wayPointStraightRoadCount;
            path.PathSpeedLimit = settings.straightRoadPathSpeedLimit;
        }
        else
        {
            // An arc gets the quad type whatever the curve type is, because SetPathConnection
            // places two control points between its ends. For other turns, Bend places two with
            // the quad type but only one with the cube type.
            path.PathCurveType = arc || turnCurveType == TurnCurveType.BezierQuad ? PathCurveType.BezierQuad : PathCurveType.BezierCube;
            path.PathRoadType = PathRoadType.TurnRoad;
            path.Priority = settings.turnRoadPriority;
            path.WayPointsCountPerCurve = settings.wayPointTurnCurveCount;
            path.PathSpeedLimit = settings.turnRoadPathSpeedLimit;
        }
        for (var i = 0; i < CountNodes(path.PathCurveType); i++)
            path.AddNode();
        return path;
    }

    /// <summary>
    /// The count has to suit the curve type, since PathCurves fills the nodes by index and takes
    /// the last one as the end.
    /// </summary>
    static int CountNodes(PathCurveType curveType) => curveType switch
    {
        PathCurveType.BezierCube => PathWaypoints.CUBE_BEZIER_TYPE,
        PathCurveType.BezierQuad => PathWaypoints.QUAD_BEZIER_TYPE,
        _ => 2,
    };

    internal static Path CreateEmptyPath(this RoadSegmentCreator creator, TrafficNode sourceTrafficNode, string name)
    {
        // A template in the piece's own config takes precedence over the general one.
        var template = creator.roadSegmentCreatorConfig.PathTemplate ?? PathHelper.GetPathTemplate();
        // The path becomes a child of the node's path parent if there is one, otherwise of the
        // node itself.
        var parent = sourceTrafficNode.PathParent ?? sourceTrafficNode.Transform;
        var path = creator.Object.Scene.Create(template, parent.Object).Get<Path>()!;
        path.Object.Name = name;
        // Only the reference from path to node is set. The node's lanes don't know the path until
        // the caller adds it.
        path.SourceTrafficNode = sourceTrafficNode;
        return path;
    }

    public static Path CreatePath(this RoadSegmentCreator creator, PathDirectionType pathDirectionType, TrafficNode sourceTrafficNode,
        TrafficNode? targetTrafficNode, bool arc = false) =>
        creator.CreatePath(pathDirectionType, sourceTrafficNode, targetTrafficNode, creator.Paths.turnCurveType, arc);

    /// <summary>Creates a complete path from lane to lane. The caller has to add it to its first node.</summary>
    public static Path CreatePath(
        this RoadSegmentCreator creator,
        PathDirectionType pathDirectionType,
        TrafficNode source,
        TrafficNode target,
        TurnCurveType turnCurveType,
        int sourceLaneIndex,
        int targetLaneIndex,
        bool arc = false,
        int side = -1)
    {
        var path = creator.CreatePath(pathDirectionType, source, target, turnCurveType, arc);
        // A straight path must not reach Bend, which would overwrite its end node or write past
        // it.
        var bezier = pathDirectionType != PathDirectionType.Forward;
        creator.SetPathConnection(source, target, sourceLaneIndex, targetLaneIndex, path, turnCurveType, bezier, arc, side);
        return path;
    }

    public static Path CreatePath(
        this RoadSegmentCreator creator,
        PathDirectionType pathDirectionType,
        TrafficNode source,
        TrafficNode target,
        int sourceLaneIndex,
        int targetLaneIndex,
        bool arc = false,
        int side = -1) =>
        creator.CreatePath(pathDirectionType, source, target, creator.Paths.turnCurveType, sourceLaneIndex, targetLaneIndex, arc, side);
}
