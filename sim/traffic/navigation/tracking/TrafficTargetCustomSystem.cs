/*
 * Leads vehicles that carry their own TrafficDestinationSharedConfig along their paths and reports
 * when they arrive. Each update starts one job over the matching chunks. For each vehicle it
 * measures the distance to the path's end, then either handles the arrival or checks the next
 * waypoint. TurnLeadSystem writes two of these distances for long vehicles and has to run first,
 * or the job would work with the leads of the previous frame.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Does the work of <see cref="TrafficTargetSystem"/> for vehicles whose templates have their own distances, but without parking.
/// </summary>
[CreatedOnRequest]
[RunsIn<TrafficLateSimulationGroup>]
public sealed class TrafficTargetCustomSystem : EntitySystem
{
    Query vehicles = null!;

    protected override void OnCreate()
    {
        // Off leaves out vehicles whose achieved tag or node request is still switched on, so an
        // arrival isn't handled again while it is pending.
        vehicles = Entities.Query()
            .All<TrafficTag, HasDriverTag, TrafficTypeComponent, TrafficDestinationSharedConfig>()
            .All<LocalTransform, SpeedComponent, TrafficDestinationComponent, TrafficPathComponent>()
            .Present<TrafficNextTrafficNodeRequestTag>()
            .Off<TrafficAchievedTag, TrafficSwitchTargetNodeRequestTag>()
            .None<TrafficCustomDestinationComponent, TrafficNoTargetTag, TrafficChangingLaneEventTag>();
        RunsOnlyWith(vehicles);
        RunsOnlyWith<TrafficNodeResolverSystem.RuntimePathDataRef>();
    }

    protected override void OnUpdate() => vehicles.RunParallel(new TargetJob(Entities));

    readonly struct TargetJob(EntityManager entities) : IChunkJob
    {
        readonly PathGraphSystem.Singleton graph = entities.Singleton<PathGraphSystem.Singleton>();
        readonly TrafficDestinationConfig common = entities.Singleton<TrafficDestinationConfigReference>().Config;
        readonly bool changesLanes = entities.Singleton<TrafficGeneralSettingsReference>().Config.ChangeLaneSupport;

        public void Execute(Chunk chunk)
        {
            var vehicles = new TrackedVehicles(chunk);
            var distances = chunk.Read<TrafficDestinationSharedConfig>();
            foreach (var i in chunk)
            {
                // Track gets no index and reads the vehicle through this view, so the row must be
                // set before the call.
                vehicles.Current = i;
                Track(vehicles, distances[i]);
            }
        }

        void Track(in TrackedVehicles vehicle, in TrafficDestinationSharedConfig own)
        {
            var nodes = graph.GetRouteNodes(vehicle.Path.CurrentGlobalPathIndex);
            // Without nodes, nodes[^1] below would throw.
            if (nodes.IsEmpty)
                return;
            var isKnown = entities.TryRead(vehicle.Destination.DestinationNode, out TrafficNodeSettingsComponent node);
            var end = nodes[^1].Position;
            if (!vehicle.MeasureDistance(entities, end, isKnown, own.MaxDistanceFromPreviousLightSQ, own.MinDistanceToNewLight))
                return;
            if (HasArrived(vehicle, nodes, isKnown, node, own))
                vehicle.Arrive(isKnown, usesNode: node.TrafficNodeType != TrafficNodeType.Default);
            else
                FollowWaypoints(vehicle, nodes, own);
        }

        /// <summary>
        /// A path point counts as reached only on the last leg: with 5 nodes, LocalPathNodeIndex
        /// must be at least 4, so a lane that passes close to its own end doesn't count as
        /// finished. At a traffic node, distance alone decides, and a custom distance of 0 means
        /// that the vehicle's own applies. With other connection types, the vehicle just goes on
        /// following waypoints.
        /// </summary>
        static bool HasArrived(
            in TrackedVehicles vehicle,
            ReadOnlySpan<RouteNodeData> nodes,
            bool isKnown,
            in TrafficNodeSettingsComponent node,
            in TrafficDestinationSharedConfig own)
        {
            var distance = Vector3.Distance(vehicle.Transform.Position, vehicle.Destination.Destination);
            return vehicle.Destination.PathConnectionType switch
            {
                PathConnectionType.PathPoint =>
                    distance < own.MinDistanceToPathPointTarget && vehicle.Path.LocalPathNodeIndex >= nodes.Length - 1,
                PathConnectionType.TrafficNode =>
                    distance < (isKnown && node.CustomAchieveDistance != 0 ? node.CustomAchieveDistance : own.MinDistanceToTarget),
                _ => false,
            };
        }

        void FollowWaypoints(in TrackedVehicles vehicle, ReadOnlySpan<RouteNodeData> nodes, in TrafficDestinationSharedConfig own)
        {
            ref var path = ref vehicle.Path;
            var distance = Vector3.Distance(vehicle.Transform.Position, path.DestinationWayPoint);
            vehicle.Destination.DistanceToWaypoint = distance;
            var isMissed = TrafficTargetSystem.HasMissedWaypoint(vehicle, distance, common);
            // With the methods Cull and Backward, HasMissedWaypoint returns false but may have set
            // an achieved state itself. Such a vehicle must keep its waypoint.
            if (vehicle.HasAchieved)
                return;
            if (!isMissed && distance >= (vehicle.OnRails ? own.MinDistanceToTargetRailRouteNode : own.MinDistanceToTargetRouteNode))
                return;

            // Has to come before TakeNextWaypoint moves the path on, because the node just passed
            // decides whether a lane change is requested.
            ref readonly var passed = ref vehicle.PassWaypoint(nodes);
            ref readonly var lane = ref graph.GetPathData(path.CurrentGlobalPathIndex);
            if (changesLanes && lane.HasOption(PathOptions.HasCustomNode) && !passed.IsAvailable(vehicle.Type) && lane.ParallelCount > 0)
                vehicle.Achieve(AchieveState.ChangeLane);
            TrafficTargetUtils.TakeNextWaypoint(ref path, nodes);
        }
    }
}
