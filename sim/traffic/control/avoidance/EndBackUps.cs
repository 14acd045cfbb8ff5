/*
 * Checks cars in the back-up state in parallel and hands those that have passed their custom
 * destination to BackUp.End, which resets what BackUp.Begin set and removes the event tag.
 */
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Lets cars that have backed up drive on.</summary>
sealed class EndBackUps(EntityManager entities)
{
    readonly Query cars = entities.Query()
        .All<HasDriverTag, TrafficObstacleComponent, TrafficAvoidanceComponent, TrafficCustomDestinationComponent>()
        .None<TrafficChangingLaneEventTag>();

    internal void Run()
    {
        if (!cars.IsEmpty)
            cars.RunParallel(new Job(entities.Singleton<TrafficAvoidanceEventPlaybackSystem.Singleton>()));
    }

    readonly struct Job(TrafficAvoidanceEventPlaybackSystem.Singleton events) : IChunkJob
    {
        public void Execute(Chunk chunk)
        {
            var avoidances = chunk.Write<TrafficAvoidanceComponent>();
            var obstacles = chunk.Write<TrafficObstacleComponent>();
            var customDestinations = chunk.Read<TrafficCustomDestinationComponent>();
            // A passed destination alone isn't enough: cars in other avoidance states keep their
            // state and tag. End sets the state to Default, so the next run skips the car.
            foreach (var i in chunk)
                if (avoidances[i].State == AvoidanceState.CyclicObstacleAvoidance && customDestinations[i].Passed)
                    BackUp.End(events, chunk.Entities[i], ref avoidances[i], ref obstacles[i]);
        }
    }
}
