using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>The direction and the length of a car's cast.</summary>
readonly record struct CastAim(Vector3 Direction, float Length)
{
    /// <summary>A car casts along its new lane once it is nearer than this to the place where it joins, in metres.</summary>
    const float MinChangeLaneRaycastDistance = 4;

    /// <summary>
    /// A car that backs up turns only little by little towards the point to which it is sent. So it casts straight behind it, and not at
    /// those who stand beside its way.
    /// </summary>
    internal static CastAim Of(Chunk chunk, int i, PathGraphSystem.Singleton graph, RaycastConfig config)
    {
        var position = chunk.Read<LocalTransform>()[i].Position;
        ref readonly var path = ref chunk.Read<TrafficPathComponent>()[i];
        ref readonly var speed = ref chunk.Read<SpeedComponent>()[i];
        var maxSpeed = chunk.Read<TrafficSettingsComponent>()[i].MaxSpeed;
        if (chunk.Enabled<TrafficChangingLaneEventTag>()[i] && chunk.Has<TrafficChangeLaneComponent>())
            return ChangingLane(graph, config, position, path, chunk.Read<TrafficChangeLaneComponent>()[i], speed, maxSpeed);
        if (chunk.Has<TrafficCustomDestinationComponent>())
            return path.PathDirection == PathForwardType.Backward
                ? new CastAim(-chunk.Read<LocalTransform>()[i].Forward, SpeedLength(config, speed, maxSpeed))
                : At(path.DestinationWayPoint, position, SpeedLength(config, speed, maxSpeed));
        return Along(graph, config, position, path, chunk.Read<TrafficDestinationComponent>()[i].DistanceToWaypoint, speed, maxSpeed,
            carLength: chunk.Read<BoundsComponent>()[i].Size.Z);
    }

    internal static CastAim Along(PathGraphSystem.Singleton graph, RaycastConfig config, Vector3 position, in TrafficPathComponent path,
        float distanceToWaypoint, in SpeedComponent speed, float maxSpeed, float carLength)
    {
        var looksPastWaypoint = distanceToWaypoint < carLength && path.PathDirection == PathForwardType.Forward;
        return At(looksPastWaypoint ? BehindWaypoint(graph, path, distanceToWaypoint, carLength) : path.DestinationWayPoint,
            position, SpeedLength(config, speed, maxSpeed));
    }

    internal static CastAim ChangingLane(
        PathGraphSystem.Singleton graph,
        RaycastConfig config,
        Vector3 position,
        in TrafficPathComponent path,
        in TrafficChangeLaneComponent laneChange,
        in SpeedComponent speed,
        float maxSpeed)
    {
        var distance = Vector3.Distance(position, laneChange.Destination);
        return distance > MinChangeLaneRaycastDistance
            ? At(path.DestinationWayPoint, position, distance)
            : At(
                graph.GetPathNodeData(laneChange.TargetPathGlobalIndex, laneChange.TargetLocalNodeIndex).Position,
                position,
                SpeedLength(config, speed, maxSpeed));
    }

    static CastAim At(Vector3 point, Vector3 position, float length) => new((point - position).Normalized(), length);

    static float SpeedLength(RaycastConfig config, in SpeedComponent speed, float maxSpeed) =>
        config.MinRayLength + speed.Value / maxSpeed * (config.MaxRayLength - config.MinRayLength);

    /// <summary>
    /// Returns the waypoint after the one to which the car drives. If that is at least a car length away, returns the one after it.
    /// </summary>
    static Vector3 BehindWaypoint(PathGraphSystem.Singleton graph, in TrafficPathComponent path, float distanceToWaypoint, float carLength)
    {
        var nodes = graph.GetRouteNodes(path.CurrentGlobalPathIndex);
        int current = path.LocalPathNodeIndex, next = Ahead(1, nodes.Length);
        if (next > 0 && distanceToWaypoint + Vector3.Distance(nodes[next].Position, nodes[next - 1].Position) >= carLength)
            next = Ahead(2, nodes.Length);
        return nodes[next].Position;

        int Ahead(int count, int end) => Math.Max(current, Math.Min(current + count, end - 1));
    }
}
