using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Lets cars that have backed up drive on. It runs before the system that sends cars to new destinations, because it has to notice first
/// that a car has arrived.
/// </summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
[RunsBefore<TrafficCustomDestinationSystem>]
public sealed class TrafficAvoidanceSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<HasDriverTag, TrafficObstacleComponent, TrafficAvoidanceComponent>()
            .None<TrafficChangingLaneEventTag>();
        RunsOnlyWith(cars);
        RunsOnlyWith<TrafficObstacleSystem.Singleton>();
    }

    protected override void OnUpdate() =>
        cars.RunParallel(new AvoidanceJob(Entities.Singleton<TrafficAvoidanceEventPlaybackSystem.Singleton>()));

    readonly struct AvoidanceJob(TrafficAvoidanceEventPlaybackSystem.Singleton events) : IChunkJob
    {
        public void Execute(Chunk chunk)
        {
            var avoidances = chunk.Write<TrafficAvoidanceComponent>();
            var obstacles = chunk.Write<TrafficObstacleComponent>();
            var customDestinations = chunk.Read<TrafficCustomDestinationComponent>();
            foreach (var i in chunk)
                if (avoidances[i].State == AvoidanceState.CyclicObstacleAvoidance
                    && !customDestinations.IsEmpty
                    && customDestinations[i].Passed)
                    BackUp.End(events, chunk.Entities[i], ref avoidances[i], ref obstacles[i]);
        }
    }
}
