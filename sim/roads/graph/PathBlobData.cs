namespace Streethaul.Sim.Roads;

/// <summary>The paths of the authored roads, until the road graph has read them. Only one entity has this.</summary>
public struct PathGraphReference
{
    public PathBlobDataGraph? Graph;
}

/// <summary>The paths of all authored roads. A path's index in the list is its global index.</summary>
public sealed record PathBlobDataGraph
{
    public PathBlobData[] Paths { get; init; } = [];
}

/// <summary>A path from one traffic node to another, or onto another path.</summary>
public sealed record PathBlobData
{
    PathData path = new() { ConnectedPathIndex = -1 };

    /// <summary>Paths that a car can take at the end of this one.</summary>
    public int[] NextConnectedPathsIndexes { get; init; } = [];
    public IntersectPathInfo[] IntersectedPaths { get; init; } = [];

    /// <summary>Other paths that leave the same node from the same lane.</summary>
    public int[] NeighbourPathsIndexes { get; init; } = [];

    /// <summary>Paths on the adjacent lanes that lead to the same node. If an oncoming lane is adjacent, its path comes first.</summary>
    public int[] ParallelPathsIndexes { get; init; } = [];
    public RouteNodeData[] RouteNodes { get; init; } = [];

    /// <summary>The path as the road graph has it, except for its index and its counts.</summary>
    public PathData Path { get => path; init => path = value; }

    public float PathLength { get => path.PathLength; init => path.PathLength = value; }
    public int ConnectedPathIndex { get => path.ConnectedPathIndex; init => path.ConnectedPathIndex = value; }
    public int SourceLaneIndex { get => path.SourceLaneIndex; init => path.SourceLaneIndex = value; }
    public int Priority { get => path.Priority; init => path.Priority = value; }
    public PathOptions Options { get => path.Options; init => path.Options = value; }
    public PathCurveType PathCurveType { get => path.PathCurveType; init => path.PathCurveType = value; }
    public PathRoadType PathRoadType { get => path.PathRoadType; init => path.PathRoadType = value; }
    public PathConnectionType PathConnectionType { get => path.PathConnectionType; init => path.PathConnectionType = value; }
    public TrafficGroupType TrafficGroup { get => path.TrafficGroup; init => path.TrafficGroup = value; }

    public bool HasOppositeLane => path.HasOppositeLane;
}

[Flags]
public enum PathOptions
{
    None = 0,
    EnterOfCrossroad = 1,

    /// <summary>At least one waypoint has a traffic group of its own.</summary>
    HasCustomNode = 2,
    Rail = 4,
    HasOppositeLane = 8,
}

public record struct IntersectPathInfo
{
    public int IntersectedPathIndex;
    public Vector3 IntersectPosition;

    /// <summary>Index of the waypoint before the crossing; 255 if it isn't known.</summary>
    public byte LocalNodeIndex;
}

/// <summary>A waypoint of a path.</summary>
public record struct RouteNodeData
{
    public Vector3 Position;

    /// <summary>In metres a second.</summary>
    public float SpeedLimit;

    /// <summary>False where cars drive backwards.</summary>
    public bool ForwardNodeDirection;
    public TrafficGroupType TrafficGroup;

    public readonly PathForwardType ForwardNodeDirectionType => ForwardNodeDirection ? PathForwardType.Forward : PathForwardType.Backward;
}
