using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Finds where vehicles join the lane beside their own, and makes them wait for it.</summary>
public static partial class TrafficChangeLaneUtils
{
    /// <summary>
    /// Finds the point of the target lane that lies <paramref name="changeOffset"/> metres ahead of the vehicle. Returns false if the lane
    /// ends before this point.
    /// </summary>
    /// <param name="sourceLocalNodeIndex">The waypoint behind the vehicle.</param>
    /// <param name="targetPathNodeIndex">The waypoint after the point.</param>
    public static bool GetTargetLanePositionAndIndex(PathGraphSystem.Singleton graph, Vector3 vehiclePosition, int sourcePathGlobalIndex,
        int targetPathGlobalIndex, int sourceLocalNodeIndex, float changeOffset, out int targetPathNodeIndex, out Vector3 destination)
    {
        var source = graph.GetRouteNodes(sourcePathGlobalIndex);
        var target = graph.GetRouteNodes(targetPathGlobalIndex);
        var passed = Math.Max(sourceLocalNodeIndex, 0);
        var distance = changeOffset + Vector3.Distance(vehiclePosition, source[passed].Position);
        // Lanes with the same number of waypoints run side by side. On others, the distance is measured from the start.
        var first = source.Length == target.Length ? passed : 0;
        if (first == 0)
            for (var i = 0; i < passed; i++)
                distance += Vector3.Distance(source[i].Position, source[i + 1].Position);

        for (var i = first; i < target.Length - 1; i++)
        {
            var length = Vector3.Distance(target[i].Position, target[i + 1].Position);
            if (length >= distance)
            {
                destination = target[i].Position + Vector3.Normalize(target[i + 1].Position - target[i].Position) * distance;
                targetPathNodeIndex = i + 1;
                return true;
            }
            distance -= length;
        }
        targetPathNodeIndex = 1;
        destination = Vector3.Zero;
        return false;
    }

    /// <summary>The faster the vehicle drives, the farther ahead it joins the lane.</summary>
    public static bool GetTargetLanePositionAndIndex(
        float vehicleSpeed,
        Vector3 vehiclePosition,
        PathGraphSystem.Singleton graph,
        TrafficChangeLaneConfig config,
        TrafficCommonSettingsConfigBlob common,
        int sourcePathGlobalIndex,
        int targetPathGlobalIndex,
        int sourceLocalNodeIndex,
        out int targetPathNodeIndex,
        out Vector3 destination)
    {
        var changeOffset =
            config.MinChangeLaneOffset + vehicleSpeed / common.DefaultLaneSpeed * (config.MaxChangeLaneOffset - config.MinChangeLaneOffset);
        return GetTargetLanePositionAndIndex(
            graph,
            vehiclePosition,
            sourcePathGlobalIndex,
            targetPathGlobalIndex,
            sourceLocalNodeIndex,
            changeOffset,
            out targetPathNodeIndex,
            out destination);
    }

    /// <summary>Sends the vehicle to the target lane, and returns where it joins. Changes nothing if the lane ends too soon.</summary>
    public static TrafficChangeLaneRequestedPositionComponent SetAndCreateChangeLaneRequest(
        EntityManager entities,
        int sourceLaneGlobalPathIndex,
        int changeLaneGlobalPathIndex,
        int sourceNodeNodeIndex,
        ref TrafficPathComponent path,
        ref TrafficDestinationComponent destination,
        in LocalTransform transform,
        Entity pathEntity,
        float vehicleSpeed,
        out bool found)
    {
        found = GetTargetLanePositionAndIndex(
            vehicleSpeed,
            transform.Position,
            entities.Singleton<PathGraphSystem.Singleton>(),
            entities.Singleton<TrafficChangeLaneConfigReference>().Config,
            entities.Singleton<TrafficCommonSettingsConfigBlobReference>().Reference,
            sourceLaneGlobalPathIndex,
            changeLaneGlobalPathIndex,
            sourceNodeNodeIndex,
            out var targetPathNodeIndex,
            out var joiningPoint);
        if (!found)
            return default;

        path.LocalPathNodeIndex = sourceNodeNodeIndex;
        path.CurrentGlobalPathIndex = sourceLaneGlobalPathIndex;
        path.PreviousDestination = path.DestinationWayPoint;
        path.DestinationWayPoint = joiningPoint;
        path.PathDirection = PathForwardType.Forward;
        path.Priority = WaitingPriority;
        path.ForceTargetDirection = Vector3.Zero;
        destination.Destination = joiningPoint;
        return new TrafficChangeLaneRequestedPositionComponent
        {
            Destination = joiningPoint,
            TargetPathKey = changeLaneGlobalPathIndex,
            TargetPathNodeIndex = targetPathNodeIndex,
            TargetSourceLaneEntity = pathEntity,
        };
    }

    /// <summary>Makes the vehicle stand until it can join the target lane. Returns false if that lane ends too soon.</summary>
    /// <param name="pathEntity">The node at which the target lane starts.</param>
    public static bool SetWaitForChangeLane(
        EntityManager entities,
        EntityCommandBuffer commands,
        int sourceLaneGlobalPathIndex,
        int changeLaneGlobalPathIndex,
        int sourceNodeNodeIndex,
        Entity vehicle,
        ref TrafficPathComponent path,
        ref TrafficDestinationComponent destination,
        ref TrafficStateComponent state,
        in LocalTransform transform,
        Entity pathEntity)
    {
        var request = SetAndCreateChangeLaneRequest(entities, sourceLaneGlobalPathIndex, changeLaneGlobalPathIndex, sourceNodeNodeIndex,
            ref path, ref destination, transform, pathEntity, entities.Read<SpeedComponent>(vehicle).Value, out var found);
        if (!found)
            return false;
        WaitFor(request, entities, commands, vehicle, ref state);
        return true;
    }

    /// <summary>Makes the vehicle stand until the requested place is free.</summary>
    internal static void WaitFor(
        in TrafficChangeLaneRequestedPositionComponent request,
        EntityManager entities,
        EntityCommandBuffer commands,
        Entity vehicle,
        ref TrafficStateComponent state)
    {
        commands.Add(vehicle, request);
        state.AddIdleState<TrafficWaitForChangeLaneTag>(entities, commands, vehicle, TrafficIdleState.WaitForChangeLane);
    }

    /// <summary>Lower than the priority of any path, so that vehicles that drive on their path go first.</summary>
    const int WaitingPriority = -2;
}
