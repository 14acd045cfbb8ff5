using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Calculates a train's movement along the rails. Used by all systems that move trains.</summary>
public static class TrainMovementUtils
{
    const float LeastSpeedToTurn = 0.01f; // m/s

    /// <summary>
    /// Calculates where the vehicle is after a step. Returns false, and the old position, if its path and the next one end first.
    /// </summary>
    public static bool Calculate(
        PathGraphSystem.Singleton graph,
        in TrafficPathComponent trafficPathComponent,
        in TrafficDestinationComponent trafficDestinationComponent,
        in TrafficSettingsComponent trafficSettingsComponent,
        in SpeedComponent speedComponent,
        in LocalTransform transform,
        TrafficRailConfig trafficRailConfig,
        float deltaTime,
        out Vector3 nextPos,
        out Quaternion newRotation)
    {
        var path = trafficPathComponent.CurrentGlobalPathIndex;
        var source = trafficPathComponent.SourceLocalNodeIndex;
        var start = graph.GetPathNodeData(path, source).Position;
        var end = graph.GetPathNodeData(path, source + 1).Position;
        var toEnd = end - transform.Position;
        var facing = Vector3.Dot(toEnd, transform.Forward);
        var step = speedComponent.Value * deltaTime;
        var rest = toEnd.Flat().Length();
        nextPos = transform.Position;
        newRotation = transform.Rotation;
        Vector3 direction;
        if (facing > 0 && rest >= step)
        {
            // Measured back from the segment's end, so that a vehicle beside the rail gets onto it.
            direction = (end - start).Normalized();
            nextPos = end - direction * (rest - step);
        }
        else
        {
            // A scene object's body is ahead of its entity, so it may pass the segment's end before the entity switches to the next one.
            var exceed = facing < 0 ? step + rest : step - rest;
            if (!CalcInternal(path, trafficPathComponent.LocalPathNodeIndex, graph, ref exceed, ref nextPos, out direction))
            {
                var next = trafficDestinationComponent.NextGlobalPathIndex;
                if (!graph.Exist(next) || !CalcInternal(next, 0, graph, ref exceed, ref nextPos, out direction))
                    return false;
            }
        }
        if (speedComponent.ValueAbs <= LeastSpeedToTurn || direction == Vector3.Zero)
            return true;
        var alongRail = MathUtilMethods.LookRotationSafe(direction);
        newRotation = trafficSettingsComponent.AdditionalSettings.HasFlag(TrafficAdditionalSettings.HasRailRotationLerp)
            ? Quaternion.Slerp(transform.Rotation, alongRail, trafficRailConfig.TrainRotationLerpSpeed * deltaTime)
            : alongRail;
        return true;
    }

    /// <summary>
    /// Finds the point at a distance from one of the path's waypoints. If the path is shorter, returns false, and reduces the distance by
    /// the path's length.
    /// </summary>
    public static bool CalcInternal(
        int pathIndex,
        int nodeIndex,
        PathGraphSystem.Singleton graph,
        ref float exceedDistance,
        ref Vector3 nextPos,
        out Vector3 movingForwardDirection)
    {
        movingForwardDirection = default;
        var waypoints = graph.GetRouteNodes(pathIndex);
        for (var i = nodeIndex; i + 1 < waypoints.Length; i++)
        {
            var offset = waypoints[i + 1].Position - waypoints[i].Position;
            var length = offset.Length();
            if (exceedDistance < length)
            {
                movingForwardDirection = offset.Normalized();
                nextPos = waypoints[i].Position + movingForwardDirection * exceedDistance;
                return true;
            }
            exceedDistance -= length;
        }
        return false;
    }
}
