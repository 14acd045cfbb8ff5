namespace Streethaul.Sim.Traffic;

/// <summary>When a car last got on. Written by <see cref="TrafficCullStuckedSystem"/>.</summary>
public struct TrafficStuckInfoComponent
{
    /// <summary>Metres that were left of the car's path then.</summary>
    public float SavedRemainDistance;

    // The waypoint to which a car without an obstacle was on its way then, and the metres to it.
    public int SavedPath;
    public int SavedWaypoint;
    public float SavedWaypointDistance;

    /// <summary>World time from which its waiting counts; 0 before the first time.</summary>
    public float SavedTimestamp;

    /// <summary>When somebody last looked. Nobody does while the car is parked.</summary>
    public float CheckedTimestamp;
}
