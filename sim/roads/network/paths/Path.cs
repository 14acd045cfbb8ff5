namespace Streethaul.Sim.Roads;

/// <summary>
/// One directed piece of a lane. It runs from a traffic node to another one, or into another path. A few control nodes
/// shape it; the waypoints that traffic follows are built from them by <see cref="PathWaypoints.CreatePath"/>.
/// </summary>
public sealed class Path : SceneComponent
{
    /// <summary>Where another path crosses this one.</summary>
    public sealed class IntersectPointInfo
    {
        public required Path IntersectedPath;
        public Vector3 IntersectPoint;

        /// <summary>The stretch between two waypoints on which the crossing lies.</summary>
        public int LocalNodeIndex;

        /// <summary>The point is stored relative to the crossroad of the path's first node.</summary>
        public bool LocalSpace;

        /// <summary>In the world, for the path that lists the crossing.</summary>
        public Vector3 GetIntersectPoint(Path sourcePath) =>
            LocalSpace && sourcePath.TrafficLightCrossroad is { } crossroad ? crossroad.Transform.ToWorld(IntersectPoint) : IntersectPoint;
    }

    /// <summary>Above the control nodes.</summary>
    public Transform NodesParent => field ??= Object.Scene.Create("Nodes", Object).Transform;

    /// <summary>Above the waypoints, and nothing else.</summary>
    public Transform WayPointsParent => field ??= Object.Scene.Create("WayPoints", Object).Transform;

    public TrafficNode? SourceTrafficNode { get; set; }
    [HideInView] public PathConnectionType PathConnectionType { get; set; }

    /// <summary>Where the path ends, if it ends at a node.</summary>
    public TrafficNode? ConnectedTrafficNode { get; set; }

    /// <summary>The path that this one joins, if it ends on a path.</summary>
    public Path? ConnectedPath { get; set; }

    /// <summary>An arrow light of this path alone.</summary>
    public TrafficLightHandler? CustomLightHandler { get; internal set; }

    internal readonly List<Transform> nodes = [];
    internal readonly List<PathNode> wayPoints = [];
    internal readonly List<IntersectPointInfo> intersects = [];

    /// <summary>Control nodes, from start to end.</summary>
    public IReadOnlyList<Transform> Nodes => nodes;
    public IReadOnlyList<PathNode> WayPoints => wayPoints;
    public IReadOnlyList<IntersectPointInfo> Intersects => intersects;

    /// <summary>In metres, known once the path has been baked.</summary>
    [HideInView] public float PathLength { get; set; }
    public PathCurveType PathCurveType { get; set; }
    public PathRoadType PathRoadType { get; set; }

    /// <summary>Where a generated path turns to. U-turns count as left turns.</summary>
    public PathDirectionType DirectionType { get; set; }
    public TrafficGroupMask TrafficGroupMask { get; set; } = new();
    public TrafficGroupType TrafficGroup => TrafficGroupMask.GetValue();

    /// <summary>Who gives way where paths cross.</summary>
    public int Priority { get; set; }

    /// <summary>Waypoints of each straight piece or curve.</summary>
    public int WayPointsCountPerCurve { get; set; } = 2;

    /// <summary>In km/h, for new waypoints.</summary>
    public float PathSpeedLimit { get; set; }

    /// <summary>The lane of the last node on which the path ends, -1 for none.</summary>
    [HideInView] public int ConnectedLaneIndex { get; set; } = -1;
    public bool Rail { get; set; }

    /// <summary>How much of the path shines while somebody edits a route over it, as a share of its length.</summary>
    [HideInView] public float HightlightNormalizedLength { get; set; } = 1;

    /// <summary>Ends on the other side of its last node.</summary>
    public bool InversedSideConnection { get; set; }
    public bool AutoAttachPath { get; set; } = true;

    public bool HasCustomLight => CustomLightHandler.Exists();
    public bool CanUseInverseConnection => ConnectedTrafficNode.Exists() && !ConnectedTrafficNode.IsOneWay;
    public TrafficLightCrossroad? TrafficLightCrossroad => SourceTrafficNode?.TrafficLightCrossroad;
    public bool HasConnection => SourceTrafficNode.Exists()
        && (PathConnectionType == PathConnectionType.PathPoint ? ConnectedPath.Exists() : ConnectedTrafficNode.Exists());

    /// <summary>Among the inner lanes of the first node, or else among its external ones. -1 for none.</summary>
    public int SourceLaneIndex => SourceTrafficNode?.GetLaneIndexOfPathCheckAll(this) ?? -1;

    /// <summary>Runs from one piece of road to the next, not through one.</summary>
    public bool IsExternal => SourceTrafficNode is null || SourceTrafficNode.GetLaneIndexOfPath(this, externalDirection: false) < 0;

    /// <summary>Leads into a junction, not along a road.</summary>
    public bool EnterOfCrossroad => TrafficLightCrossroad is { } crossroad && !IsExternal && crossroad.TrafficNodeDefaultCount() > 2;

    /// <summary>Of the first and the last control node, zero if there is none.</summary>
    public Vector3 StartPosition => nodes.FirstOrDefault()?.Position ?? Vector3.Zero;
    public Vector3 EndPosition => nodes.LastOrDefault()?.Position ?? Vector3.Zero;

    public Vector3[] WaypointPositionArray => [.. wayPoints.Select(waypoint => waypoint.Transform.Position)];
    public IReadOnlyList<Vector3> WaypointPositions => WaypointPositionArray;
    public Transform[] WaypointTransforms => [.. wayPoints.Select(waypoint => waypoint.Transform)];

    /// <summary>Its kind, and who drives on it how. Not where it leads.</summary>
    internal void TakeSettings(Path other)
    {
        PathCurveType = other.PathCurveType;
        PathRoadType = other.PathRoadType;
        PathSpeedLimit = other.PathSpeedLimit;
        Priority = other.Priority;
        Rail = other.Rail;
        TrafficGroupMask = other.TrafficGroupMask.GetClone();
        WayPointsCountPerCurve = other.WayPointsCountPerCurve;
    }
}
