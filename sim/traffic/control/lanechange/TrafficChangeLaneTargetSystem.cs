/*
 * Follows cars through a lane change and sets ReachedTarget near the joining point, upon which
 * TrafficChangeLaneReachSystem moves them onto the new lane. Until then it also keeps
 * DistanceToEndOfPath current.
 */
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Notices when a car has reached its new lane, and ends the lane change if another system has sent the car elsewhere.</summary>
[CreatedOnRequest]
[RunsIn<TrafficLateSimulationGroup>]
public sealed class TrafficChangeLaneTargetSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<TrafficTag, LocalTransform, TrafficPathComponent, TrafficChangeLaneComponent>()
            .All<TrafficDestinationComponent, TrafficChangingLaneEventTag>();
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate() =>
        cars.RunParallel(new ChangeLaneJob(Entities, Entities.Singleton<TrafficChangeLaneConfigReference>().Config.AchieveDistanceSQ));

    readonly struct ChangeLaneJob(EntityManager entities, float achieveDistanceSq) : IChunkJob
    {
        public void Execute(Chunk chunk)
        {
            var transforms = chunk.Read<LocalTransform>();
            var paths = chunk.Read<TrafficPathComponent>();
            var laneChanges = chunk.Write<TrafficChangeLaneComponent>();
            var destinations = chunk.Write<TrafficDestinationComponent>();
            var changesLane = chunk.Enabled<TrafficChangingLaneEventTag>();
            foreach (var i in chunk)
            {
                // The flag stays set until Join clears it, so a car that rolls on past the point
                // still counts as arrived.
                if (laneChanges[i].ReachedTarget)
                    continue;
                // CalcTargetLaneObstacles writes the same vector to both fields, so an exact
                // comparison works: they differ only once one of them has been overwritten.
                if (paths[i].DestinationWayPoint != laneChanges[i].Destination)
                {
                    // ReachedTarget is still false here, so Join won't put the car on the lane it
                    // no longer heads for.
                    changesLane[i] = false;
                    continue;
                }
                var position = transforms[i].Position;
                var distanceSq = Vector3.DistanceSquared(position, destinations[i].Destination);
                // Without a destination node that has a LocalToWorld, the distance to the joining
                // point is used instead.
                destinations[i].DistanceToEndOfPath = entities.TryRead(destinations[i].DestinationNode, out LocalToWorld node)
                    ? Vector3.Distance(position, node.Position)
                    : MathF.Sqrt(distanceSq);
                // Both sides are squares: with a limit of 4, a car 1.9 away gives 3.61 and has
                // arrived, one 2 away hasn't.
                laneChanges[i].ReachedTarget = distanceSq < achieveDistanceSq;
            }
        }
    }
}
