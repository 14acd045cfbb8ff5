namespace Streethaul.Sim.Roads;

/// <summary>
/// One directed piece of a lane. It runs from a traffic node to another one, or into another path. A few control nodes shape it; the waypoints
/// that traffic follows are built from them.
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
    }

    public Transform? NodesParent { get; set; }
    public Transform? WayPointsParent { get; set; }
    public TrafficNode? SourceTrafficNode { get; set; }
    public PathConnectionType PathConnectionType { get; set; }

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
    public float PathLength { get; set; }
    public PathCurveType PathCurveType { get; set; }
    public PathRoadType PathRoadType { get; set; }
    public TrafficGroupMask TrafficGroupMask { get; set; } = new();
    public TrafficGroupType TrafficGroup => TrafficGroupMask.GetValue();

    /// <summary>Who gives way where paths cross.</summary>
    public int Priority { get; set; }

    /// <summary>Waypoints of each straight piece or curve.</summary>
    public int WayPointsCountPerCurve { get; set; } = 2;

    /// <summary>In km/h, for new waypoints.</summary>
    public float PathSpeedLimit { get; set; }

    /// <summary>The lane of the last node on which the path ends, -1 for none.</summary>
    public int ConnectedLaneIndex { get; set; } = -1;
    public bool Rail { get; set; }

    /// <summary>Ends on the other side of its last node.</summary>
    public bool InversedSideConnection { get; set; }
    public bool AutoAttachPath { get; set; } = true;

    public bool HasCustomLight => CustomLightHandler is not null;
    public bool CanUseInverseConnection => ConnectedTrafficNode is { IsOneWay: false };
    public TrafficLightCrossroad? TrafficLightCrossroad => SourceTrafficNode?.TrafficLightCrossroad;
    public bool HasConnection => SourceTrafficNode is not null
        && (PathConnectionType == PathConnectionType.PathPoint ? ConnectedPath is not null : ConnectedTrafficNode is not null);
}
