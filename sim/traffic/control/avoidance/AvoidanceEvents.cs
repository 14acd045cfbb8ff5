using static Streethaul.Sim.Traffic.TrafficAvoidanceEventPlaybackSystem;

namespace Streethaul.Sim.Traffic;

/// <summary>Every move that gets a car out of trouble, as the event that asks for it.</summary>
static class AvoidanceEvents
{
    const float NoTimeLimit = -1;

    /// <summary>Out of the way of a car that waits for this one.</summary>
    internal static AvoidanceEventData CyclicReverse(Entity car, Vector3 destination, TrafficAvoidanceConfig config) =>
        Reverse(car, destination, config.CustomAchieveDistance, duration: 0);

    /// <summary>A short way away from what the car has run into: back, or ahead for one that was driving backwards.</summary>
    internal static AvoidanceEventData BackOff(
        Entity car,
        in LocalTransform transform,
        in BoundsComponent bounds,
        bool reversing,
        TrafficCollisionConfig config,
        float achieveDistance,
        float duration)
    {
        float way = bounds.Extents.Z + bounds.Extents.X + config.DefaultReverseDistance;
        return Move(car, transform.Position - transform.Forward * (reversing ? way : -way), achieveDistance, duration,
            reversing ? VehicleBoundsPoint.BackwardPoint : VehicleBoundsPoint.ForwardPoint) with
        { ReverseMovement = reversing };
    }

    /// <summary>Stuck in the middle of another move.</summary>
    internal static AvoidanceEventData StuckReverse(
        Entity car,
        in LocalTransform transform,
        in BoundsComponent bounds,
        TrafficCollisionConfig config) =>
        Reverse(car, bounds.BackwardPoint(transform.Position, transform.Forward) - transform.Forward * config.ReverseOnStuckDistance,
            config.ReverseOnStuckAchieve, config.ReverseOnStuckDuration);

    /// <summary>To a point beside the obstacle.</summary>
    internal static AvoidanceEventData Corner(Entity car, Vector3 point, TrafficCollisionConfig config) =>
        Move(car, point, config.LateralAvoidanceAchieveDistance, NoTimeLimit, VehicleBoundsPoint.SourcePosition);

    /// <summary>Back onto the lane.</summary>
    internal static AvoidanceEventData Return(Entity car, Vector3 point, TrafficCollisionConfig config) =>
        Move(car, point, config.ReturnTargetAchieveDistance, NoTimeLimit, VehicleBoundsPoint.ForwardPoint);

    /// <summary>Sends a car past an abandoned vehicle, to the point at which it is back on its lane.</summary>
    internal static AvoidanceEventData Past(Entity car, Vector3 point) =>
        Move(car, point, achieveDistance: 2, NoTimeLimit, VehicleBoundsPoint.SourcePosition) with { CustomProcess = false };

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
