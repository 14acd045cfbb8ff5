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

    /// <summary>
    /// Whether the car has been stuck for too long. The time begins anew then, and whenever the car moves or doesn't try to.
    /// </summary>
    /// <param name="nextTime">Simulation time before which the car doesn't count as stuck.</param>
    internal static bool IsStuck(
        ref float savedTimestamp,
        ref Vector2 savedPosition,
        float nextTime,
        TrafficCollisionConfig config,
        Vector3 position,
        float throttle,
        bool isInArea,
        float now)
    {
        Start(ref savedTimestamp, ref savedPosition, position, now, force: false);
        var distanceSq = isInArea ? AreaStuckDistanceSq : config.StuckDistanceSQ;
        var tries = throttle is <= Backwards or >= LeastThrottle;
        if (!tries || Vector2.DistanceSquared(position.To2DSpace(), savedPosition) >= distanceSq)
        {
            savedTimestamp = 0;
            return false;
        }
        var duration = isInArea ? config.StuckDuration + AreaExtraDuration : config.StuckDuration;
        if (now - savedTimestamp <= duration || now < nextTime)
            return false;
        savedTimestamp = 0;
        return true;
    }

    internal static void Start(ref float savedTimestamp, ref Vector2 savedPosition, Vector3 position, float now, bool force)
    {
        if (savedTimestamp != 0 && !force)
            return;
        savedTimestamp = now;
        savedPosition = position.To2DSpace();
    }
}
