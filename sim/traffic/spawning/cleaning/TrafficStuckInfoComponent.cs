namespace Streethaul.Sim.Traffic;

/// <summary>When a car last got on. Written by <see cref="TrafficCullStuckedSystem"/>.</summary>
public struct TrafficStuckInfoComponent
{
    /// <summary>Metres that were left of the car's path then.</summary>
    public float SavedRemainDistance;

    /// <summary>World time from which its waiting counts; 0 before the first time.</summary>
    public float SavedTimestamp;

    /// <summary>When somebody last looked. Nobody does while the car is parked.</summary>
    public float CheckedTimestamp;
}
