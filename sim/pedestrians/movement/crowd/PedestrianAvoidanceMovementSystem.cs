using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Moves pedestrians in a crowd: each turns towards his target, as far as the others let him, and walks forward. Those who stand are only
/// pushed aside.
/// </summary>
[CreatedOnRequest]
[RunsIn<PedestrianFixedSimulationGroup>]
public sealed class PedestrianAvoidanceMovementSystem : EntitySystem
{
    Query people = null!;

    protected override void OnCreate()
    {
        people = Entities.Query()
            .All<PedestrianMovementSettings, AvoidanceSteeringData, DestinationComponent, NavAgentSteeringComponent>()
            .All<AliveTag, LocalTransform>()
            .None<CustomMovementTag, HasCollisionTag>();
        RunsOnlyWith<PedestrianSettingsReference>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate() => people.RunParallel(new MoveJob
    {
        Ground = new PathHeight(Entities, Entities.Singleton<PedestrianSettingsReference>().Config, World.Time.DeltaTime),
        DeltaTime = World.Time.DeltaTime,
    });

    struct MoveJob : IChunkJob
    {
        const float PushShare = 15; // share of the push that becomes speed, per second
        const float SteeringShare = 0.4f, MostSteering = 0.95f;
        const float StrongSteering = 0.5f, QuickTurn = 5;
        const float DefaultRotationSpeed = 15;
        const float LeastSpeedShare = 0.4f;

        /// <summary>Cosine of the angle from which pedestrians turn round over the side.</summary>
        const float Sidewards = 0;

        /// <summary>The same for somebody between two cars, who would turn to and fro if he turned over the side earlier.</summary>
        const float Backwards = -0.9999f;

        public PathHeight Ground;
        public float DeltaTime;

        public readonly void Execute(Chunk chunk)
        {
            var transforms = chunk.Write<LocalTransform>();
            var settings = chunk.Read<PedestrianMovementSettings>();
            var forces = chunk.Read<AvoidanceSteeringData>();
            var destinations = chunk.Read<DestinationComponent>();
            var steerings = chunk.Read<NavAgentSteeringComponent>();
            var progress = chunk.Read<WalkProgress>();
            foreach (var i in chunk)
            {
                var target = steerings[i].NextPlace(destinations[i].Value);
                var walk = settings[i].CurrentMovementSpeed > 0.1f && !progress[i].Stands
                    ? Walk(ref transforms[i], target, settings[i], forces[i].SteeringForce)
                    : Vector3.Zero;
                var push = forces[i].PushForce * (PushShare * DeltaTime);
                var position = transforms[i].Position + (push + walk) * DeltaTime;
                position.Y = MathF.Abs(forces[i].TargetY) > 0.001f ? forces[i].TargetY : Ground.Align(position, position, destinations[i]);
                transforms[i].Position = position;
            }
        }

        readonly Vector3 Walk(ref LocalTransform transform, Vector3 target, in PedestrianMovementSettings settings, Vector3 steering)
        {
            var offset = target - transform.Position;
            var wanted = offset.Flat().Normalized();
            var strength = steering.Length();
            if (strength > 0)
                wanted = Vector3.Lerp(wanted, steering / strength, MathF.Min(strength * SteeringShare, MostSteering)).Normalized();

            var rotationSpeed = settings.RotationSpeed > 0 ? settings.RotationSpeed : DefaultRotationSpeed;
            var isPressed = strength > StrongSteering;
            if (isPressed)
                rotationSpeed *= QuickTurn;
            var forward = transform.Forward;
            var turnsTo = TurnsTo(forward, wanted, isPressed ? Backwards : Sidewards);
            var turned = Vector3.Lerp(forward, turnsTo, rotationSpeed * DeltaTime).Flat().Normalized();
            if (turned != Vector3.Zero)
                forward = turned;
            transform.Rotation = FacingOnGround(forward);

            // PERF: Math.Clamp is slower here. The share of those who walk straight on is now just below and now just above 1.
            var speed = settings.CurrentMovementSpeed * MathF.Min(1, MathF.Max(LeastSpeedShare, Vector3.Dot(wanted, forward)));
            return (forward + new Vector3(0, offset.Normalized().Y, 0)) * speed;
        }

        /// <summary>PERF: does the same as <see cref="Rotations.Look(Vector3)"/> for a direction on the ground, but far faster.</summary>
        static Quaternion FacingOnGround(Vector3 direction)
        {
            // These are the sine and the cosine of half the angle from north. The larger one is calculated first, to lose no digits.
            if (direction.Z >= 0)
            {
                var cosine = MathF.Sqrt((1 + direction.Z) / 2);
                return new Quaternion(0, direction.X / (2 * cosine), 0, cosine);
            }
            var sine = MathF.CopySign(MathF.Sqrt((1 - direction.Z) / 2), direction.X);
            return new Quaternion(0, sine, 0, direction.X / (2 * sine));
        }

        /// <summary>
        /// Leads over the side if the pedestrian has to turn round. A step straight to the opposite direction would hardly turn him, so he
        /// would go on for a while.
        /// </summary>
        /// <param name="least">The cosine of the smallest angle that counts as turning round.</param>
        static Vector3 TurnsTo(Vector3 forward, Vector3 wanted, float least)
        {
            if (Vector3.Dot(forward, wanted) > least)
                return wanted;
            var right = forward.RightOnGround();
            return Vector3.Dot(right, wanted) < 0 ? -right : right;
        }
    }
}
