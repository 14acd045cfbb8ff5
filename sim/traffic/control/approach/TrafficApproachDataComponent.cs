namespace Streethaul.Sim.Traffic;

/// <summary>
/// Why a car slows down for what is ahead, and to which speed. Written by <see cref="TrafficApproachSystem"/>. After it, people who have
/// waited for long to cross the road may lower the speed.
/// </summary>
public struct TrafficApproachDataComponent
{
    public ApproachType ApproachType;

    /// <summary>Metres per second, or -1 for no limit.</summary>
    public float ApproachSpeed;

    internal void SlowDownTo(float speed) => ApproachSpeed = ApproachSpeed < 0 ? speed : MathF.Min(ApproachSpeed, speed);
}
