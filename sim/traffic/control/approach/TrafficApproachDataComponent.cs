namespace Streethaul.Sim.Traffic;

/// <summary>
/// Why a car slows down for what is ahead, and to which speed. Written by <see cref="TrafficApproachSystem"/>. Afterwards, pedestrians who
/// have waited for long to cross the road may lower the speed.
/// </summary>
public struct TrafficApproachDataComponent
{
    public ApproachType ApproachType;

    /// <summary>Metres per second, or -1 for no limit.</summary>
    public float ApproachSpeed;

    /// <summary>1 for a car that moves to the right to get past another one without touching it, -1 to the left, otherwise 0.</summary>
    public int SideToGiveRoom;

    /// <summary>Whether the car found no vehicle that it might touch when it last looked round.</summary>
    internal bool IsAlone;

    /// <summary>Adds a reason to slow down. The lowest speed holds.</summary>
    internal void SlowDownTo(float speed, ApproachType why = ApproachType.Default)
    {
        if (ApproachSpeed < 0 || speed < ApproachSpeed)
            (ApproachSpeed, ApproachType) = (speed, why);
    }
}
