namespace Streethaul.Sim.Traffic;

/// <summary>
/// A car's lane change: when it thinks of one, and where it is going while <see cref="TrafficChangingLaneEventTag"/> is on.
/// </summary>
public struct TrafficChangeLaneComponent
{
    /// <summary>Simulation time of the next decision; 0 if none is planned.</summary>
    public float CheckTimeStamp;
    public float RandomEventTimeStamp;
    public Entity TargetSourceLaneNodeEntity;
    public int TargetPathGlobalIndex;

    /// <summary>The waypoint of the target lane that the car heads for once it has joined.</summary>
    public int TargetLocalNodeIndex;

    /// <summary>Where the car joins the target lane.</summary>
    public Vector3 Destination;

    /// <summary>Shortest and longest time between changes for their own sake, in seconds; zero for none.</summary>
    public Vector2 ForceChangeDuration;

    /// <summary>The lane that the car is told to take, or -1.</summary>
    public int ForceLaneIndex;
    public float DistanceToOtherCarsInNeighborLane;
    public float TargetCarDirection;
    public bool ReachedTarget;
}

/// <summary>A lane change that waits until the other lane is free.</summary>
public struct TrafficChangeLaneRequestedPositionComponent
{
    public Vector3 Destination;
    public int TargetPathKey;
    public int TargetPathNodeIndex;
    public Entity TargetSourceLaneEntity;

    /// <summary>Also look out for cars on the paths behind the target lane.</summary>
    public bool CheckNextPaths;
}

/// <summary>Added while the car stands and waits for its lane change.</summary>
public struct TrafficWaitForChangeLaneTag;
