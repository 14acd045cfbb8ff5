namespace Streethaul.Sim.Traffic;

/// <summary>Why a car slows down for what is ahead, and to which speed. Written by <see cref="TrafficApproachSystem"/>.</summary>
public struct TrafficApproachDataComponent
{
    public ApproachType ApproachType;

    /// <summary>Metres per second, or -1 for no limit.</summary>
    public float ApproachSpeed;
}
