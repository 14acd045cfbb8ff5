namespace Streethaul.Sim.Roads.Runtime;

/// <summary>The path of one lane through a road piece that was created at run time, from one of its nodes to another.</summary>
public sealed class PathData
{
    const int UsualWaypointCount = 9;

    /// <summary>In driving order.</summary>
    public List<Vector3> Waypoints;

    /// <summary>The path's index in the road graph. Set by the road manager.</summary>
    public int GlobalPathIndex;

    /// <summary>The lane on which the path starts; -1 if it isn't known yet.</summary>
    public int SourceLaneIndex = -1;

    /// <summary>The lane on which the path ends; -1 if it isn't known yet.</summary>
    public int ConnectedLaneIndex = -1;

    /// <summary>Index of the node at the path's end, among the nodes of the road piece; -1 if it isn't known yet.</summary>
    public int ConnectedNodeIndex = -1;

    /// <summary>
    /// The path starts on an external lane of its node. So cars turn round on it or, if neighbouring pieces don't share lanes, drive into
    /// the next piece.
    /// </summary>
    public bool External;

    public int LocalPathIndex;

    /// <summary>Metres a second; 0 for none.</summary>
    public float SpeedLimit;
    public int Priority = RoadSceneUtils.PathData.EmptyPriority;
    public TrafficGroupType TrafficGroup = (TrafficGroupType)(-1);

    public PathData() : this(UsualWaypointCount) { }

    internal PathData(int waypointCapacity) => Waypoints = new List<Vector3>(waypointCapacity);

    /// <summary>Shares the list of waypoints with its source.</summary>
    public PathData(RoadSceneUtils.PathData source, int localPathIndex)
    {
        Waypoints = source.Waypoints;
        SourceLaneIndex = source.StartLaneIndex;
        ConnectedLaneIndex = source.ConnectedLaneIndex;
        ConnectedNodeIndex = source.ConnectedNodeIndex;
        SpeedLimit = source.SpeedLimit;
        Priority = source.Priority;
        TrafficGroup = source.TrafficGroup;
        LocalPathIndex = localPathIndex;
    }

    public Vector3 StartPosition
    {
        get => Waypoints[0];
        set => Waypoints[0] = value;
    }

    public Vector3 EndPosition
    {
        get => Waypoints[^1];
        set => Waypoints[^1] = value;
    }

    public bool DefaultPriority => Priority == RoadSceneUtils.PathData.EmptyPriority;

    public void SetSpeedLimitByKmh(float speedLimitKmh) => SpeedLimit = speedLimitKmh / 3.6f;

    internal PathData Copy()
    {
        var copy = (PathData)MemberwiseClone();
        copy.Waypoints = [.. Waypoints];
        return copy;
    }

    public void Clear()
    {
        Waypoints.Clear();
        GlobalPathIndex = 0;
        SourceLaneIndex = -1;
        ConnectedLaneIndex = -1;
        ConnectedNodeIndex = -1;
        External = false;
        LocalPathIndex = 0;
        SpeedLimit = 0;
        Priority = RoadSceneUtils.PathData.EmptyPriority;
        TrafficGroup = (TrafficGroupType)(-1);
    }
}
