/*
 * Checks how a pedestrian reserves a seat on a bench, sits, leaves, and gives the seat back when
 * something stops him. The constructor builds a node with one free seat and the bench systems, and
 * Arrive adds a person who has just reached that node. The tests then step the world and read two
 * things: SeatSlotLinkedComponent, which a person has while a seat is his, and the node's
 * NodeCapacityComponent, which is available only while the seat is free.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class BenchTest : IDisposable
{
    static readonly Vector3 bench = new(0, 0, 10);

    readonly PeopleWorld world = new();
    readonly Entity node;

    EntityManager Entities => world.Entities;

    public BenchTest()
    {
        world.Add(new BenchConfigReference { Config = new BenchConfig() });
        world.Create<ProcessEnteredSeatNodeSystem>();
        world.Create<ProcessEnteredEntrySeatPositionSystem>();
        world.Create<BenchStateSystem>();
        world.Create<PedestrianMovementSittingSystem>();
        world.Create<BenchWaitForExitNoSkinSystem>();
        world.Create<BenchCleanSystem>();
        // A bench with one seat, which faces south, where the people come from.
        node = Entities.Create();
        // The bench looks to -Z, so with an offset of 0.4 the place from which a person sits down
        // is (0, 0, 9.6), in front of the seat.
        Entities.Add(node, new NodeSeatSettingsComponent
        { InitialPosition = bench, InitialRotation = Rotations.Look(-Vector3.UnitZ), SeatsCount = 1, EnterSeatOffset = 0.4f });
        // CurrentCount is the number of places that are free, not taken: 1 of 1 means an empty
        // bench.
        Entities.Add(node, new NodeCapacityComponent { MaxAvailableCount = 1, CurrentCount = 1 });
        var seats = new DynamicBuffer<BenchSeatElement>();
        seats.Add(new BenchSeatElement());
        Entities.Add(node, seats);
    }

    public void Dispose() => world.Dispose();

    [Fact]
    public void A_pedestrian_sits_on_a_bench_for_a_while_and_walks_back()
    {
        var person = Arrive();
        world.Step(0.1f);
        Assert.False(Entities.Read<NodeCapacityComponent>(node).IsAvailable);
        // Let him walk to the place in front of the seat; within 0.2 m counts as there.
        while (Vector3.Distance(world.PlaceOf(person), Entities.Read<SeatSlotLinkedComponent>(person).EnterSeatPosition) > 0.2f)
            world.Step(0.02f);
        // Arrive has added this tag for reaching the node. It is added a second time now to say
        // that he has reached the place before the seat.
        Entities.Add<ProcessEnterSeatNodeTag>(person);

        float sitting = 0;
        // Runs until he gives up the seat, or for 60 seconds at most.
        for (var i = 0; i < 60 * 50 && Entities.Has<SeatSlotLinkedComponent>(person); i++)
        {
            world.Step(0.02f);
            // Only frames in which he is practically on the bench count as sitting, not the steps
            // to it and away from it.
            if (Vector3.Distance(world.PlaceOf(person), bench) < 0.16f)
                sitting += 0.02f;
        }
        Assert.InRange(sitting, 15, 22);
        Assert.True(Entities.Read<NodeCapacityComponent>(node).IsAvailable);
        world.Step(5);
        Assert.True(Vector3.Distance(world.PlaceOf(person), bench) > 3);
    }

    [Fact]
    public void A_full_bench_sends_pedestrians_back_until_its_seat_is_free()
    {
        var first = Arrive();
        world.Step(0.1f);
        var second = Arrive();
        world.Step(0.1f);
        Assert.False(Entities.Has<SeatSlotLinkedComponent>(second));
        // He is sent back to where he came from, the previous destination that Arrive has set to
        // the origin.
        Assert.Equal(Vector3.Zero, Entities.Read<DestinationComponent>(second).Value);

        // The first person vanishes without getting up, so the seat must come free although he
        // never leaves it in the ordinary way.
        Entities.Destroy(first);
        world.Step(0.1f);
        var third = Arrive();
        world.Step(0.1f);
        Assert.True(Entities.Has<SeatSlotLinkedComponent>(third));
    }

    /// <summary>He used to circle round the one who stands there.</summary>
    [Fact]
    public void A_pedestrian_leaves_a_bench_if_somebody_stands_before_his_seat()
    {
        // This is (0, 0, 9.6), the very place from which somebody sits down, and it is taken by a
        // person who stays there.
        var front = bench - Vector3.UnitZ * 0.4f;
        world.AddPerson(front, front - Vector3.UnitZ, state: ActionState.Idle);
        var person = Arrive();
        world.Step(5);
        // He began 2 m from the bench, so more than 4 m means that he has walked away instead of
        // waiting or circling.
        Assert.True(Vector3.Distance(world.PlaceOf(person), bench) > 4);
        Assert.True(Entities.Read<NodeCapacityComponent>(node).IsAvailable);
    }

    /// <summary>The seat used to stay reserved for good.</summary>
    [Fact]
    public void A_pedestrian_who_turns_back_before_sitting_down_releases_the_seat()
    {
        var person = Arrive();
        world.Step(0.1f);
        Assert.False(Entities.Read<NodeCapacityComponent>(node).IsAvailable);
        ref var destination = ref Entities.Write<DestinationComponent>(person);
        // SwapBack returns the changed value, and assigning it through the reference stores it in
        // the person, as if he had decided to turn back.
        destination = destination.SwapBack();
        world.Step(0.1f);
        Assert.True(Entities.Read<NodeCapacityComponent>(node).IsAvailable);
        world.Step(5);
        Assert.True(Vector3.Distance(world.PlaceOf(person), bench) > 4);
    }

    /// <summary>The seat used to stay reserved for good.</summary>
    [Fact]
    public void A_pedestrian_who_runs_away_before_sitting_down_releases_the_seat()
    {
        // Only this test needs the system that starts people running, so it isn't created in the
        // constructor.
        world.Create<ActivateRunningScaryStateSystem>();
        var person = Arrive();
        world.Step(0.1f);
        Assert.True(Entities.Has<SeatSlotLinkedComponent>(person));

        Entities.Add(person, new ProcessScaryRunningTag { TriggerPosition = bench });
        Entities.Add<ScaryRunningTag>(person);
        // The running tag is there but off, so the person is about to run and the system still has
        // to start it.
        Entities.SetEnabled<ScaryRunningTag>(person, false);
        world.Step(0.1f);
        Assert.False(Entities.Has<SeatSlotLinkedComponent>(person));
        Assert.True(Entities.Read<NodeCapacityComponent>(node).IsAvailable);

        // If he comes to a bench while he runs, he doesn't sit down there either.
        Entities.Write<DestinationComponent>(person).DestinationNode = node;
        Entities.Add<ProcessEnterSeatNodeTag>(person);
        world.Step(0.1f);
        Assert.False(Entities.Has<SeatSlotLinkedComponent>(person));
    }

    /// <summary>Adds a person who has just come near the bench.</summary>
    Entity Arrive()
    {
        // He starts 2 m in front of the bench and has the bench as his target.
        var person = world.AddPerson(new Vector3(0, 0, 8), bench);
        ref var destination = ref Entities.Write<DestinationComponent>(person);
        destination.DestinationNode = node;
        destination.PreviousDestination = Vector3.Zero;
        // The custom animation tags have to be on the person before the bench systems handle him.
        // The two that say he is in such an animation are switched off below, because he still
        // walks.
        Entities.Add(
            person,
            ComponentType.Of<CustomAnimatorStateTag>(),
            ComponentType.Of<HasCustomAnimationTag>(),
            ComponentType.Of<WaitForCustomAnimationTag>(),
            ComponentType.Of<UpdateCustomAnimationTag>(),
            ComponentType.Of<ExitCustomAnimationTag>());
        Entities.SetEnabled<CustomAnimatorStateTag>(person, false);
        Entities.SetEnabled<HasCustomAnimationTag>(person, false);
        // Says that he has reached the node, which is where the reservation of a seat begins.
        Entities.Add<ProcessEnterSeatNodeTag>(person);
        Entities.Add<PoolableTag>(person);
        return person;
    }
}
