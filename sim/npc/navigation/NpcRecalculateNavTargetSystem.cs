/*
 * Tests the line from each pedestrian to his next corner, or to the end of his way while he isn't
 * navigating, against the cars around him. FindCar picks the nearest car in the way, and NoteCar
 * decides whether that car calls for a path now. If it does, the job stores the car and the end of
 * the path and enables UpdateNavTargetTag. UpdateNavAgentTargetSystem runs later, accepts or drops
 * the request, and writes the LastUpdateTimestamp that NoteCar measures from.
 */
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Npc;

/// <summary>Finds cars on the straight line to a pedestrian's target, and requests a path round them.</summary>
[CreatedOnRequest]
[RunsIn<NavSimulationGroup>]
public sealed class NpcRecalculateNavTargetSystem : EntitySystem
{
    Query people = null!;

    protected override void OnCreate()
    {
        // Pedestrians whose request is still pending, or whose path is being planned, are left
        // out, so they don't ask twice.
        people = Entities.Query()
            .All<CircleColliderComponent, LocalTransform>().All<NavAgentComponent, NavAgentSteeringComponent>()
            .Off<UpdateNavTargetTag>()
            .None<IdleTag, AchievedNavTargetTag, CustomMovementTag, PathPlanning>();
        RunsOnlyWith<CarHashMapSystem.Singleton>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate() => people.RunParallel(new RecalcuteTargetJob
    {
        CarHashMap = Entities.Singleton<CarHashMapSystem.Singleton>().CarHashMap!,
        Config = Entities.Singleton<NavAgentConfigReference>().Config,
        Timestamp = (float)World.Time.ElapsedTime,
    });

    /// <summary>Whether a line segment touches a rotated box. A segment that starts inside counts.</summary>
    public static bool IntersectSegmentBox(Vector3 origin, Vector3 deltaDir, Vector3 boxPos, Quaternion boxRot, Vector3 extents)
    {
        // In the box's own axes, the box reaches from -extents to extents, and each axis can be
        // tested by itself.
        var toBox = Quaternion.Conjugate(boxRot);
        var start = Vector3.Transform(origin - boxPos, toBox);
        var offset = Vector3.Transform(deltaDir, toBox);
        var inverse = new Vector3(Inverse(offset.X), Inverse(offset.Y), Inverse(offset.Z));
        // These are the fractions of the segment at which it crosses the two faces of each axis.
        // From -5 with an offset of 10 and an extent of 1, they are 0.4 and 0.6.
        var one = (-extents - start) * inverse;
        var other = (extents - start) * inverse;
        var enter = Vector3.Min(one, other);
        var leave = Vector3.Max(one, other);
        var near = MathF.Max(enter.X, MathF.Max(enter.Y, enter.Z));
        var far = MathF.Min(leave.X, MathF.Min(leave.Y, leave.Z));
        // The segment is in the box only where it is between the faces on all three axes, from the
        // last entry to the first exit. The entry must come before the segment's end, and the exit
        // not before its start.
        return near < 1 && far >= MathF.Max(near, 0);
    }

    /// <summary>
    /// Moves the value away from zero, so that an axis without movement gives about 1,000,000 and
    /// not infinity, which would turn into NaN for a start exactly on a face.
    /// </summary>
    static float Inverse(float value) => 1 / (value < 0 ? value - 1e-6f : value + 1e-6f);

    struct RecalcuteTargetJob : IChunkJob
    {
        const float Margin = 0.01f; // metres

        public MultiMap<int, CarHashEntityComponent> CarHashMap;
        public NavAgentConfig Config;
        public float Timestamp;

        public readonly void Execute(Chunk chunk)
        {
            var colliders = chunk.Read<CircleColliderComponent>();
            var transforms = chunk.Read<LocalTransform>();
            var steerings = chunk.Read<NavAgentSteeringComponent>();
            var destinations = chunk.Read<DestinationComponent>();
            var navigations = chunk.Write<NavAgentComponent>();
            var isNavigating = chunk.Enabled<EnabledNavigationTag>();
            var asks = chunk.Enabled<UpdateNavTargetTag>();
            var avoidsLocally = chunk.Has<LocalAvoidanceAgentTag>();
            foreach (var i in chunk)
            {
                // Without a corner, SteeringTargetValue means nothing, so there is no line to
                // test.
                if (isNavigating[i] && !steerings[i].HasSteeringTarget)
                    continue;
                var target = isNavigating[i] ? steerings[i].SteeringTargetValue.Flat()
                    : destinations.IsEmpty ? navigations[i].PathEndPosition.Flat() : destinations[i].Value;
                // The order matters: NoteCar may overwrite LastObstaclePos, so it must run only
                // when a car was found.
                if (!FindCar(transforms[i].Position, target, colliders[i].Radius, out var car)
                    || !NoteCar(ref navigations[i], car, isNavigating[i], steerings[i].HasSteeringTarget, avoidsLocally))
                    continue;
                navigations[i].ObstacleEntity = car.Entity;
                // The line may have led only to the next corner, but the new path has to lead to
                // the destination. Without a destination, the end already stored is kept.
                if (!destinations.IsEmpty)
                    navigations[i].PathEndPosition = destinations[i].Value;
                asks[i] = true;
            }
        }

        /// <summary>Finds the nearest car on the line. All nine cells are searched, because a long car may belong to any of them.</summary>
        readonly bool FindCar(Vector3 position, Vector3 target, float radius, out CarHashEntityComponent nearest)
        {
            var origin = position.Flat();
            var offset = target - origin;
            // Starting at the limit lets one comparison drop both cars out of range and cars
            // farther away than the best so far.
            var nearestSq = Config.MaxDistanceToObstacleSQ;
            nearest = default;
            foreach (var key in GroundCells.Around(origin))
                foreach (ref readonly var car in CarHashMap[key])
                {
                    var place = car.Position.Flat();
                    var distanceSq = Vector3.DistanceSquared(origin, place);
                    // These cheap tests come before the box test. A car whose middle is behind the
                    // pedestrian is skipped, even if its box reaches past him.
                    if (distanceSq >= nearestSq
                        || Vector3.Dot(offset, place - origin) < 0
                        || MathF.Abs(position.Y - car.Position.Y) > Config.MaxHeightDiff)
                        continue;
                    // Growing the box by the pedestrian's radius lets him be treated as a point: a
                    // radius of 0.3 adds 0.31 to each side.
                    if (!IntersectSegmentBox(origin, offset, place, car.Rotation, car.BoundsExtents + new Vector3(radius + Margin)))
                        continue;
                    nearestSq = distanceSq;
                    nearest = car;
                }
            return nearest.Entity != Entity.Null;
        }

        /// <summary>
        /// Returns whether a path round the car has to be requested now. A pedestrian doesn't request a path round the same car in every
        /// frame.
        /// </summary>
        readonly bool NoteCar(
            ref NavAgentComponent navigation,
            in CarHashEntityComponent car,
            bool isNavigating,
            bool isSteered,
            bool avoidsLocally)
        {
            var isDue = Timestamp - navigation.LastUpdateTimestamp > Config.RecalcFrequency;
            // Another car, or a pedestrian who isn't navigating, asks at once. The same car asks
            // again only if he has a corner and the time has passed.
            if (!avoidsLocally)
                return car.Entity != navigation.ObstacleEntity || !isNavigating || isSteered && isDue;
            if (!isDue)
                return false;
            var place = car.Position.Flat();
            // The place is stored only once the threshold is passed, so slow movement adds up:
            // with the default of 0.25 metres, a car that creeps 0.1 between checks counts at the
            // third. Only places are compared, so another car standing elsewhere counts as moved
            // too.
            var hasMoved = Vector3.DistanceSquared(place, navigation.LastObstaclePos) > Config.ObstacleThresholdDistanceSQ;
            if (hasMoved)
                navigation.LastObstaclePos = place;
            return hasMoved || !isNavigating;
        }
    }
}
