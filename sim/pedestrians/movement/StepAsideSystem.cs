using Streethaul.Sim.Npc;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Moves pedestrians off the ground that a car or somebody else covers, in every city and whatever has led them there. Nothing else moves
/// those who talk or are touched by a car, and those who walk away from one car might get into another. A game that has taken somebody over
/// may let him stand where a car slides to.
/// </summary>
[RunsIn<PedestrianFixedSimulationGroup>]
public sealed class StepAsideSystem : EntitySystem
{
    Query people = null!;

    protected override void OnCreate()
    {
        people = Entities.Query()
            .All<AliveTag, LocalTransform, StateComponent>()
            .Present<CustomMovementTag>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate() => people.RunParallel(new StepJob(
        Entities.TryGetSingleton(out CarHashMapSystem.Singleton cars) ? cars.CarHashMap : null,
        Entities.TryGetSingleton(out NpcHashMapSystem.Singleton others) ? others.NpcMultiHashMap : null,
        World.Time.DeltaTime));

    readonly struct StepJob(
        MultiMap<int, CarHashEntityComponent>? cars,
        MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent>? others,
        float deltaTime) : IChunkJob
    {
        /// <summary>Metres between the middles of two people who stand close together.</summary>
        const float RoomBetweenPeople = 0.45f;

        /// <summary>Metres that a car has to be away from the middle of a pedestrian who stands, or only passes it.</summary>
        const float RoomToStand = 0.35f, RoomToPass = 0.1f;

        /// <summary>Metres a second at which people give way to a car.</summary>
        const float Standing = 1, Walking = 3;

        /// <summary>Metres a second at which people part. They take no steps for it, so they would slide if they were faster.</summary>
        const float Apartness = 0.35f;

        public void Execute(Chunk chunk)
        {
            var transforms = chunk.Write<LocalTransform>();
            var states = chunk.Read<StateComponent>();
            var movers = new Movers(chunk);
            var isTouched = chunk.Enabled<HasCollisionTag>();
            var movesOtherwise = chunk.Enabled<MovesOtherwiseTag>();
            var escapes = chunk.Has<AntistuckDestinationComponent>();
            foreach (var i in chunk)
            {
                if (!movers.IsInTheWay(i))
                    continue;
                var stands = states[i].IsMovementState(MovementState.Idle);
                var place = transforms[i].Position;
                var velocity = Vector3.Zero;
                // Those who really walk step round others. Those who stand let them pass, but nobody who talks does that by himself.
                if (others is not null && movers.MakesRoom(i) && (stands || movesOtherwise[i]))
                    velocity = Apart(others, chunk.Entities[i], place, ignoresWalkers: stands && !movers.IsMoved(i)) * Apartness;
                var (speed, room) = stands ? (Standing, RoomToStand) : (Walking, RoomToPass);
                if (cars is not null && (isTouched[i] || escapes))
                    velocity += CarsInTheWay.WayOut(cars, place, room) * speed;
                transforms[i].Position += velocity * deltaTime;
            }
        }

        /// <summary>Returns the direction away from those who are on the same ground.</summary>
        static Vector3 Apart(
            MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent> others,
            Entity person,
            Vector3 place,
            bool ignoresWalkers)
        {
            var direction = Vector3.Zero;
            var reach = new Vector3(RoomBetweenPeople);
            foreach (var key in GroundCells.Between(place - reach, place + reach))
                foreach (ref readonly var other in others[key])
                {
                    var offset = place - other.Position;
                    if (offset.LengthSquared() >= RoomBetweenPeople * RoomBetweenPeople
                        || other.Entity == person
                        || !other.IsInTheWay
                        || ignoresWalkers && other.Walks
                        || other.Fall != NpcHashMapSystem.FallStage.IsUp)
                        continue;
                    direction += TouchingPeople.AwayFrom(other, person, place);
                }
            return direction.Normalized();
        }
    }
}
