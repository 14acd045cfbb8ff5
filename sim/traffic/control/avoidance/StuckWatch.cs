namespace Streethaul.Sim.Traffic;

/// <summary>Detects a car that tries to drive but doesn't move.</summary>
static class StuckWatch
{
    /// <summary>
    /// From this throttle on, a car counts as trying to drive. Full throttle isn't required, because careful drivers give less.
    /// </summary>
    const float LeastThrottle = 0.2f;

    /// <summary>Braking never takes this much negative throttle. Only a car that drives backwards has it.</summary>
    const float Backwards = -0.99f;

    // Inside an area such as a car park, cars move slowly, so a car counts as stuck only after more time and less movement.
    const float AreaStuckDistanceSq = 0.2f * 0.2f;
    const float AreaExtraDuration = 3;

    internal enum Result
    {
        Watching,
        Moves,
        Stuck,
    }

    internal static Result Check(
        ref float savedTimestamp,
        ref Vector2 savedPosition,
        TrafficCollisionConfig config,
        Vector3 position,
        float throttle,
        bool isInArea,
        float now)
    {
        if (throttle is > Backwards and < LeastThrottle)
            return Result.Moves;
        Start(ref savedTimestamp, ref savedPosition, position, now, force: false);
        var distanceSq = isInArea ? AreaStuckDistanceSq : config.StuckDistanceSQ;
        var duration = isInArea ? config.StuckDuration + AreaExtraDuration : config.StuckDuration;
        if (Vector2.DistanceSquared(position.To2DSpace(), savedPosition) >= distanceSq)
            return Result.Moves;
        return now - savedTimestamp > duration ? Result.Stuck : Result.Watching;
    }

    internal static void Start(ref float savedTimestamp, ref Vector2 savedPosition, Vector3 position, float now, bool force)
    {
        if (savedTimestamp != 0 && !force)
            return;
        savedTimestamp = now;
        savedPosition = position.To2DSpace();
    }
}
