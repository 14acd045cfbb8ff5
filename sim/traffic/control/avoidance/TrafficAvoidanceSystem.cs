using Streethaul.Sim.Roads;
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

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<HasDriverTag, TrafficObstacleComponent, TrafficAvoidanceComponent>()
            .None<TrafficChangingLaneEventTag>();
        RunsOnlyWith(cars);
        RunsOnlyWith<TrafficObstacleSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        var events = Entities.Singleton<TrafficAvoidanceEventPlaybackSystem.Singleton>();
        cars.RunParallel(new AvoidanceJob(events, new CyclicObstacles(Entities, Entities.Singleton<PathGraphSystem.Singleton>(),
            Entities.Singleton<TrafficObstacleSystem.Singleton>(), Entities.Singleton<TrafficAvoidanceConfigReference>().Config, events,
            (float)World.Time.ElapsedTime)));
    }

    readonly struct AvoidanceJob(TrafficAvoidanceEventPlaybackSystem.Singleton events, CyclicObstacles cyclicObstacles) : IChunkJob
    {
        public void Execute(Chunk chunk)
        {
            var avoidances = chunk.Write<TrafficAvoidanceComponent>();
            var obstacles = chunk.Write<TrafficObstacleComponent>();
            var customDestinations = chunk.Read<TrafficCustomDestinationComponent>();
            var stuck = chunk.Read<TrafficStuckInfoComponent>();
            var casts = chunk.Read<TrafficRaycastObstacleComponent>();
            foreach (var i in chunk)
            {
                ref var state = ref avoidances[i].State;
                if (state == AvoidanceState.Default)
                {
                    if (!cyclicObstacles.MayWait(obstacles[i], casts.IsEmpty ? Entity.Null : casts[i].ObstacleEntity))
                        continue;
                    if (!cyclicObstacles.BackUp(chunk.Entities[i], ref obstacles[i], ref avoidances[i]) && !stuck.IsEmpty)
                        cyclicObstacles.CloseUp(chunk.Entities[i], obstacles[i], stuck[i].SavedTimestamp, ref avoidances[i]);
                }
                else if (state == AvoidanceState.CyclicObstacleAvoidance && !customDestinations.IsEmpty && customDestinations[i].Passed)
                {
                    events.RemoveEventTag(chunk.Entities[i]);
                    obstacles[i].IgnoreType = IgnoreType.None;
                    state = AvoidanceState.Default;
                }
            }
        }
    }
}
