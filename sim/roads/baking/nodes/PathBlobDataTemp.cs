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
    public PathData Path = new() { ConnectedPathIndex = -1 };

    public float PathLength { get => Path.PathLength; set => Path.PathLength = value; }
    public int ConnectedPathIndex { get => Path.ConnectedPathIndex; set => Path.ConnectedPathIndex = value; }
    public int SourceLaneIndex { get => Path.SourceLaneIndex; set => Path.SourceLaneIndex = value; }
    public int Priority { get => Path.Priority; set => Path.Priority = value; }
    public PathOptions Options { get => Path.Options; set => Path.Options = value; }
    public PathCurveType PathCurveType { get => Path.PathCurveType; set => Path.PathCurveType = value; }
    public PathRoadType PathRoadType { get => Path.PathRoadType; set => Path.PathRoadType = value; }
    public PathConnectionType PathConnectionType { get => Path.PathConnectionType; set => Path.PathConnectionType = value; }
    public TrafficGroupType TrafficGroup { get => Path.TrafficGroup; set => Path.TrafficGroup = value; }
}
