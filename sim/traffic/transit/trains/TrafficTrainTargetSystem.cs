using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Leads every carriage of a train from waypoint to waypoint. Only the first one handles special nodes, such as stops.
/// </summary>
[CreatedOnRequest]
[RunsIn<LateInitGroup>]
public sealed class TrafficTrainTargetSystem : EntitySystem
{
    const float ReachedDistance = 1; // m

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
            hasNode,
            config.MaxDistanceFromPreviousLightSQ,
            config.MinDistanceToNewLight))
            return;
        destination.DistanceToWaypoint = Vector3.Distance(transform.Position, path.DestinationWayPoint);
        if (!HasReached(transform, path, destination.DistanceToWaypoint, vehicle.Speed.Value * World.Time.DeltaTime))
            return;
        if (path.LocalPathNodeIndex + 1 >= waypoints.Length)
        {
            vehicle.Arrive(hasNode, usesNode: isFirst && node.TrafficNodeType != TrafficNodeType.Default);
            return;
        }
        vehicle.PassWaypoint(waypoints);
        TrafficTargetUtils.TakeNextWaypoint(ref path, waypoints);
        destination.DistanceToWaypoint = Vector3.Distance(transform.Position, path.DestinationWayPoint);
    }

    static bool HasReached(in LocalTransform transform, in TrafficPathComponent path, float distance, float step)
    {
        if (distance < step)
            return true;
        var forward = path.PathDirection == PathForwardType.Backward ? -transform.Forward : transform.Forward;
        return distance < ReachedDistance && Vector3.Dot((path.DestinationWayPoint - transform.Position).Flat(), forward.Flat()) < 0;
    }
}
