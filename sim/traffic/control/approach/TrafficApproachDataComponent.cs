namespace Streethaul.Sim.Traffic;

/// <summary>What a car drives up to, and how fast it may do so.</summary>
public struct TrafficApproachDataComponent
{
    public ApproachType ApproachType;

    /// <summary>Metres a second, or -1.</summary>
    public float ApproachSpeed;
}
