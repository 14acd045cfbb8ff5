using Streethaul.Sim.Roads;
using static Streethaul.Sim.Traffic.TrafficAvoidanceEventPlaybackSystem;

namespace Streethaul.Sim.Traffic;

/// <summary>Creates the events that make a car drive round an obstacle, back up or change lanes.</summary>
static class AvoidanceEvents
{
    const float NoTimeLimit = -1;

    /// <summary>Makes room for another car. A car that backs out of its parking place returns there, and all others back up.</summary>
    /// <param name="point">A point beyond the place at which the car may stop, so that it doesn't turn for a point close beside it.</param>
    /// <param name="beyond">By how many metres the point lies beyond that place.</param>
    internal static AvoidanceEventData MakeRoom(Entity car, Vector3 point, float beyond, bool forwards) =>
        Move(car, point, beyond, duration: 0, VehicleBoundsPoint.SourcePosition) with { ReverseMovement = !forwards };

    /// <summary>
    /// Moves the car a short distance away from what it has hit: back if <paramref name="reversing"/> is true, otherwise forward.
    /// </summary>
    internal static AvoidanceEventData BackOff(
        Entity car,
        in LocalTransform transform,
        in BoundsComponent bounds,
        bool reversing,
        TrafficCollisionConfig config,
        float achieveDistance,
        float duration)
    {
        var distance = bounds.Extents.Z + bounds.Extents.X + config.DefaultReverseDistance;
        return Move(car, transform.Position - transform.Forward * (reversing ? distance : -distance), achieveDistance, duration,
            reversing ? VehicleBoundsPoint.BackwardPoint : VehicleBoundsPoint.ForwardPoint) with
        { ReverseMovement = reversing };
    }

    /// <summary>Moves a car that gets nowhere away from where it wanted to go, so that it can try again.</summary>
    internal static AvoidanceEventData TryAgain(
        Entity car,
        in LocalTransform transform,
        in BoundsComponent bounds,
        PathForwardType direction,
        TrafficCollisionConfig config) =>
        BackOff(
            car,
            transform,
            bounds,
            reversing: direction == PathForwardType.Forward,
            config,
            achieveDistance: 0,
            config.DefaultReverseDuration);

    /// <summary>Backs up a car that got stuck while it was driving round an obstacle.</summary>
    internal static AvoidanceEventData StuckReverse(
        Entity car,
        in LocalTransform transform,
        in BoundsComponent bounds,
        TrafficCollisionConfig config) =>
        Reverse(car, bounds.BackwardPoint(transform.Position, transform.Forward) - transform.Forward * config.ReverseOnStuckDistance,
            config.ReverseOnStuckAchieve, config.ReverseOnStuckDuration);

    /// <summary>Sends the car to a point off its lane, beside or past the obstacle.</summary>
    internal static AvoidanceEventData Corner(Entity car, Vector3 point, TrafficCollisionConfig config) =>
        Move(car, point, config.LateralAvoidanceAchieveDistance, NoTimeLimit, VehicleBoundsPoint.SourcePosition);

    /// <summary>Sends the car back onto its lane.</summary>
    internal static AvoidanceEventData Return(Entity car, Vector3 point, TrafficCollisionConfig config) =>
        Move(car, point, config.ReturnTargetAchieveDistance, NoTimeLimit, VehicleBoundsPoint.ForwardPoint);

    /// <summary>Sends the car past what blocks its lane, to the point at which it is back on that lane.</summary>
    internal static AvoidanceEventData Past(Entity car, Vector3 point) =>
        Move(car, point, achieveDistance: 2, NoTimeLimit, VehicleBoundsPoint.SourcePosition) with { CustomProcess = false };

    /// <summary>Backs the car up to this point, so that it has room to swing out, or a car in front of it has.</summary>
    internal static AvoidanceEventData BackUp(Entity car, Vector3 point) =>
        Reverse(car, point, achieveDistance: 0, duration: 0) with { VehicleBoundsPoint = VehicleBoundsPoint.SourcePosition };

    internal static AvoidanceEventData ChangeLane(Entity car, int lane) =>
        new() { Entity = car, EventType = EventType.ChangeLane, CustomValue = lane };

    static AvoidanceEventData Reverse(Entity car, Vector3 destination, float achieveDistance, float duration) =>
        Move(car, destination, achieveDistance, duration, VehicleBoundsPoint.BackwardPoint) with { ReverseMovement = true };

    static AvoidanceEventData Move(Entity car, Vector3 destination, float achieveDistance, float duration, VehicleBoundsPoint point) =>
        new()
        {
            Entity = car,
            EventType = EventType.Avoidance,
            Destination = destination,
            CustomProcess = true,
            AchieveDistance = achieveDistance,
            CustomDuration = duration,
            VehicleBoundsPoint = point,
        };
}
