/*
 * Walks people towards their next place, leaving out those with a custom movement, custom
 * locomotion or collision tag. Each update hands the settings, the ground heights and the frame
 * time to MoveJob, which runs over the chunks in parallel. For each person it finds the offset to
 * the next place, turns him, and then moves him by a step whose height PathHeight settles. The
 * turn has to come first, because somebody without a steering target steps in the direction he
 * faces afterwards.
 */
using Streethaul.Sim.Culling;
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Moves pedestrians in cities without crowd avoidance. Each turns towards his target and walks forward. On a planned path, he goes
/// straight to the next corner instead. Those who stand also turn.
/// </summary>
[CreatedOnRequest]
[RunsIn<PreEarlyJobGroup>]
[RunsAfter<HashMapGroup>]
public sealed class PedestrianMovementSystem : EntitySystem
{
    Query people = null!;

    protected override void OnCreate()
    {
        people = Entities.Query()
            .All<AliveTag, LocalTransform, PedestrianMovementSettings>()
            .All<DestinationComponent, DestinationDistanceComponent, NavAgentSteeringComponent>()
            .None<CustomMovementTag, CustomLocomotionTag, HasCollisionTag>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        var settings = Entities.Singleton<PedestrianSettingsReference>().Config;
        people.RunParallel(new MoveJob
        {
            Settings = settings,
            Ground = new PathHeight(Entities, settings, World.Time.DeltaTime),
            DeltaTime = World.Time.DeltaTime,
        });
    }

    struct MoveJob : IChunkJob
    {
        const float CornerDistance = 0.12f; // metres
        /// <summary>
        /// At 1.4 m/s this gives 0.5 * 1.96 = 0.98 square metres, so the quicker turn starts about
        /// 1 m from the destination.
        /// </summary>
        const float NearTarget = 0.5f; // square seconds; times the squared speed, it gives a squared distance
        /// <summary>
        /// Met when the target lies within about 12 degrees of straight left or right.
        /// </summary>
        const float Beside = 0.2f; // cosine
        const float QuickTurn = 2.5f;

        public PedestrianSettings Settings;
        public PathHeight Ground;
        public float DeltaTime;

        public readonly void Execute(Chunk chunk)
        {
            var transforms = chunk.Write<LocalTransform>();
            var settings = chunk.Read<PedestrianMovementSettings>();
            var destinations = chunk.Read<DestinationComponent>();
            var distances = chunk.Read<DestinationDistanceComponent>();
            var steerings = chunk.Read<NavAgentSteeringComponent>();
            var progress = chunk.Read<WalkProgress>();
            var isNavigating = chunk.Enabled<EnabledNavigationTag>();
            var isInView = chunk.Enabled<InViewOfCameraTag>();
            foreach (var i in chunk)
            {
                // While the tag is off, a corner may be left over from the last path.
                var steering = isNavigating[i] ? steerings[i] : default;
                var offset = steering.NextPlace(destinations[i].Value) - transforms[i].Position;
                // With both settings on, people out of view snap to their direction; with
                // LerpRotation off, everybody does.
                var turnsSmoothly = Settings.LerpRotation && (!Settings.LerpRotationInView || isInView[i]);
                Turn(ref transforms[i], offset.Normalized(), settings[i], distances[i].DestinationDistanceSQ, turnsSmoothly);
                // Checked after the turn, so that somebody who pauses or waits still turns towards
                // his next place.
                if (settings[i].CurrentMovementSpeed <= 0 || progress[i].Stands)
                    continue;
                var start = transforms[i].Position;
                var step = Step(offset, transforms[i].Forward, settings[i].CurrentMovementSpeed * DeltaTime, steering.HasSteeringTarget);
                var position = start + step;
                // Replaces the height that the step gave, which only enters as part of the
                // position.
                position.Y = Ground.Align(position, start, destinations[i]);
                transforms[i].Position = position;
            }
        }

        readonly void Turn(
            ref LocalTransform transform,
            Vector3 direction,
            in PedestrianMovementSettings settings,
            float distanceSq,
            bool turnsSmoothly)
        {
            var wanted = Rotations.Look(direction.Flat());
            if (turnsSmoothly)
            {
                var share = settings.RotationSpeed * DeltaTime;
                // Without a quicker turn, a pedestrian who passes beside his target would circle round it.
                var passes = distanceSq < NearTarget * settings.CurrentMovementSpeedSQ
                    && MathF.Abs(Vector3.Dot(direction, transform.Forward)) <= Beside;
                if (passes)
                    share *= QuickTurn;
                wanted = Quaternion.Slerp(transform.Rotation, wanted, share);
            }
            transform.Rotation = wanted;
        }

        static Vector3 Step(Vector3 offset, Vector3 forward, float length, bool isSteered)
        {
            var distance = offset.Flat().Length();
            // Lands exactly on a corner that is near or would be overshot. With a step of 0.05 m
            // and a corner 0.1 m away, he moves the whole 0.1 m.
            if (isSteered && (distance <= CornerDistance || distance < length))
                return offset;
            var direction = offset.Normalized();
            // A steered walker heads straight for the corner even while he is still turning;
            // others follow their forward direction and so walk a curve.
            return ((isSteered ? direction : forward) + new Vector3(0, direction.Y, 0)) * length;
        }
    }
}
