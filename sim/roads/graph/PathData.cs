namespace Streethaul.Sim.Roads;

/// <summary>One path of the road graph. The counts say how many entries the graph's lists have for it.</summary>
public struct PathData
{
    public int ConnectedPathDataCount;
    public int ConnectedPathDataByCount;
    public int IntersectedCount;
    public int NeighbourCount;

    /// <summary>
    /// The number of adjacent lanes in the same direction. The graph's list also contains the oncoming lane if that is adjacent.
    /// </summary>
    public int ParallelCount;
    public int NodeCount;

    /// <summary>The path's own global index, or -1 after the path was removed.</summary>
    public int PathIndex;

    /// <summary>In metres.</summary>
    public float PathLength;

    /// <summary>The path that this one joins, or -1 if it ends at a traffic node.</summary>
    public int ConnectedPathIndex;

    /// <summary>0 is the lane beside the oncoming ones.</summary>
    public int SourceLaneIndex;

    /// <summary>Where two paths cross, cars on the one with the higher number go first. Turns have less than straight paths.</summary>
    public int Priority;
    public PathOptions Options;
    public PathCurveType PathCurveType;
    public PathRoadType PathRoadType;
    public PathConnectionType PathConnectionType;
    public TrafficGroupType TrafficGroup;

    public readonly bool HasOppositeLane => SourceLaneIndex == 0 && HasOption(PathOptions.HasOppositeLane);

    public readonly bool HasOption(PathOptions option) => (Options & option) != 0;
}
