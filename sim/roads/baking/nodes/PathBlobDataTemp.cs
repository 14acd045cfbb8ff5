namespace Streethaul.Sim.Roads;

/// <summary>A path before it is added to the road graph. Its index in the list of all paths is its global index.</summary>
public sealed class PathBlobDataTemp
{
    /// <summary>-1 for the path between two merged nodes.</summary>
    public int InstanceId;
    public int ConnectedPathInstanceId;
    public int ConnectedNodeInstanceId;

    /// <summary>The paths that follow this one.</summary>
    public readonly List<int> ConnectedIndexes = [];
    public RouteNodeData[] Nodes = [];
    public float PathLength;

    /// <summary>The path that this one joins, or -1.</summary>
    public int ConnectedPathIndex = -1;
    public int SourceLaneIndex;
    public int Priority;
    public PathOptions Options;
    public PathCurveType PathCurveType;
    public PathRoadType PathRoadType;
    public PathConnectionType PathConnectionType;
    public TrafficGroupType TrafficGroup;
}
