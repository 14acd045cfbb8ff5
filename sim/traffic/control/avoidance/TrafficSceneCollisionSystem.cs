/*
 * Finds driven traffic cars whose throttle is applied while their position hardly changes, and
 * starts a backing-up move for them. A job runs over the chunks in parallel and keeps each car's
 * measurement, a start time and a position, in TrafficSceneStuckInfoComponent between frames.
 * StuckWatch judges that measurement. For a stuck car, the move goes to BackUp together with the
 * event queue, because a job can't add components itself.
 */
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Backs a car up that gives throttle and doesn't move, and then lets it try again.</summary>
[CreatedOnRequest]
[RunsIn<PreEarlyJobGroup>]
public sealed class TrafficSceneCollisionSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<HasDriverTag, TrafficTag, TrafficSceneStuckInfoComponent>()
            .All<TrafficAvoidanceComponent, TrafficObstacleComponent>()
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
            var avoidances = chunk.Write<TrafficAvoidanceComponent>();
            foreach (var i in chunk)
            {
                ref var watch = ref watches[i];
                if (avoidances[i].State == AvoidanceState.CyclicObstacleAvoidance)
                {
                    // The car may come back to where it set out, which doesn't mean that it hasn't moved.
                    watch.SavedTimestamp = 0;
                    // This moves on in each frame of the state, so the delay counts from its last
                    // frame. If that is at 10 s and the delay is 4 s, the car can't count as stuck
                    // before 14 s.
                    watch.NextTime = now + config.PostActivationDelay;
                    continue;
                }
                // The mark set below lasts until the next check, or through the whole cyclic
                // state, which skips this line.
                watch.State = AvoidanceState.Default;
                if (!CheckIfStuck(chunk, i, ref watch))
                    continue;
                watch.State = AvoidanceState.CollisionAvoidance;
                var move = AvoidanceEvents.TryAgain(chunk.Entities[i], transforms[i], bounds[i], paths[i].PathDirection, config);
                BackUp.Begin(events, move, BackUpReason.GetsNowhere, ref avoidances[i], ref obstacles[i]);
            }
        }

        bool CheckIfStuck(Chunk chunk, int i, ref TrafficSceneStuckInfoComponent watch)
        {
            if (chunk.Read<TrafficDestinationComponent>()[i].DistanceToEndOfPath <= EndOfPath)
            {
                // Zero means that no measurement is running. If the old one were kept, the wait at
                // the line would count as time stuck once the distance grew again.
                watch.SavedTimestamp = 0;
                return false;
            }
            // A true result also clears the timestamp, so the next check measures from a new time
            // and position.
            return StuckWatch.IsStuck(
                ref watch.SavedTimestamp,
                ref watch.SavedPosition,
                watch.NextTime,
                config,
                chunk.Read<LocalTransform>()[i].Position,
                chunk.Read<VehicleInputReader>()[i].Throttle,
                chunk.Has<TrafficAreaAlignedTag>(),
                now);
        }
    }
}
