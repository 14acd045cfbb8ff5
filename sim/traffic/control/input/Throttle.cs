using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>What drivers of all tempers have in common.</summary>
static class Throttle
{
    /// <summary>1 for a car that follows its path forwards, -1 for one that follows it backwards.</summary>
    internal static int Direction(in TrafficPathComponent path) => path.PathDirection == PathForwardType.Backward ? -1 : 1;

    /// <summary>Full ahead on a free way, nothing on a blocked one, and against the motion when the car is too fast.</summary>
    internal static float Target(int direction, bool blocked, bool tooFast, float brakingRate) =>
        tooFast ? -brakingRate * direction
        : blocked ? 0
        : direction;

    /// <summary>A car that still rolls the other way isn't too fast: it would brake with the engine, and go on that way.</summary>
    internal static bool IsTooFast(in SpeedComponent speed, in TrafficMovementComponent movement, int direction) =>
        speed.CurrentLimit > 0 && speed.Value > speed.CurrentLimit && movement.CurrentMovementDirection == direction;

    /// <summary>The tag goes on at once, but stays until the car no longer brakes its way backwards.</summary>
    internal static void UpdateBackwardTag(EnabledBits drivesBackwards, int car, int direction, float throttle)
    {
        if (direction < 0)
            drivesBackwards[car] = true;
        else if (throttle >= 0)
            drivesBackwards[car] = false;
    }
}
