namespace Streethaul.Sim.Traffic;

/// <summary>
/// How a driver brakes: how long he drives on unchanged, and how hard he brakes then, in metres per second squared. All code that needs to
/// know where a car can still stop calculates it here.
/// </summary>
static class Reaction
{
    /// <summary>
    /// Frames that pass until a car reacts. It is seen where its hull was a frame ago, and the next check may come a frame late. The hull
    /// gets the new input two frames after the check.
    /// </summary>
    internal const int Frames = 4;

    /// <summary>Nobody minds braking like this for a car that turns onto his lane, or needs a part of it to pass something.</summary>
    internal const float Gentle = 4;

    /// <summary>A driver brakes like this for what he sees in time, such as a light.</summary>
    internal const float Usual = 7;

    /// <summary>Every car reaches this when its driver has to avoid a collision.</summary>
    internal const float Full = 8;

    /// <summary>The best cars reach this. Whoever follows another car has to reckon with it.</summary>
    internal const float Hardest = 20;

    /// <summary>What most cars reach at full throttle, in metres per second squared.</summary>
    const float Acceleration = 3.5f;

    /// <summary>Seconds until the brakes take hold.</summary>
    const float Delay = 0.06f;

    /// <summary>Seconds for which a driver who isn't in a hurry drives on before he brakes gently.</summary>
    const float Unhurried = 0.5f;

    /// <summary>
    /// PERF: whether a car that expects nothing new looks in this frame. It does so in every second one. But if frames are long, it would
    /// see others too late, and drive into them.
    /// </summary>
    internal static bool LooksAgain(Entity car, int frame, float frameTime)
    {
        const float longFrame = 0.025f; // seconds
        return frameTime > longFrame || ((car.Index + frame) & 1) == 0;
    }

    /// <summary>Seconds for which a car drives on unchanged after its driver should have reacted to something.</summary>
    internal static float Time(float frameTime) => Delay + Frames * frameTime;

    /// <summary>How much faster a car may get until it reacts, in metres per second.</summary>
    internal static float SpeedGain(float frameTime) => Acceleration * Frames * frameTime;

    /// <summary>Metres that a car drives until it stands, plus the gap that it keeps.</summary>
    internal static float StoppingDistance(float gap, float speed, float frameTime, float braking = Usual) =>
        gap + speed * Time(frameTime) + speed * speed / (2 * braking);

    /// <summary>The same for a car that may still get faster until its driver reacts.</summary>
    internal static float LongestStop(float gap, float speed, float frameTime) =>
        StoppingDistance(gap, speed + SpeedGain(frameTime), frameTime);

    /// <summary>Metres in which the driver of a car has slowed down by this speed without any hurry.</summary>
    internal static float GentleStop(float speed) => speed * Unhurried + speed * speed / (2 * Gentle);

    /// <summary>The speed at which a car can still stop within these metres.</summary>
    internal static float SpeedToStopIn(float metres, float frameTime, float braking = Full)
    {
        var delay = braking * Time(frameTime);
        return MathF.Sqrt(delay * delay + 2 * braking * MathF.Max(metres, 0)) - delay;
    }
}
