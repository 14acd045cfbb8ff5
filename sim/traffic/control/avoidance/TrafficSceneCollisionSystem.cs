using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Moves a car that pushes against something a little away from it, and then lets it try again.</summary>
[CreatedOnRequest]
[RunsIn<PreEarlyJobGroup>]
public sealed class TrafficSceneCollisionSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<HasDriverTag, TrafficTag, TrafficSceneStuckInfoComponent, TrafficObstacleComponent>()
            .All<TrafficPathComponent, BoundsComponent, VehicleInputReader, TrafficDestinationComponent>()
            .All<LocalTransform>()
            .None<TrafficPlayerControlTag, TrafficInitTag, TrafficCustomMovementTag>();
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate() => cars.RunParallel(new StartAvoidanceJob(
        Entities.Singleton<TrafficAvoidanceEventPlaybackSystem.Singleton>(),
        Entities.Singleton<TrafficCollisionConfigReference>().Config,
        (float)World.Time.ElapsedTime));

    readonly struct StartAvoidanceJob(TrafficAvoidanceEventPlaybackSystem.Singleton events, TrafficCollisionConfig config, float now)
        : IChunkJob
    {
        /// <summary>Metres from the end of its path within which a car never counts as stuck: it may wait at a stop line there.</summary>
        const float EndOfPath = 3;

        public void Execute(Chunk chunk)
        {
            var watches = chunk.Write<TrafficSceneStuckInfoComponent>();
            var obstacles = chunk.Write<TrafficObstacleComponent>();
            var transforms = chunk.Read<LocalTransform>();
            var bounds = chunk.Read<BoundsComponent>();
            var paths = chunk.Read<TrafficPathComponent>();
            var customDestinations = chunk.Read<TrafficCustomDestinationComponent>();
            var avoidances = chunk.Read<TrafficAvoidanceComponent>();
            foreach (var i in chunk)
            {
                var car = chunk.Entities[i];
                ref var watch = ref watches[i];
                if (watch.State == AvoidanceState.CollisionAvoidance)
                {
                    if (customDestinations.IsEmpty || !customDestinations[i].Passed)
                        continue;
                    watch.State = AvoidanceState.Default;
                    watch.NextTime = now + config.PostActivationDelay;
                    obstacles[i].IgnoreType = IgnoreType.None;
                    events.RemoveEventTag(car);
                }
                else if (MakesRoom(avoidances, i))
                    watch.SavedTimestamp = 0; // It may come back to where it set out, which doesn't mean that it hasn't moved.
                else if (CheckIfStuck(chunk, i, ref watch))
                {
                    watch.State = AvoidanceState.CollisionAvoidance;
                    obstacles[i].IgnoreType = IgnoreType.Collision;
                    events.AddEvent(AvoidanceEvents.BackOff(
                        car,
                        transforms[i],
                        bounds[i],
                        reversing: paths[i].PathDirection == Roads.PathForwardType.Forward,
                        config,
                        achieveDistance: 0,
                        config.DefaultReverseDuration));
                }
            }
        }

        /// <summary>
        /// A car that has made room for another one and touches something stays there. Otherwise it would drive back towards that one.
        /// </summary>
        static bool MakesRoom(ReadOnlySpan<TrafficAvoidanceComponent> avoidances, int i) =>
            !avoidances.IsEmpty && avoidances[i].State == AvoidanceState.CyclicObstacleAvoidance;

        bool CheckIfStuck(Chunk chunk, int i, ref TrafficSceneStuckInfoComponent watch)
        {
            var position = chunk.Read<LocalTransform>()[i].Position;
            var result = StuckWatch.Check(ref watch.SavedTimestamp, ref watch.SavedPosition, config, position,
                chunk.Read<VehicleInputReader>()[i].Throttle, chunk.Has<TrafficAreaAlignedTag>(), now);
            if (chunk.Read<TrafficDestinationComponent>()[i].DistanceToEndOfPath <= EndOfPath)
                result = StuckWatch.Result.Moves;
            if (watch.NextTime > now || result == StuckWatch.Result.Watching)
                return false;
            watch.SavedTimestamp = 0;
            watch.SavedPosition = position.To2DSpace();
            return result == StuckWatch.Result.Stuck;
        }
    }
}
