/*
 * Sends cars to a temporary target point in place of the next waypoint of their route, until they
 * reach it or their time is up. On each update, a parallel job visits the cars: Begin swaps the
 * waypoint on the first visit, each visit measures the distances and may extend the time limit,
 * and ReturnToPath puts the car back on its route at the end. TrafficCustomDestinationComponent
 * carries the progress from one update to the next. Begin leaves the car's path index alone,
 * because ReturnToPath finds the route again by it.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Drives cars that were sent to a point off their path, and then returns them to it.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class TrafficCustomDestinationSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        // The time limit is a point in world time, so it keeps running for a car that is left out
        // because of its TrafficSwitchTargetNodeRequestTag.
        cars = Entities.Query()
            .All<HasDriverTag, VehicleInputReader, BoundsComponent, LocalTransform>()
            .All<TrafficPathComponent, TrafficDestinationComponent, TrafficCustomDestinationComponent, SpeedComponent>()
            .None<TrafficSwitchTargetNodeRequestTag>();
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate() => cars.RunParallel(new CustomDestinationJob
    {
        Entities = Entities,
        EventQueue = Entities.Singleton<TrafficAvoidanceEventPlaybackSystem.Singleton>(),
        Graph = Entities.Singleton<PathGraphSystem.Singleton>(),
        Config = Entities.Singleton<TrafficCustomDestinationConfigReference>().Config,
        Ground = new FreeGround(Entities),
        Time = (float)World.Time.ElapsedTime,
        DeltaTime = World.Time.DeltaTime,
    });

    readonly struct CustomDestinationJob : IChunkJob
    {
        /// <summary>A target lies beside the car if the cosine of the angle to it is smaller.</summary>
        const float SidePointDotValue = 0.4f;

        /// <summary>Seconds that each stop adds to the time limit.</summary>
        const float IdleBonus = 1;
        /// <summary>
        /// Value of CustomDuration for a target without a time limit. Zero can't mean that, because
        /// it selects the default duration.
        /// </summary>
        const float NoLimit = -1;

        public required EntityManager Entities { get; init; }
        public required TrafficAvoidanceEventPlaybackSystem.Singleton EventQueue { get; init; }
        public required PathGraphSystem.Singleton Graph { get; init; }
        public required TrafficCustomDestinationConfig Config { get; init; }
        public required FreeGround Ground { get; init; }
        public required float Time { get; init; }
        public required float DeltaTime { get; init; }

        public void Execute(Chunk chunk)
        {
            var targets = chunk.Write<TrafficCustomDestinationComponent>();
            var destinations = chunk.Write<TrafficDestinationComponent>();
            var paths = chunk.Write<TrafficPathComponent>();
            var speeds = chunk.Write<SpeedComponent>();
            var inputs = chunk.Read<VehicleInputReader>();
            var bounds = chunk.Read<BoundsComponent>();
            var transforms = chunk.Read<LocalTransform>();
            // The query doesn't ask for this component, so the span may be empty. The cars of such
            // a chunk count as respecting obstacles.
            var obstacles = chunk.Read<TrafficObstacleComponent>();
            foreach (var i in chunk)
            {
                ref var target = ref targets[i];
                if (target.Passed)
                    continue;
                // Has to come before the arrival check, which needs the achieve distance and the
                // time limit that Begin fills in. A car that starts close enough arrives in the
                // same update.
                if (target.DestinationState == DestinationState.Default)
                    Begin(ref target, ref paths[i], ref speeds[i]);

                ref var destination = ref destinations[i];
                var measured = MeasuredPoint(target.VehicleBoundsPoint, transforms[i], bounds[i]);
                // The end of the path is still that of the normal route, while the waypoint is the
                // custom target. Both distances start at the measured point, which may be a
                // bumper.
                destination.DistanceToEndOfPath = Vector3.Distance(measured, destination.Destination);
                destination.DistanceToWaypoint = Vector3.Distance(measured, target.Destination);
                // A point at the car's side can't be reached by driving straight on, so the car
                // slows down to turn. The lower limit stays when the point is no longer beside the
                // car; this job replaces it only in ReturnToPath.
                if (destination.DistanceToWaypoint < Config.SidePointDistance && LiesBeside(target.Destination, transforms[i]))
                    speeds[i].LaneLimit = Config.SidePointSpeedLimit;
                PauseWhileStanding(ref target, inputs[i].Throttle);

                var ignoresObstacles = !obstacles.IsEmpty && obstacles[i].Ignore;
                // A reversing car has also arrived once it is past the point, or when it ignores
                // obstacles and can't back up any further. The ground behind it is searched only
                // if the cheaper tests fail.
                var arrived = destination.DistanceToWaypoint < target.AchieveDistance
                    || target.ReverseMovement
                        && (HasBackedPast(target.Destination, measured, transforms[i])
                            || ignoresObstacles && IsBlockedBehind(chunk.Entities[i], transforms[i], bounds[i], speeds[i]));
                // A timestamp of zero or less means no limit. Arrival wins if the time runs out in
                // the same update.
                if (!arrived && (target.DisableTimestamp <= 0 || Time < target.DisableTimestamp))
                    continue;
                target.DestinationState = arrived ? DestinationState.Achieved : DestinationState.Expired;
                ReturnToPath(chunk.Entities[i], transforms[i], measured, bounds[i], ref destination, ref paths[i], ref speeds[i]);
                // With CustomProcess, the tag stays on the car, although its state is already
                // Achieved or Expired and it is back on its path.
                if (!target.CustomProcess)
                    EventQueue.RemoveEventTag(chunk.Entities[i]);
            }
        }

        /// <summary>
        /// Runs once for each target, since it moves the state on from Default. A zero in the speed
        /// limit, achieve distance or duration stands for the configured default.
        /// </summary>
        void Begin(ref TrafficCustomDestinationComponent target, ref TrafficPathComponent path, ref SpeedComponent speed)
        {
            target.DestinationState = DestinationState.WaitingForAchieve;
            path.DestinationWayPoint = target.Destination;
            path.ForceTargetDirection = Vector3.Zero; // otherwise a car that is about to park would steer in its place's direction
            path.PathDirection = target.ReverseMovement ? PathForwardType.Backward : PathForwardType.Forward;
            speed.LaneLimit = target.CustomSpeedLimit == 0 ? Config.DefaultSpeedLimit : target.CustomSpeedLimit;
            // Stored in the component because Execute compares with it in later updates, when
            // Begin no longer runs.
            if (target.AchieveDistance == 0)
                target.AchieveDistance = Config.DefaultAchieveDistance;
            var duration = target.CustomDuration == 0 ? Config.DefaultDuration : target.CustomDuration;
            // Tested before the duration is used: with -1, the limit would lie one second in the
            // past and the target would expire at once. Otherwise, a duration of 15 at time 40
            // gives 55. If the default is zero too, the timestamp keeps the value it came with.
            if (target.CustomDuration == NoLimit)
                target.DisableTimestamp = 0;
            else if (duration != 0)
                target.DisableTimestamp = Time + duration;
        }

        /// <summary>
        /// A car that backs up to a point can be measured at its rear, so that it stops with the
        /// bumper there and not with its middle.
        /// </summary>
        static Vector3 MeasuredPoint(VehicleBoundsPoint point, in LocalTransform transform, in BoundsComponent bounds) => point switch
        {
            VehicleBoundsPoint.ForwardPoint => bounds.ForwardPoint(transform.Position, transform.Forward),
            VehicleBoundsPoint.BackwardPoint => bounds.BackwardPoint(transform.Position, transform.Forward),
            _ => transform.Position,
        };

        /// <summary>A car that missed the point by a metre would otherwise turn towards it until it stood across the street.</summary>
        static bool HasBackedPast(Vector3 target, Vector3 measured, in LocalTransform transform) =>
            Vector3.Dot(target - measured, transform.Forward) > 0;

        /// <summary>
        /// Only cars that ignore obstacles check this. Others wait until the one behind makes room, or until their time is up.
        /// </summary>
        bool IsBlockedBehind(Entity car, in LocalTransform transform, in BoundsComponent bounds, in SpeedComponent speed) =>
            TrailerOwnerComponent.TrailerOf(Entities, car) is { } trailer
                ? IsBlocked(car, Entities.Read<LocalTransform>(trailer), Entities.Read<BoundsComponent>(trailer), speed)
                : IsBlocked(car, transform, bounds, speed);

        /// <summary>
        /// For a car with a trailer, the line starts at the trailer's rear, but the speed is the
        /// car's. It is taken without its sign, so that the searched length grows with speed in
        /// reverse as well.
        /// </summary>
        bool IsBlocked(Entity car, in LocalTransform rear, in BoundsComponent bounds, in SpeedComponent speed) =>
            Ground.FindAhead(
                car,
                SteeredLine.Straight(BodyOnGround.Of(rear, bounds), backwards: true),
                rear.Position.Y,
                Reaction.LongestStop(BodyOnGround.Gap, speed.ValueAbs, DeltaTime)) != Entity.Null;

        /// <summary>
        /// With 0.4, beside means about 66 to 114 degrees from the car's forward direction, on
        /// either side. A point 3 m to the right and 1 m ahead gives 1 / 3.16 = 0.32 and counts;
        /// one straight behind gives 1 and doesn't. If the car stands exactly on the point, the
        /// direction is NaN and the result is false.
        /// </summary>
        bool LiesBeside(Vector3 target, in LocalTransform transform)
        {
            Vector3 toTarget = Vector3.Normalize(target - transform.Position), forward = transform.Forward;
            return Config.CheckSidePoint && Math.Abs(toTarget.X * forward.X + toTarget.Z * forward.Z) < SidePointDotValue;
        }

        /// <summary>Extends the time limit while the car is held up. A car that backs up gets no more time: nothing holds it up.</summary>
        void PauseWhileStanding(ref TrafficCustomDestinationComponent target, float throttle)
        {
            // Throttle ends the stop, so that the next one earns the bonus again. Targets without
            // a limit are passed over below: adding time to their zero would give them one.
            if (throttle != 0)
                target.Flags &= ~DestinationStateFlags.Idle;
            else if (target.DisableTimestamp > 0 && !target.ReverseMovement)
            {
                if (!target.Idle)
                    target.DisableTimestamp += IdleBonus;
                target.Flags |= DestinationStateFlags.Idle;
                // World time advances by the same amount, so the remaining time stands still. With
                // a limit of 20, a stop from 12 to 15 moves it to 20 + 1 + 3 = 24, which leaves 9
                // seconds instead of 8.
                target.DisableTimestamp += DeltaTime;
            }
        }

        /// <summary>
        /// Replaces everything that the custom target changed in the speed limit and distances. The
        /// caller has set the final state already, so a car without a street isn't tried again.
        /// </summary>
        void ReturnToPath(
            Entity car,
            in LocalTransform transform,
            Vector3 measured,
            in BoundsComponent bounds,
            ref TrafficDestinationComponent destination,
            ref TrafficPathComponent path,
            ref SpeedComponent speed)
        {
            var nodes = Graph.GetRouteNodes(path.CurrentGlobalPathIndex);
            if (nodes.IsEmpty)
                return; // The street has been removed, and the car will be, too.
            // FollowFromBeside updates the path and returns the index of the node whose speed
            // limit applies from here. It must run before the waypoint distance is taken below, or
            // that would still refer to the custom target.
            speed.LaneLimit = nodes[Course.FollowFromBeside(Graph, transform, bounds, ref path)].SpeedLimit;
            // A lane change that is still ahead comes first; without one, the car heads for the
            // last node of its route.
            destination.Destination =
                RouteLaneChange.IsAhead(Entities, Graph, car, path.CurrentGlobalPathIndex, transform.Position, out var laneChange)
                    ? laneChange
                    : nodes[^1].Position;
            destination.DistanceToEndOfPath = Vector3.Distance(measured, destination.Destination);
            destination.DistanceToWaypoint = Vector3.Distance(measured, path.DestinationWayPoint);
        }
    }
}
