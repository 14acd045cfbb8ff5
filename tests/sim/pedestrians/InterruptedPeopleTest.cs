/*
 * Loads the "square" scene into a repeatable host and interrupts people there by a hit, a scare, a
 * takeover, a parked car or a switched-off body. Then it steps the host until they are on their
 * feet again or have left. xUnit creates a new instance for each test case, so no case sees the
 * host of another. The scene is loaded before Entities is used, since host.EntityWorld may be null
 * until then. Simulated time moves on in Step, StepFor and ExpectWithin, so the state has to be
 * read again after them.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Pedestrians on a square are interrupted by a hit, a scare or the game.</summary>
public sealed class InterruptedPeopleTest : IDisposable
{
    // With this seed, a bench is free when the character is sent to one.
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };

    EntityManager Entities => host.EntityWorld!.Entities;

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_pedestrian_who_is_driven_off_a_bench_releases_the_seat_and_walks_away()
    {
        host.Load("square", Scenes.All["square"]);
        Entity[] sitters = [];
        // The condition stores its latest result in sitters, so the array that ended the wait is
        // the one used below. FindSitters returns at most three, hence exactly three people are
        // left.
        host.ExpectWithin(60, () => (sitters = FindSitters()).Length >= 3);
        var seats = Array.ConvertAll(sitters, PlaceOf);
        // SeatOf gives the default pair for someone without a seat link. So both a person without
        // a seat and one linked to another seat count later as having released this one.
        var taken = Array.ConvertAll(sitters, SeatOf);
        // The three interruptions follow without a step between them: a hit for the first sitter,
        // a takeover for the second, a scare at the place of the third.
        Hit(sitters[0]);
        Assert.True(PedestrianInteractUtils.RemoveFromSimulation(sitters[1]));
        CustomAreaTriggerCreatorSystem.CreateScaryTriggerStatic(seats[2], distance: 1);
        host.StepFor(3);
        Assert.False(PedestrianInteractUtils.RemoveFromSimulation(sitters[0]), "A pedestrian on the ground can't be taken over.");
        Assert.True(PedestrianInteractUtils.RestoreToSimulation(sitters[1]));

        // All three must be more than 3 m from their seats at the same moment; it isn't enough
        // that each has been so at some time.
        host.ExpectWithin(40, () => sitters.Zip(seats).All(one => Vector3.Distance(PlaceOf(one.First), one.Second) > 3));
        // By now they may be on their way to another bench.
        Assert.All(sitters.Zip(taken), one => Assert.NotEqual(one.Second, SeatOf(one.First)));
        Assert.Equal([], host.LogLines.Errors);

        (Entity Bench, int Seat) SeatOf(Entity person) =>
            Entities.TryRead(person, out SeatSlotLinkedComponent seat) ? (seat.SeatEntity, seat.SeatIndex) : default;
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_placed_character_who_is_knocked_off_a_bench_or_taken_over_there_walks_upright_again(bool isHit)
    {
        var (character, person) = SendCharacterToBench();
        // The seat link already exists on the way to the bench, so the test also waits for the
        // state Sitting.
        host.ExpectWithin(15, () => Entities.TryRead(person, out SeatSlotLinkedComponent seat) && seat.SitState == SitState.Sitting);
        host.StepFor(1);
        if (isHit)
            Hit(person);
        else
            Assert.True(PedestrianInteractUtils.RemoveFromSimulation(person));
        host.StepFor(1);
        // Someone who was taken over has to be given back before he can walk on; someone who was
        // hit recovers by himself.
        if (!isHit)
            Assert.True(PedestrianInteractUtils.RestoreToSimulation(person));
        host.ExpectWithin(15, () => !Entities.IsEnabled<TemporaryRagdollTag>(person));
        host.StepFor(4);
        Assert.Equal(NameHash.Of("Empty"), character.Get<Animator>()!.GetCurrentState(1).Hash);
    }

    [Fact]
    public void A_placed_character_who_is_sent_off_while_he_lies_on_the_ground_gets_up_first()
    {
        host.Load("square", Scenes.All["square"]);
        host.StepFor(3);
        var character = host.FindAll<RuntimeCustomNpc>().Single();
        var person = character.Get<PedestrianEntityRef>()!.RelatedEntity;
        Hit(person);
        // After 0.2 s he is still falling or lying, so the order to leave reaches him while the
        // ragdoll has control.
        host.StepFor(0.2f);
        character.ActivateNpc();
        host.StepFor(1);
        var place = PlaceOf(person);
        // The body must be near the ground: neither sunk below it nor thrown into the air by the
        // order.
        Assert.InRange(place.Y, -0.1f, 1);
        host.ExpectWithin(15, () => !Entities.IsEnabled<TemporaryRagdollTag>(person));
        host.ExpectWithin(10, () => Vector3.Distance(character.Transform.Position, place) > 3);
        Assert.InRange(character.Transform.Position.Y, -0.1f, 0.3f);
    }

    [Fact]
    public void A_placed_character_who_is_taken_over_in_front_of_a_seat_does_not_sit_down()
    {
        var (character, person) = SendCharacterToBench();
        // The link appears while he is still on his way, so he is taken over before he sits.
        // Putting him on the entry position then offers him the seat, and the link must be gone
        // nevertheless.
        host.ExpectWithin(15, () => Entities.Has<SeatSlotLinkedComponent>(person));
        var seat = Entities.Read<SeatSlotLinkedComponent>(person).EnterSeatPosition;
        character.DeactivateNpc();
        character.Transform.Position = seat;
        host.StepFor(3);
        Assert.False(Entities.Has<SeatSlotLinkedComponent>(person));
    }

    /// <summary>
    /// The car is 2 m wide, so it reaches 1 m to each side of its middle. At 1.5 he lies 0.5 m
    /// outside its edge, at 0.8 he is 0.2 m under it, and at 0.1 he is 0.9 m under it.
    /// </summary>
    [Theory]
    [InlineData(1.5f)]
    [InlineData(0.8f)] // half under the car
    [InlineData(0.1f)] // He crawls out first.
    public void A_pedestrian_who_lies_beside_or_under_a_parked_car_gets_up(float fromItsMiddle)
    {
        host.Load("square", Scenes.All["square"]);
        host.StepFor(3);
        var person = Entities.Query().All<PedestrianMovementSettings, InViewOfCameraTag>().ToArray()[0];
        Hit(person);
        host.StepFor(2);
        var car = Entities.Create(ComponentType.Of<CarTag>(), ComponentType.Of<LocalToWorld>());
        Entities.Add(car, new BoundsComponent { Size = new(2, 1.5f, 4.4f) });
        // The car is placed where the body lies after the fall, not where he was hit. Y is set to
        // 0 so that the car stands on the ground whatever the height of the body.
        Entities.Add(car, LocalTransform.At(PlaceOf(person) with { Y = 0 } + new Vector3(fromItsMiddle, 0, 0), Quaternion.Identity));
        host.ExpectWithin(15, () => !Entities.IsEnabled<TemporaryRagdollTag>(person));
    }

    /// <summary>He used to stay there for good.</summary>
    [Fact]
    public void A_pedestrian_whose_body_is_switched_off_while_he_gets_up_walks_on()
    {
        host.Load("square", Scenes.All["square"]);
        host.StepFor(3);
        var person = Entities.Query().All<PedestrianMovementSettings, InViewOfCameraTag>().ToArray()[0];
        Hit(person);
        var body = host.FindAll<PedestrianRagdollSpawner>().Single();
        // The pattern is also false while there is no ragdoll, so the wait covers the time before
        // the body is spawned.
        host.ExpectWithin(10, () => body.GetRagdoll(person) is { IsGettingUp: true });
        body.GetRagdoll(person)!.Object.SetActive(false);
        host.ExpectWithin(2, () => !Entities.IsEnabled<TemporaryRagdollTag>(person));
    }

    /// <summary>They used to get up at the same time, and stood in one another.</summary>
    [Fact]
    public void Pedestrians_who_lie_in_one_another_get_up_one_after_the_other()
    {
        host.Load("square", Scenes.All["square"]);
        host.StepFor(3);
        var people = Entities.Query().All<PedestrianMovementSettings, InViewOfCameraTag>().ToArray()[1..3];
        // Both start from the same place, so that they fall into one another.
        Entities.Write<LocalTransform>(people[1]).Position = PlaceOf(people[0]);
        Array.ForEach(people, Hit);
        host.StepFor(2);
        var fallen = Array.ConvertAll(people, host.FindAll<PedestrianRagdollSpawner>().Single().GetRagdoll);
        // The bodies may have drifted apart in the fall, so the second is moved back onto the
        // first. The step after it lets the entity's position follow the body before the distance
        // is checked.
        fallen[1]!.ShiftPosition(PlaceOf(people[0]) - PlaceOf(people[1]));
        host.Step(0.02f);
        Assert.InRange(Vector3.Distance(PlaceOf(people[0]), PlaceOf(people[1])), 0, 0.35f);
        host.ExpectWithin(15, () => !people.Any(Entities.IsEnabled<TemporaryRagdollTag>));
        Assert.InRange(Vector3.Distance(PlaceOf(people[0]), PlaceOf(people[1])), 0.5f, 10);
    }

    (RuntimeCustomNpc Stroller, Entity Person) SendCharacterToBench()
    {
        host.Load("square", Scenes.All["square"]);
        host.StepFor(3);
        var bench = Entities.Query().All<NodeSeatSettingsComponent, NodeCapacityComponent>().ToArray()
            .First(one => Entities.Read<NodeCapacityComponent>(one).IsAvailable);
        var character = host.FindAll<RuntimeCustomNpc>().Single();
        // He is put at a free bench before he is activated, so that a seat is close by when he
        // looks for a destination.
        character.Transform.Position = Entities.Read<LocalToWorld>(bench).Position;
        host.StepFor(0.1f);
        character.ActivateNpc();
        return (character, character.Get<PedestrianEntityRef>()!.RelatedEntity);
    }

    /// <summary>
    /// Of those who sit, the three with the latest DeactivateTimestamp are taken, so that they are
    /// the least likely to rise by themselves before the test interrupts them.
    /// </summary>
    Entity[] FindSitters() =>
    [
        .. Entities.Query().Present<SeatSlotLinkedComponent>().ToArray()
            .Where(one => Entities.Read<SeatSlotLinkedComponent>(one).SitState == SitState.Sitting)
            .OrderByDescending(one => Entities.Read<SeatSlotLinkedComponent>(one).DeactivateTimestamp)
            .Take(3),
    ];

    Vector3 PlaceOf(Entity person) => Entities.Read<LocalTransform>(person).Position;

    /// <summary>
    /// Queues a hit, which is handled when the host is next stepped. The damage type is read from
    /// the ragdoll settings of the running world, so the hit is of the kind that knocks people
    /// down.
    /// </summary>
    void Hit(Entity person) => host.EntityWorld!.GetOrCreate<EntityDamageEventConsumerSystem>().CreateConsumerWriter()
        .Add(new DamageHitData
        {
            DamagedEntity = person,
            Damage = 1,
            DamageType = Entities.Singleton<RagdollConfigReference>().Config.DamageTypeIndex,
            HitDirection = Vector3.UnitX,
            HitPosition = PlaceOf(person),
            ForceMultiplier = 1,
        });
}
