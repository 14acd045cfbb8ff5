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
    /// <summary>Paths that a car can take at the end of this one.</summary>
    public int[] NextConnectedPathsIndexes { get; init; } = [];
    public IntersectPathInfo[] IntersectedPaths { get; init; } = [];

    /// <summary>Other paths that leave the same node from the same lane.</summary>
    public int[] NeighbourPathsIndexes { get; init; } = [];

    /// <summary>Paths of the adjacent lanes to the same node. If there is an oncoming lane, its path comes first.</summary>
    public int[] ParallelPathsIndexes { get; init; } = [];
    public RouteNodeData[] RouteNodes { get; init; } = [];
    public float PathLength { get; init; }

    /// <summary>The path that this one joins, or -1 if it ends at a traffic node.</summary>
    public int ConnectedPathIndex { get; init; } = -1;

    /// <summary>0 is the lane beside the oncoming ones.</summary>
    public int SourceLaneIndex { get; init; }
    public int Priority { get; init; }
    public PathOptions Options { get; init; }
    public PathCurveType PathCurveType { get; init; }
    public PathRoadType PathRoadType { get; init; }
    public PathConnectionType PathConnectionType { get; init; }
    public TrafficGroupType TrafficGroup { get; init; }

    public bool HasOppositeLane => SourceLaneIndex == 0 && Options.HasFlag(PathOptions.HasOppositeLane);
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
