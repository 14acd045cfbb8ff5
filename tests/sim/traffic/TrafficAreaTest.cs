/*
 * Runs the car park system on bare entities, without streets or real driving. The constructor
 * builds an area with its nodes, and a test reports a car at a node by hand, after which a few
 * frames let the systems answer. What they decided is read from the idle states of the cars and
 * the free slots of the entrance. One test is different: it checks the authoring component in a
 * host of its own.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>A car park with one entrance, a line at which cars wait, a parking place and one exit.</summary>
public class TrafficAreaTest : IDisposable
{
    readonly EntityWorld world = new(typeof(EntityWorld).Assembly, typeof(InitGroup).Assembly);
    /// <summary>
    /// The goal is the destination node of the cars that AddCar makes, so its availability and
    /// reservation apply to them.
    /// </summary>
    readonly Entity area, enter, queue, place, exit, goal;

    EntityManager Entities => world.Entities;
    TrafficAreaComponent Area => Entities.Read<TrafficAreaComponent>(area);

    /// <summary>
    /// The test framework makes a new instance for each case, so each starts with an empty car
    /// park.
    /// </summary>
    public TrafficAreaTest()
    {
        world.CreateAndAddSystemUnmanaged<TrafficAreaCleanSystem>();
        Entities.Add(Entities.Create(), new PathGraphSystem.Singleton());
        area = Entities.Create();
        // Two cars fill the queue, which is why tests need a second arrival to see the entrance
        // closed.
        Entities.Add(area, new TrafficAreaComponent { MaxEntryQueueCount = 2, MaxSkipOrderCount = 1 });
        Entities.Add<TrafficAreaHasExitParkingOrderTag>(area);
        // These tags start disabled and no test enables them by hand, so the systems have to
        // switch them on when a car arrives.
        Entities.AddDisabled<TrafficAreaProcessingEnterQueueTag>(area);
        Entities.AddDisabled<TrafficAreaProcessingExitQueueTag>(area);
        Entities.AddDisabled<TrafficAreaUpdateLockStateTag>(area);
        Entities.AddDisabled<TrafficAreaCarObserverEnabledTag>(area);
        Entities.Add<DynamicBuffer<TrafficAreaEnterCarQueueElement>>(area);
        Entities.Add<DynamicBuffer<TrafficAreaExitCarQueueElement>>(area);
        Entities.Add<DynamicBuffer<TrafficAreaEnterNodeElement>>(area);
        enter = AddNode(TrafficAreaNodeType.Enter);
        queue = AddNode(TrafficAreaNodeType.Queue);
        place = AddNode(TrafficAreaNodeType.Default, TrafficNodeType.Parking);
        exit = AddNode(TrafficAreaNodeType.Exit);
        goal = AddNode(TrafficAreaNodeType.Default);
        Entities.Buffer<TrafficAreaEnterNodeElement>(area).Add(new(enter));
    }

    public void Dispose() => world.Dispose();

    [Fact]
    public void The_entrance_is_closed_while_the_queue_is_full_and_cars_enter_one_at_a_time()
    {
        // The car inside is needed: as long as it drives about, the first one has to wait at the
        // line.
        Entity inside = AddCar(), first = AddCar(), second = AddCar();
        Arrive(inside, place);
        Arrive(first, enter);
        Assert.True(IsOpen());
        Arrive(second, enter);
        Assert.False(IsOpen());
        Arrive(first, queue);
        Assert.True(Waits(first));

        // One exit lets in one car. That also shortens the queue from two to one, so the entrance
        // opens again.
        Arrive(inside, exit);
        Step();
        Assert.False(Waits(first));
        Assert.True(IsOpen());
        Arrive(second, queue);
        Assert.True(Waits(second));
        Arrive(first, exit);
        Step();
        Assert.False(Waits(second));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_node_has_one_role_in_a_car_park_unless_several_are_allowed(bool allowsMore)
    {
        // A scene in a separate host, because this is about the authoring component and not about
        // the entities of the constructor.
        using var host = new Host();
        var scene = host.Load("Car park", static _ => { });
        var gate = scene.Create("gate").Add<TrafficNode>();
        var park = scene.Create("park").Add<TrafficAreaAuthoring>(p => p.AllowDuplicateNodes = allowsMore);
        park.AddNode(gate, TrafficAreaNodeType.Enter);
        park.AddNode(gate, TrafficAreaNodeType.Exit);
        // Without duplicates the second call moves the gate from the entrances to the exits. With
        // them it is in both lists.
        Assert.Equal(allowsMore, park.TryToGetNodes(TrafficAreaNodeType.Enter)!.Contains(gate));
        Assert.Contains(gate, park.TryToGetNodes(TrafficAreaNodeType.Exit)!);
        Assert.Equal(TrafficNodeType.TrafficArea, gate.TrafficNodeType);

        park.RemoveNode(gate);
        Assert.False(park.HasNode(gate));
        Assert.Equal(TrafficNodeType.Default, gate.TrafficNodeType); // cars pass as on any road
    }

    [Fact]
    public void Parked_cars_leave_in_the_order_in_which_they_came()
    {
        // The second car asks first, so the order of requests and the order of arrival differ, and
        // only the latter may count.
        Entity first = AddCar(), second = AddCar();
        Park(first);
        Park(second);
        DriveOff(second);
        DriveOff(first);
        Step();
        // Comparing tuples shows both states if the test fails.
        Assert.Equal((false, true), (IsHeldBack(first), IsHeldBack(second)));
        Arrive(first, exit);
        Step();
        Assert.False(IsHeldBack(second));
    }

    /// <summary>Each used to wait for the other for good, and the street before the car park was soon full.</summary>
    [Fact]
    public void A_parked_car_whose_trailer_stands_in_the_way_leaves_before_its_turn()
    {
        Entity parked = AddCar(), driving = AddCar(), trailer = Entities.Create();
        // Closes the circle: the driving car is stopped by the trailer, the trailer belongs to the
        // parked car, and the parked car waits for the driving one.
        Entities.Add(trailer, new TrailerDataComponent { Owner = parked });
        Park(parked);
        Arrive(driving, place);
        Entities.Add(driving, new SpeedComponent { Value = 3 });
        Entities.Add(driving, new TrafficObstacleComponent { ObstacleEntity = trailer });
        DriveOff(parked);
        Step();
        Assert.True(IsHeldBack(parked));
        // The obstacle alone isn't enough. At 3 m/s the other car was still getting on, and only
        // at a standstill may the parked one go early.
        Entities.Write<SpeedComponent>(driving).Value = 0;
        Step();
        Assert.False(IsHeldBack(parked));
    }

    [Fact]
    public void A_car_that_waits_to_enter_goes_first_once_another_has_left()
    {
        // The leaving car keeps the other two back until it is out, so that both want the same
        // turn when it comes.
        Entity leaving = AddCar(), parked = AddCar(), waiting = AddCar();
        Park(parked);
        Arrive(leaving, place);
        Arrive(waiting, enter);
        Arrive(waiting, queue);
        DriveOff(parked);
        Step();
        Assert.True(IsHeldBack(parked));
        Arrive(leaving, exit);
        Step();
        Assert.False(Waits(waiting));
        Assert.True(IsHeldBack(parked));
        // Letting in the waiting car must not count as skipping the parked one.
        Assert.Equal(0, Area.SkippedOrderCount);
    }

    /// <summary>A place counts as blocked while a car stands beside it. Those that had reserved it used to be turned away.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_car_whose_place_is_blocked_goes_first_only_if_it_has_reserved_that_place(bool isReserved)
    {
        Entity leaving = AddCar(), parked = AddCar(), waiting = AddCar();
        // Set before any car moves, so the systems see the place as blocked from the first frame.
        Entities.Write<TrafficNodeAvailableComponent>(goal).IsAvailable = false;
        if (isReserved)
            Entities.Write<TrafficNodeCapacityComponent>(goal).CarEntity = waiting;
        Park(parked);
        Arrive(leaving, place);
        Arrive(waiting, enter);
        Arrive(waiting, queue);
        DriveOff(parked);
        Arrive(leaving, exit);
        Step();
        // Without a reservation the waiting car stays and the parked one leaves. With one it is
        // the other way round.
        Assert.Equal((!isReserved, isReserved), (Waits(waiting), IsHeldBack(parked)));
    }

    [Fact]
    public void Cars_that_find_no_place_and_drive_on_do_not_block_those_that_want_to_leave()
    {
        // The passing car stands for those that drive through without parking. It goes in ahead of
        // the parked car once, and the test is whether another may do so directly after it.
        Entity leaving = AddCar(), parked = AddCar(), passing = AddCar(), waiting = AddCar();
        Park(parked);
        Arrive(leaving, place);
        Arrive(passing, enter);
        Arrive(passing, queue);
        Arrive(waiting, enter);
        DriveOff(parked);
        Arrive(leaving, exit);
        Step();
        Assert.False(Waits(passing));
        // The passing car is still inside, so both others have to wait for now.
        Arrive(waiting, queue);
        Assert.True(IsHeldBack(parked));

        Arrive(passing, exit);
        Step();
        // The reverse of the usual precedence: a car has already gone in ahead of the parked one,
        // so now it is the parked one's turn.
        Assert.Equal((true, false), (Waits(waiting), IsHeldBack(parked)));
    }

    [Fact]
    public void A_removed_car_does_not_keep_its_place_in_the_queue()
    {
        Entity inside = AddCar(), gone = AddCar(), next = AddCar();
        Arrive(inside, place);
        Arrive(gone, enter);
        Arrive(next, enter);
        // The car vanishes without reaching another node. The two had filled the queue, so an open
        // entrance proves that the entry of the lost car is gone.
        Entities.Destroy(gone);
        Step();
        Assert.True(IsOpen());
        Arrive(next, queue);
        Arrive(inside, exit);
        Step();
        Assert.False(Waits(next));
    }

    /// <summary>The car park is 200 m long, and has no nodes between its ends.</summary>
    [Theory]
    [InlineData(100, true)]
    [InlineData(500, false)]
    public void A_car_keeps_its_turn_until_it_has_left_the_car_park_by_whatever_way(float distance, bool keepsTurn)
    {
        // The other nodes stay at the origin, so a car at 100 m is between the ends and one at 500
        // m is far beyond them.
        Entities.Write<LocalToWorld>(exit).Value = Matrix4x4.CreateTranslation(0, 0, 200);
        var lost = AddCar();
        var next = AddCar();
        Arrive(lost, place);
        Arrive(next, enter);
        Arrive(next, queue);
        Assert.True(Waits(next));
        // Moves the car without reporting it at the exit, so only its position can tell that it
        // has left.
        Entities.Write<LocalTransform>(lost).Position = new(0, 0, distance);
        Step();
        // One value serves for both: while the lost car is linked to the area the next one waits,
        // and both end together.
        Assert.Equal((keepsTurn, keepsTurn), (Waits(next), Entities.Has<TrafficAreaLinked>(lost)));
    }

    bool IsOpen() => Entities.Read<TrafficNodeCapacityComponent>(enter).HasSlots;
    bool Waits(Entity car) => Entities.Read<TrafficStateComponent>(car).HasIdleState(TrafficIdleState.WaitForEnterArea);
    bool IsHeldBack(Entity car) => Entities.Read<TrafficStateComponent>(car).HasIdleState(TrafficIdleState.WaitForExitArea);
    void SetDriver(Entity car, bool present) => Entities.SetEnabled<HasDriverTag>(car, present);

    /// <summary>
    /// The parking state is set before the arrival, because Arrive runs frames and the systems
    /// would otherwise see a car that drives through.
    /// </summary>
    void Park(Entity car)
    {
        Entities.AddIdleState(car, TrafficIdleState.Parking);
        Arrive(car, place);
        SetDriver(car, false);
    }

    /// <summary>
    /// Runs no frames itself, so two calls in a row reach the systems in the same frame.
    /// </summary>
    void DriveOff(Entity car)
    {
        SetDriver(car, true);
        Entities.RemoveIdleState(car, TrafficIdleState.Parking);
    }

    /// <summary>
    /// A node holds one arriving car at a time. The frames run here, so that the arrival is dealt
    /// with before another car is written to the same node.
    /// </summary>
    void Arrive(Entity car, Entity node)
    {
        Entities.Write<TrafficAreaEntryNodeComponent>(node).TrafficEntity = car;
        Entities.SetEnabled<TrafficAreaProcessEnteredNodeTag>(node, true);
        Step();
    }

    /// <summary>Runs several frames, since systems answer each other's requests in the next frames.</summary>
    void Step()
    {
        for (var i = 0; i < 5; i++)
            world.Update(0.02f);
    }

    /// <summary>
    /// The area must exist already, since the node stores its entity.
    /// </summary>
    Entity AddNode(TrafficAreaNodeType role, TrafficNodeType type = TrafficNodeType.Default)
    {
        var node = Entities.Create();
        Entities.Add(node, new TrafficAreaNode { TrafficAreaNodeType = role, AreaEntity = area });
        Entities.Add<LocalToWorld>(node);
        Entities.Add<TrafficAreaEntryNodeComponent>(node);
        Entities.AddDisabled<TrafficAreaProcessEnteredNodeTag>(node);
        Entities.Add(node, new TrafficNodeSettingsComponent { TrafficNodeType = type });
        Entities.Add(node, new TrafficNodeCapacityComponent { Capacity = -1 });
        Entities.Add(node, new TrafficNodeAvailableComponent { IsAvailable = true });
        return node;
    }

    /// <summary>
    /// The car has a driver and isn't idle. It has no speed or obstacle, so a test that depends on
    /// those adds them.
    /// </summary>
    Entity AddCar()
    {
        var car = Entities.Create();
        Entities.Add<TrafficStateComponent>(car);
        Entities.Add<LocalTransform>(car);
        Entities.Add(car, new TrafficDestinationComponent { DestinationNode = goal });
        Entities.Add<HasDriverTag>(car);
        Entities.AddDisabled<TrafficIdleTag>(car);
        return car;
    }
}
