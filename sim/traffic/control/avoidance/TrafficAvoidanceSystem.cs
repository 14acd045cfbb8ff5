using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Separates cars that wait for each other; it doesn't drive them round other obstacles. It runs before the system that
/// sends cars to new destinations, because it has to notice first that a car has arrived.
/// </summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
[RunsBefore<TrafficCustomDestinationSystem>]
public sealed class TrafficAvoidanceSystem : EntitySystem
{
    Query cars = null!;
    WaitingRings rings = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<HasDriverTag, TrafficObstacleComponent, TrafficAvoidanceComponent>()
            .None<TrafficChangingLaneEventTag>();
        rings = new WaitingRings(World);
        RunsOnlyWith(cars);
        RunsOnlyWith<TrafficObstacleSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        cars.RunParallel(new AvoidanceJob(Entities.Singleton<TrafficAvoidanceEventPlaybackSystem.Singleton>()));
        rings.Update(World.Time);
    }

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
