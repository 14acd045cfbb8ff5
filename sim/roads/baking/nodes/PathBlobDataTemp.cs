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

    /// <summary>The path as the road graph will have it.</summary>
    public PathData Path;

    public float PathLength => Path.PathLength;
    public int ConnectedPathIndex { get => Path.ConnectedPathIndex; set => Path.ConnectedPathIndex = value; }
    public int SourceLaneIndex => Path.SourceLaneIndex;
    public int Priority => Path.Priority;
    public PathOptions Options { get => Path.Options; set => Path.Options = value; }
    public PathCurveType PathCurveType => Path.PathCurveType;
    public PathRoadType PathRoadType => Path.PathRoadType;
    public PathConnectionType PathConnectionType => Path.PathConnectionType;
    public TrafficGroupType TrafficGroup => Path.TrafficGroup;
}
