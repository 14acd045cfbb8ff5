using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

public static class TramRailMovementUtils
{
    /// <summary>Metres per second. A slower vehicle doesn't slide back to its rail.</summary>
    const float LeastSpeedToSlideBack = 0.1f;

    /// <summary>Metres per second. A slower vehicle keeps its direction.</summary>
    const float LeastSpeedToTurn = 0.01f;

    /// <summary>Square of the distance between two waypoints, in metres, below which no direction follows from them.</summary>
    const float ShortestLineSquared = 0.0001f;

    /// <summary>
    /// Calculates the velocity and the rotation of a vehicle on the straight rail from its last waypoint to its next. A vehicle that has
    /// got beside the rail slides back to it while it drives.
    /// </summary>
    public static (Vector3 Velocity, Quaternion Rotation) CalculateRailMovement(
        in TrafficPathComponent path,
        in TrafficMovementComponent movement,
        in TrafficSettingsComponent settings,
        in TrafficObstacleComponent obstacle,
        in SpeedComponent speed,
        in LocalTransform transform,
        TrafficRailConfig config,
        float deltaTime,
        bool customDestination)
    {
        var isNew = float.IsNaN(path.PreviousDestination.X) || path.PreviousDestination == Vector3.Zero;
        var from = isNew ? transform.Position : path.PreviousDestination;
        // Paths begin in the middle of the lane. If the vehicle keeps to one side of the lane, a short line from there to its waypoint
        // would lead sideways.
        var shortestLineSquared = ShortestLineSquared + path.LateralOffset * path.LateralOffset;
        var direction = customDestination || Vector3.DistanceSquared(from, path.DestinationWayPoint) < shortestLineSquared
            ? Vector3.Transform(Vector3.UnitZ, movement.CurrentCalculatedRotation)
            : (path.DestinationWayPoint - from).Normalized() * (path.PathDirection == PathForwardType.Backward ? -1 : 1);
        var velocity = direction * speed.Value;
        if (obstacle.HasObstacle)
            return (velocity, transform.Rotation);

        if (speed.ValueAbs > LeastSpeedToSlideBack)
        {
            var toRail = from + direction * Vector3.Dot(transform.Position - from, direction) - transform.Position;
            if (toRail.Length() > config.MaxDistanceToRailLine)
                velocity += toRail.Normalized() * config.LateralSpeed;
        }
        if (speed.ValueAbs <= LeastSpeedToTurn)
            return (velocity, transform.Rotation);
        var alongRail = MathUtilMethods.LookRotationSafe(direction);
        return (velocity, settings.AdditionalSettings.HasFlag(TrafficAdditionalSettings.HasRailRotationLerp)
            ? Quaternion.Slerp(transform.Rotation, alongRail, config.RotationLerpSpeed * deltaTime)
            : alongRail);
    }
}
