namespace Streethaul.Sim.Roads;

/// <summary>One path of the road graph. Its numbers count the lists that the graph keeps for it.</summary>
public struct PathData
{
    public int ConnectedPathDataCount;
    public int ConnectedPathDataByCount;
    public int IntersectedCount;
    public int NeighbourCount;

    /// <summary>Lanes of the same direction only; the oncoming one stands in the list, but isn't counted.</summary>
    public int ParallelCount;
    public int NodeCount;

    /// <summary>The path's own global index, or -1 once it is removed.</summary>
    public int PathIndex;

    /// <summary>Metres.</summary>
    public float PathLength;

    /// <summary>The path that this one joins, or -1 if it ends at a traffic node.</summary>
    public int ConnectedPathIndex;

    /// <summary>0 is the lane beside the oncoming ones.</summary>
    public int SourceLaneIndex;
    public int Priority;
    public PathOptions Options;
    public PathCurveType PathCurveType;
    public PathRoadType PathRoadType;
    public PathConnectionType PathConnectionType;
    public TrafficGroupType TrafficGroup;

    public readonly bool HasOppositeLane => SourceLaneIndex == 0 && HasOption(PathOptions.HasOppositeLane);

    public readonly bool HasOption(PathOptions option) => (Options & option) != 0;
}
