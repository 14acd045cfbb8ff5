using Streethaul.Sim.Npc;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Keeps pedestrians off the ground that a car or somebody else covers, in every city and whatever has moved them. It runs after all
/// systems that move them, so that these needn't know about others. Since it knows how far each of them got, it also moves their legs.
/// </summary>
[RunsIn<BeforeTransformGroup>]
public sealed class StepAsideSystem : EntitySystem
{
    static readonly MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent> nobody = new();

    Query people = null!;

    protected override void OnCreate()
    {
        people = Entities.Query()
            .All<AliveTag, LocalTransform, LocalToWorld>()
            .All<StateComponent, PedestrianMovementSettings, ActualMovement>()
            .Present<CustomMovementTag>().Present<MovesOtherwiseTag, MovementStateChangedEventTag>();
        RunsOnlyWith(people);
        RunsOnlyWith<PedestrianCrowdAvoidanceReference>();
    }

    protected override void OnUpdate()
    {
        var cars = Entities.TryGetSingleton(out CarHashMapSystem.Singleton found) ? found.CarHashMap : null;
        var others = Entities.TryGetSingleton(out NpcHashMapSystem.Singleton npcs) ? npcs.NpcMultiHashMap : nobody;
        var seconds = World.Time.DeltaTime;
        var space = new PersonalSpace(others, cars, Entities.Singleton<PedestrianCrowdAvoidanceReference>().Config, seconds);
        people.RunParallel(new StepJob(cars, space, seconds));
    }

    readonly struct StepJob(MultiMap<int, CarHashEntityComponent>? cars, PersonalSpace space, float seconds) : IChunkJob
    {
        /// <summary>Metres between a car and the middle of somebody who stands.</summary>
        const float RoomToStand = 0.35f;

        /// <summary>Metres between a car and the middle of somebody who walks past it.</summary>
        const float RoomToPass = 0.1f;

        /// <summary>Metres a second at which somebody who stands gives way to a car.</summary>
        const float StepsAside = 1;

        /// <summary>Metres a second at which a walker gives way to a car.</summary>
        const float WalksAside = 3;

        /// <summary>Metres. Whoever gets farther in a frame was put there.</summary>
        const float LongestStep = 1;

        public void Execute(Chunk chunk)
        {
            var transforms = chunk.Write<LocalTransform>();
            var places = chunk.Read<LocalToWorld>();
            var states = chunk.Read<StateComponent>();
            var progress = chunk.Read<WalkProgress>();
            var movers = new Movers(chunk);
            var forces = chunk.Read<AvoidanceSteeringData>();
            var isTouched = chunk.Enabled<HasCollisionTag>();
            var legs = new Legs(chunk, seconds);
            var escapes = chunk.Has<AntistuckDestinationComponent>();
            foreach (var i in chunk)
            {
                var place = places[i].Position;
                var step = transforms[i].Position - place;
                var stands = states[i].IsMovementState(MovementState.Idle);
                if (movers.AvoidsCars(i) && step.LengthSquared() < LongestStep * LongestStep)
                {
                    var isAlone = !forces.IsEmpty && forces[i].IsAlone;
                    if (movers.MakesRoom(i) && !isAlone)
                        step = space.StepWithRoom(
                            chunk.Entities[i], place, step, transforms[i].Forward, walks: !stands && !progress[i].Stands);
                    if (isTouched[i] || escapes)
                        step += StepOutOfCar(transforms[i].Position, stands);
                    transforms[i].Position = place + step;
                }
                legs.Follow(i, ref transforms[i], step.Flat() / seconds, stands, movers.Walks(i));
            }
        }

        Vector3 StepOutOfCar(Vector3 place, bool stands)
        {
            if (cars is null)
                return Vector3.Zero;
            var wayOut = CarsInTheWay.WayOut(cars, place, stands ? RoomToStand : RoomToPass);
            return wayOut * ((stands ? StepsAside : WalksAside) * seconds);
        }
    }
}

/// <summary>Lets the legs of the people of a chunk follow their real movement.</summary>
ref struct Legs(Chunk chunk, float seconds)
{
    readonly Span<ActualMovement> movements = chunk.Write<ActualMovement>();
    readonly ReadOnlySpan<PedestrianMovementSettings> settings = chunk.Read<PedestrianMovementSettings>();
    EnabledBits movesOtherwise = chunk.Enabled<MovesOtherwiseTag>();
    EnabledBits hasChanged = chunk.Enabled<MovementStateChangedEventTag>();

    /// <param name="stands">Whether the pedestrian stands, according to his state.</param>
    /// <param name="isFree">False for somebody whom a leader moves, who does what his state says.</param>
    public void Follow(int i, ref LocalTransform transform, Vector3 velocity, bool stands, bool isFree)
    {
        ref var movement = ref movements[i];
        var movesLegs = !stands;
        if (isFree && stands == movement.Stands)
        {
            movement.Add(velocity, seconds);
            movesLegs = movement.MovesLegs(untilNow: stands == movesOtherwise[i], settings[i].CurrentMovementSpeed);
        }
        else
            movement = new ActualMovement
            {
                Velocity = stands ? Vector3.Zero : transform.Forward * settings[i].CurrentMovementSpeed,
                Stands = stands,
            };
        // Somebody who is pushed turns into the direction in which he goes.
        if (stands && movesLegs)
            transform.Rotation = Rotations.Look(
                Vector3.Lerp(transform.Forward, movement.Velocity.Normalized(), settings[i].RotationSpeed * seconds).Flat());
        if (movesOtherwise[i] == (movesLegs == stands))
            return;
        movesOtherwise[i] = movesLegs == stands;
        hasChanged[i] = true;
    }
}
