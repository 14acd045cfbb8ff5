namespace Streethaul.Sim.Roads;

/// <summary>A path on its way into the road graph. Its place in the list of all paths is its global index.</summary>
public sealed class PathBlobDataTemp
{
    /// <summary>-1 for the joint between merged nodes.</summary>
    public int InstanceId;
    public int ConnectedPathInstanceId;
    public int ConnectedNodeInstanceId;

    /// <summary>The paths that follow.</summary>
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
