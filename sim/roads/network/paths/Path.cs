namespace Streethaul.Sim.Roads;

/// <summary>
/// A path for one direction. It leads from a traffic node to another one, or onto another path. A few control nodes
/// define its shape. <see cref="PathWaypoints.CreatePath"/> calculates the waypoints that traffic follows from them.
/// </summary>
public sealed class Path : SceneComponent
{
    /// <summary>A place where another path crosses this one.</summary>
    public sealed class IntersectPointInfo
    {
        public required Path IntersectedPath;
        public Vector3 IntersectPoint;

        /// <summary>Index of the waypoint before the crossing.</summary>
        public int LocalNodeIndex;

        /// <summary>True if the point is stored relative to the junction of the path's first node.</summary>
        public bool LocalSpace;

        /// <summary>Returns the position in the world. The given path has to be the one with this crossing in its list.</summary>
        public Vector3 GetIntersectPoint(Path sourcePath) =>
            LocalSpace && sourcePath.TrafficLightCrossroad is { } crossroad ? crossroad.Transform.ToWorld(IntersectPoint) : IntersectPoint;
    }

    public Transform NodesParent => field ??= Object.Scene.Create("Nodes", Object).Transform;

    public Transform WayPointsParent => field ??= Object.Scene.Create("WayPoints", Object).Transform;

    public TrafficNode? SourceTrafficNode { get; set; }
    [HideInView] public PathConnectionType PathConnectionType { get; set; }

    /// <summary>The node at which the path ends, unless it ends on another path.</summary>
    public TrafficNode? ConnectedTrafficNode { get; set; }

    /// <summary>The path that this one joins, if it ends on a path.</summary>
    public Path? ConnectedPath { get; set; }

    /// <summary>An arrow light that only cars on this path obey.</summary>
    public TrafficLightHandler? CustomLightHandler { get; internal set; }

    internal readonly List<Transform> nodes = [];
    internal readonly List<PathNode> wayPoints = [];
    internal readonly List<IntersectPointInfo> intersects = [];

    /// <summary>Control nodes, from start to end.</summary>
    public IReadOnlyList<Transform> Nodes => nodes;
    public IReadOnlyList<PathNode> WayPoints => wayPoints;
    public IReadOnlyList<IntersectPointInfo> Intersects => intersects;

    /// <summary>In metres. Calculated by baking.</summary>
    [HideInView] public float PathLength { get; set; }
    public PathCurveType PathCurveType { get; set; }
    public PathRoadType PathRoadType { get; set; }

    /// <summary>The direction of a generated path. U-turns count as left turns.</summary>
    public PathDirectionType DirectionType { get; set; }
    public TrafficGroupMask TrafficGroupMask { get; set; } = new();
    public TrafficGroupType TrafficGroup => TrafficGroupMask.GetValue();

    /// <summary>Where paths cross, cars on the path with the lower priority give way.</summary>
    public int Priority { get; set; }

    /// <summary>Number of waypoints on each straight part or curve, including both of its ends.</summary>
    public int WayPointsCountPerCurve { get; set; } = 2;

    /// <summary>In km/h, for new waypoints.</summary>
    public float PathSpeedLimit { get; set; }

    /// <summary>The lane of the last node on which the path ends; -1 for none.</summary>
    [HideInView] public int ConnectedLaneIndex { get; set; } = -1;
    public bool Rail { get; set; }

    /// <summary>How much of the path is highlighted while a route is edited, as a share of its length.</summary>
    [HideInView] public float HightlightNormalizedLength { get; set; } = 1;

    /// <summary>
    /// True if the path ends on the opposite side of its last node: on an external lane instead of an inner one, or the other way round.
    /// </summary>
    public bool InversedSideConnection { get; set; }
    public bool AutoAttachPath { get; set; } = true;

    public bool HasCustomLight => CustomLightHandler.Exists();
    public bool CanUseInverseConnection => ConnectedTrafficNode.Exists() && !ConnectedTrafficNode.IsOneWay;
    public TrafficLightCrossroad? TrafficLightCrossroad => SourceTrafficNode?.TrafficLightCrossroad;
    public bool HasConnection => SourceTrafficNode.Exists()
        && (PathConnectionType == PathConnectionType.PathPoint ? ConnectedPath.Exists() : ConnectedTrafficNode.Exists());

    /// <summary>Index among the inner lanes of the first node, or else among its external ones. -1 for none.</summary>
    public int SourceLaneIndex => SourceTrafficNode?.GetLaneIndexOfPathCheckAll(this) ?? -1;

    /// <summary>True if the path leads from one road piece to the next, not through a piece.</summary>
    public bool IsExternal => SourceTrafficNode is null || SourceTrafficNode.GetLaneIndexOfPath(this, externalDirection: false) < 0;

    /// <summary>True if the path leads through a junction, not along a road.</summary>
    public bool EnterOfCrossroad => TrafficLightCrossroad is { } crossroad && !IsExternal && crossroad.TrafficNodeDefaultCount() > 2;

    /// <summary>Position of the first control node; zero if there is none, or if it was destroyed.</summary>
    public Vector3 StartPosition => PositionOf(nodes.FirstOrDefault());

    /// <summary>Position of the last control node; zero if there is none, or if it was destroyed.</summary>
    public Vector3 EndPosition => PositionOf(nodes.LastOrDefault());

    static Vector3 PositionOf(Transform? node) => node is { Object.IsDestroyed: false } ? node.Position : Vector3.Zero;

    public Vector3[] WaypointPositionArray => [.. wayPoints.Select(waypoint => waypoint.Transform.Position)];
    public IReadOnlyList<Vector3> WaypointPositions => WaypointPositionArray;
    public Transform[] WaypointTransforms => [.. wayPoints.Select(waypoint => waypoint.Transform)];

    /// <summary>Copies the type of the path, its speed and who may use it, but not where it leads.</summary>
    internal void CopySettings(Path other)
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
