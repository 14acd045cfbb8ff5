using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Calculates the throttle of a car from what is ahead of it, its speed and its limit.</summary>
static class Throttle
{
    /// <summary>1 for a car that follows its path forwards, -1 for one that follows it backwards.</summary>
    internal static int Direction(in TrafficPathComponent path) => path.PathDirection == PathForwardType.Backward ? -1 : 1;

    /// <summary>The car accelerates on a free road, gets no throttle before an obstacle, and brakes if it is too fast.</summary>
    /// <param name="share">From <see cref="Share"/>.</param>
    internal static float Target(int direction, bool blocked, bool tooFast, float brakingRate, float share) =>
        tooFast ? -brakingRate * direction
        : blocked ? 0
        : direction < 0 ? -1
        : share;

    /// <summary>
    /// The share of full throttle with which the car doesn't get faster than its limit until it can react. Cars without physics drive at
    /// this share of their top speed, so it must not be too low for the limit.
    /// </summary>
    internal static float Share(in SpeedComponent speed, in TrafficSettingsComponent settings, float frameTime) =>
        Share(speed, settings, frameTime, speed.CurrentLimit / settings.MaxSpeed);

    static float Share(in SpeedComponent speed, in TrafficSettingsComponent settings, float frameTime, float least)
    {
        var share = (speed.CurrentLimit - speed.ValueAbs) / (settings.Acceleration * Reaction.Frames * frameTime);
        return speed.CurrentLimit <= 0 || !(share < 1) ? 1 : MathF.Min(MathF.Max(share, least), 1);
    }

    /// <summary>
    /// The throttle of a car that drives forwards on simulated wheels. Its driver accelerates and brakes in proportion to how far the car
    /// is from its limit. For people, and for whatever doesn't just drive ahead of him, he brakes as hard as he can.
    /// </summary>
    internal static float OnWheels(
        in SpeedComponent speed,
        in TrafficMovementComponent movement,
        in TrafficSettingsComponent settings,
        in ReasonToStand reason,
        bool tooFast,
        float brakingRate,
        float frameTime)
    {
        const float fast = 5; // metres per second up to which one of the two brakes is enough for a sudden stop
        const float muchTooFast = 0.8f; // metres per second above the limit from which he brakes fully
        const float leastBrakes = 0.3f; // he doesn't brake less than this, but lets the car roll
        const float rolling = 0.001f; // without any throttle, the engine would brake, and the brake lamps would be lit
        if (reason.Kind != ReasonKind.None)
            return reason.Obstacle != ObstacleType.DefaultPath && speed.Value > fast ? -1 : 0;
        if (movement.CurrentMovementDirection < 0 && !speed.Stands)
            return 1; // the car has backed up, and would roll on
        var brakes = tooFast ? (speed.Value - speed.CurrentLimit) / muchTooFast : 0;
        return brakes < leastBrakes ? Share(speed, settings, frameTime, rolling) : -MathF.Min(brakes, brakingRate);
    }

    /// <summary>A car that still rolls in the opposite direction isn't too fast: braking would speed it up in that direction.</summary>
    internal static bool IsTooFast(in SpeedComponent speed, in TrafficMovementComponent movement, int direction) =>
        speed.CurrentLimit > 0 && speed.Value > speed.CurrentLimit && movement.CurrentMovementDirection == direction;

    /// <summary>Enables the tag at once when the car reverses, but disables it only when the car no longer brakes.</summary>
    internal static void UpdateBackwardTag(EnabledBits drivesBackwards, int car, int direction, float throttle)
    {
        if (direction < 0)
            drivesBackwards[car] = true;
        else if (throttle >= 0)
            drivesBackwards[car] = false;
    }
}
