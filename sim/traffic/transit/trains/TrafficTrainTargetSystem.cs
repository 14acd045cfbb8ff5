using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Leads every carriage of a train from waypoint to waypoint. Only the first one handles special nodes, such as stops, and waits for roads
/// that aren't loaded. The others follow it, also where the roads behind it have been unloaded again.
/// </summary>
[CreatedOnRequest]
[RunsIn<LateInitGroup>]
public sealed class TrafficTrainTargetSystem : EntitySystem
{
    Query carriages = null!;

    protected override void OnCreate()
    {
        carriages = Entities.Query()
            .All<TrafficTag, HasDriverTag, TrafficTypeComponent, LocalTransform>()
            .All<TrainTag, TrainComponent, SpeedComponent, TrafficDestinationComponent>()
            .All<TrafficPathComponent>()
            .Off<TrafficSwitchTargetNodeRequestTag>().Off<TrafficAchievedTag>()
            .Present<TrafficNextTrafficNodeRequestTag>()
            .None<TrafficCustomDestinationComponent, TrafficNoTargetTag>();
        RunsOnlyWith(carriages);
        RunsOnlyWith<TrafficNodeResolverSystem.RuntimePathDataRef>();
    }

    protected override void OnUpdate()
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        var config = Entities.Singleton<TrafficDestinationConfigReference>().Config;
        foreach (var chunk in carriages)
        {
            var vehicles = new TrackedVehicles(chunk);
            var trains = chunk.Read<TrainComponent>();
            foreach (var i in chunk)
            {
                vehicles.Current = i;
                Track(vehicles, trains[i].IsParent, graph, config);
            }
        }
    }

    void Track(in TrackedVehicles vehicle, bool isFirst, PathGraphSystem.Singleton graph, TrafficDestinationConfig config)
    {
        ref var destination = ref vehicle.Destination;
        ref var path = ref vehicle.Path;
        ref readonly var transform = ref vehicle.Transform;
        if (!graph.Exist(path.CurrentGlobalPathIndex))
            return;
        var waypoints = graph.GetRouteNodes(path.CurrentGlobalPathIndex);
        var hasNode = Entities.TryRead(destination.DestinationNode, out TrafficNodeSettingsComponent node);
        if (!vehicle.MeasureDistance(
            Entities,
            waypoints[^1].Position,
            hasNode || !isFirst,
            config.MaxDistanceFromPreviousLightSQ,
            config.MinDistanceToNewLight))
            return;
        destination.DistanceToWaypoint = Vector3.Distance(transform.Position, path.DestinationWayPoint);
        if (!HasReached(transform, path, waypoints, destination.DistanceToWaypoint, vehicle.Speed.Value * World.Time.DeltaTime))
            return;
        if (path.LocalPathNodeIndex + 1 >= waypoints.Length)
        {
            vehicle.Arrive(hasNode || !isFirst, usesNode: isFirst && node.TrafficNodeType != TrafficNodeType.Default);
            return;
        }
        vehicle.PassWaypoint(waypoints);
        TrafficTargetUtils.TakeNextWaypoint(ref path, waypoints);
        destination.DistanceToWaypoint = Vector3.Distance(transform.Position, path.DestinationWayPoint);
    }

    /// <summary>
    /// Whether the carriage is at its waypoint or beyond it. It may be far beyond if it had to wait for the roads ahead, as it needs some
    /// metres to brake.
    /// </summary>
    static bool HasReached(
        in LocalTransform transform,
        in TrafficPathComponent path,
        ReadOnlySpan<RouteNodeData> waypoints,
        float distance,
        float step)
    {
        var waypoint = Math.Clamp(path.LocalPathNodeIndex, 1, waypoints.Length - 1);
        var rail = waypoints[waypoint].Position - waypoints[waypoint - 1].Position;
        return distance < step || Vector3.Dot((path.DestinationWayPoint - transform.Position).Flat(), rail.Flat()) < 0;
    }
}
