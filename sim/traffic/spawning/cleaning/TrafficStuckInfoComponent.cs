namespace Streethaul.Sim.Traffic;

/// <summary>When a car last made progress. Written by <see cref="TrafficCullStuckedSystem"/>.</summary>
public struct TrafficStuckInfoComponent
{
    /// <summary>Metres to the end of the car's path at that time.</summary>
    public float SavedRemainDistance;

    /// <summary>The path on which the car was then, if no vehicle blocked it.</summary>
    public int SavedPath;

    /// <summary>Index of the waypoint to which it was driving on that path.</summary>
    public int SavedWaypoint;

    /// <summary>Metres to that waypoint.</summary>
    public float SavedWaypointDistance;

    /// <summary>Simulation time from which the car's waiting counts; 0 before the first check.</summary>
    public float SavedTimestamp;

    /// <summary>Simulation time at which the car last had a reason to stand. Since then, it has tried to drive.</summary>
    public float HeldUpTimestamp;

    /// <summary>Simulation time of the last check. Parked cars aren't checked.</summary>
    public float CheckedTimestamp;
}
