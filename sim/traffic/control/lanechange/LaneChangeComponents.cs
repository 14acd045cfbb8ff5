namespace Streethaul.Sim.Traffic;

/// <summary>
/// A car's lane change: when the next one is considered, and where the car joins its new lane while
/// <see cref="TrafficChangingLaneEventTag"/> is enabled.
/// </summary>
public struct TrafficChangeLaneComponent
{
    /// <summary>Simulation time of the next decision; 0 if none is planned.</summary>
    public float CheckTimeStamp;
    public float RandomEventTimeStamp;
    public Entity TargetSourceLaneNodeEntity;
    public int TargetPathGlobalIndex;

    /// <summary>The waypoint of the target lane to which the car drives after it has joined.</summary>
    public int TargetLocalNodeIndex;

    /// <summary>Where the car joins the target lane.</summary>
    public Vector3 Destination;

    /// <summary>Shortest and longest time between random lane changes, in seconds; zero if the chance for all cars decides.</summary>
    public Vector2 ForceChangeDuration;

    /// <summary>The path of the lane to which the car is forced to change, or -1.</summary>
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

    /// <summary>Whether cars on the paths after the target lane have to keep clear, too.</summary>
    public bool CheckNextPaths;
}

/// <summary>Added while the car stands and waits for its lane change.</summary>
public struct TrafficWaitForChangeLaneTag;
