using Streethaul.Sim.Npc;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Moves pedestrians off the ground that a car or somebody else covers, in every city and whatever has led them there. It runs after all
/// systems that move them, so that these needn't know about others.
/// </summary>
[RunsIn<PedestrianFixedSimulationGroup>]
[RunsAfter<PedestrianAvoidanceMovementSystem>]
[RunsAfter<AntistuckMovementSystem>]
public sealed class StepAsideSystem : EntitySystem
{
    static readonly MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent> nobody = new();

    Query people = null!;

    protected override void OnCreate()
    {
        people = Entities.Query()
            .All<AliveTag, LocalTransform, LocalToWorld>()
            .All<StateComponent, PedestrianMovementSettings>()
            .Present<CustomMovementTag>();
        RunsOnlyWith(people);
        RunsOnlyWith<PedestrianCrowdAvoidanceReference>();
    }

    protected override void OnUpdate()
    {
        var cars = Entities.TryGetSingleton(out CarHashMapSystem.Singleton found) ? found.CarHashMap : null;
        var others = Entities.TryGetSingleton(out NpcHashMapSystem.Singleton npcs) ? npcs.NpcMultiHashMap : nobody;
        var space = new PersonalSpace(others, cars, Entities.Singleton<PedestrianCrowdAvoidanceReference>().Config);
        people.RunParallel(new StepJob(cars, space, World.Time.DeltaTime));
    }

    readonly struct StepJob(MultiMap<int, CarHashEntityComponent>? cars, PersonalSpace space, float deltaTime) : IChunkJob
    {
        /// <summary>Metres that a car has to be away from the middle of a pedestrian who stands, or only passes it.</summary>
        const float RoomToStand = 0.35f, RoomToPass = 0.1f;

        /// <summary>Metres a second at which people give way to a car.</summary>
        const float Standing = 1, Walking = 3;

        public void Execute(Chunk chunk)
        {
            var transforms = chunk.Write<LocalTransform>();
            var places = chunk.Read<LocalToWorld>();
            var states = chunk.Read<StateComponent>();
            var settings = chunk.Read<PedestrianMovementSettings>();
            var movers = new Movers(chunk);
            var forces = chunk.Read<AvoidanceSteeringData>();
            var isTouched = chunk.Enabled<HasCollisionTag>();
            var movesOtherwise = chunk.Enabled<MovesOtherwiseTag>();
            var escapes = chunk.Has<AntistuckDestinationComponent>();
            foreach (var i in chunk)
            {
                if (!movers.AvoidsCars(i))
                    continue;
                var stands = states[i].IsMovementState(MovementState.Idle);
                var isAlone = !forces.IsEmpty && forces[i].IsAlone;
                var velocity = !isAlone && movers.MakesRoom(i)
                    ? space.WayToRoom(
                        chunk.Entities[i],
                        places[i].Position,
                        transforms[i].Forward,
                        stands || movesOtherwise[i] ? 0 : settings[i].CurrentMovementSpeed)
                    : Vector3.Zero;
                var (speed, room) = stands ? (Standing, RoomToStand) : (Walking, RoomToPass);
                if (cars is not null && (isTouched[i] || escapes))
                    velocity += CarsInTheWay.WayOut(cars, transforms[i].Position, room) * speed;
                transforms[i].Position += velocity * deltaTime;
            }
        }
    }
}
