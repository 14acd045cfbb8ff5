namespace Streethaul.Sim.Traffic;

/// <summary>How long a car drives on unchanged after it should have reacted to something.</summary>
static class Reaction
{
    /// <summary>
    /// A car is seen where its hull was a frame ago, and the next check may come a frame late. The hull gets the new input two frames
    /// after the check.
    /// </summary>
    internal const int Frames = 4;

    /// <summary>What most cars reach at full throttle, in metres per second squared.</summary>
    const float Acceleration = 3.5f;

    /// <summary>How hard a driver brakes who has to stop in time, in metres per second squared.</summary>
    const float Braking = 7;

    /// <summary>How much faster a car may get until it reacts, in metres per second.</summary>
    internal static float SpeedGain(float frameTime) => Acceleration * Frames * frameTime;

    /// <summary>Metres that a car drives until it stands, plus the gap that it keeps.</summary>
    /// <param name="braking">In metres per second squared.</param>
    internal static float StoppingDistance(float gap, float speed, float frameTime, float braking = Braking) =>
        gap + speed * frameTime * Frames + speed * speed / (2 * braking);
}
