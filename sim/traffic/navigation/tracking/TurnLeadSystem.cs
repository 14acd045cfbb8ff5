using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Checks where the lane of each long vehicle bends, and sets how early the vehicle steers for the next waypoint. Behind the bend, leads it
/// back to its lane.
/// </summary>
[RunsIn<TrafficLateSimulationGroup>]
[RunsBefore<TrafficTargetCustomSystem>]
public sealed class TurnLeadSystem : EntitySystem
{
    /// <summary>Metres ahead at which the bend is checked. More than any lead, so that the bend is known in time.</summary>
    const float LookAheadDistance = 12;

    /// <summary>Degrees to the right above which the lane counts as a right bend.</summary>
    const float LeastBend = 10;

    Query vehicles = null!;

    protected override void OnCreate()
    {
        vehicles = Entities.Query()
            .All<TurnLead, TrafficDestinationSharedConfig, LocalTransform>()
            .All<TrafficDestinationComponent, TrafficPathComponent, HasDriverTag>();
        RunsOnlyWith(vehicles);
        RunsOnlyWith<TrafficNodeResolverSystem.RuntimePathDataRef>();
    }

    protected override void OnUpdate() => vehicles.RunParallel(new LeadJob(Entities.Singleton<PathGraphSystem.Singleton>()));

    readonly struct LeadJob(PathGraphSystem.Singleton graph) : IChunkJob
    {
        public void Execute(Chunk chunk)
        {
            var leads = chunk.Read<TurnLead>();
            var transforms = chunk.Read<LocalTransform>();
            var destinations = chunk.Read<TrafficDestinationComponent>();
            var paths = chunk.Write<TrafficPathComponent>();
            var distances = chunk.Write<TrafficDestinationSharedConfig>();
            foreach (var i in chunk)
            {
                var forward = transforms[i].Forward;
                var bendsRight = Angles.Turn(
                    forward,
                    DirectionAhead(transforms[i].Position, forward, paths[i], destinations[i].NextGlobalPathIndex)) > LeastBend;
                var lead = bendsRight ? leads[i].Right : leads[i].Left;
                distances[i].MinDistanceToTarget = distances[i].MinDistanceToTargetRouteNode = lead;
                paths[i].ForceTargetDirection = DirectionToLane(transforms[i].Position, paths[i], lead);
            }
        }

        /// <summary>
        /// Returns the direction to the point of the lane that lies <paramref name="lead"/> metres ahead, or zero if the next waypoint is
        /// nearer. A vehicle that steered straight for a distant waypoint would stay beside its lane up to there, in the way of oncoming
        /// cars.
        /// </summary>
        Vector3 DirectionToLane(Vector3 position, in TrafficPathComponent path, float lead)
        {
            var lane = graph.GetRouteNodes(path.CurrentGlobalPathIndex);
            var next = path.LocalPathNodeIndex;
            if (next < 1 || next >= lane.Length || path.PathDirection == PathForwardType.Backward)
                return Vector3.Zero;
            var (start, end) = (lane[next - 1].Position, lane[next].Position);
            var along = (end - start).Normalized();
            var toEnd = Vector3.Dot(end - position, along);
            var leavesLane = path.DestinationWayPoint != end;
            return leavesLane || toEnd <= lead || toEnd > Vector3.Distance(start, end) + lead
                ? Vector3.Zero
                : (end - (toEnd - lead) * along - position).Normalized();
        }

        /// <summary>Direction of the lane, or of the one after it, at the distance <see cref="LookAheadDistance"/>.</summary>
        Vector3 DirectionAhead(Vector3 position, Vector3 direction, in TrafficPathComponent path, int nextPath)
        {
            if (!Follow(graph.GetRouteNodes(path.CurrentGlobalPathIndex), path.LocalPathNodeIndex, position, ref direction)
                && nextPath != -1)
                Follow(graph.GetRouteNodes(nextPath), 1, position, ref direction);
            return direction;
        }

        /// <returns>Whether the lane reaches farther than <see cref="LookAheadDistance"/>.</returns>
        static bool Follow(ReadOnlySpan<RouteNodeData> lane, int next, Vector3 position, ref Vector3 direction)
        {
            for (var i = Math.Max(next, 1); i < lane.Length; i++)
            {
                direction = lane[i].Position - lane[i - 1].Position;
                if (Vector3.DistanceSquared(position, lane[i].Position) > LookAheadDistance * LookAheadDistance)
                    return true;
            }
            return false;
        }
    }
}
