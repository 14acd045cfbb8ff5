/*
 * Drives single cars and a bus along straight lanes and checks when, where and how closely they
 * change lanes or get past something in the way. The constructor adds the lane change systems to a
 * TrafficWorld and builds two parallel lanes; tests that need other lanes, routes, path finding or
 * obstacle avoidance add them before they step. A test places vehicles with AddCar or AddBus, may
 * force or request a change, then steps the world and reads the components back. Lanes run along Z
 * from 100 to 500, so a car placed at 60 metres stands at Z 160, and X tells which lane it is on.
 */
using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Lane changes on an avenue of two lanes, 400 m long.</summary>
public class LaneChangeTest : IDisposable
{
    /// <summary>
    /// Steps of the world per simulated second; loop counts and Step arguments are multiples of it.
    /// </summary>
    const int Second = 50;
    /// <summary>
    /// 50 km/h in metres per second, about 13.9, so a car covers at most 0.28 m per step.
    /// </summary>
    const float Speed = 50 / 3.6f;

    /// <summary>
    /// xUnit creates a new instance of the class for each test case and disposes it afterwards, so
    /// lanes and systems that one test adds don't reach another.
    /// </summary>
    readonly TrafficWorld traffic = new();
    /// <summary>
    /// Path indices in the graph, not lane numbers. ForceLaneIndex and CurrentGlobalPathIndex are
    /// compared with or set to these.
    /// </summary>
    readonly int inner, outer;

    public LaneChangeTest()
    {
        traffic.World.CreateAndAddSystemUnmanaged<TrafficChangeLaneReachSystem>();
        traffic.World.CreateAndAddSystemUnmanaged<TrafficWaitForChangeLaneEventSystem>();
        traffic.World.CreateAndAddSystemUnmanaged<TrafficChangeLaneSystem>();
        traffic.World.CreateAndAddSystemUnmanaged<TrafficChangeLaneTargetSystem>();
        inner = AddLane(100, 0);
        outer = AddLane(103.5f, 1);
        // A parallel link holds for one direction, so changes both ways need two calls. Tests that
        // add a single link allow only the way out of a lane.
        traffic.Graph.AddParallelPath(inner, outer);
        traffic.Graph.AddParallelPath(outer, inner);
    }

    public void Dispose() => traffic.Dispose();

    [Fact]
    public void A_fast_car_passes_a_slow_one_on_the_other_lane()
    {
        // The fast car starts 40 m behind and gains at most 9.9 m per second, so it catches up
        // after some four seconds and has time left to draw 50 m ahead.
        var slow = AddCar(inner, 60, maxSpeed: 4);
        var fast = AddCar(inner, 20, Speed);
        var blinked = false;
        var nearest = float.MaxValue;
        for (var i = 0; i < 20 * Second; i++)
        {
            traffic.Step();
            // The signal is sampled after each step, because it may be off again by the time the
            // loop ends.
            blinked |= traffic.Entities.Read<TrafficTargetDirectionComponent>(fast).Direction == 1;
            nearest = Math.Min(nearest, Vector3.Distance(Place(slow), Place(fast)));
        }
        Assert.True(Place(fast).Z > Place(slow).Z + 50);
        Assert.Equal(outer, traffic.Entities.Read<TrafficPathComponent>(fast).CurrentGlobalPathIndex);
        // The path index can change while the car is still between the lanes. X near 103.5 shows
        // that it has really arrived.
        Assert.InRange(Place(fast).X, 103, 104);
        Assert.True(blinked);
        // This is the distance between the middles. Side by side on their own lanes the cars are
        // 3.5 m apart, so 2.5 m leaves a margin for the swerve.
        Assert.True(nearest > 2.5f, $"The cars came within {nearest:0.0} m of each other.");
    }

    [Fact]
    public void A_car_stays_behind_a_slow_one_while_the_other_lane_is_full()
    {
        AddCar(inner, 60, maxSpeed: 4);
        var fast = AddCar(inner, 40, Speed);
        // Nine cars stand at 20, 32 and so on up to 116 m. They drive as fast as the slow car
        // ahead, so the fast car finds the same 12 m spacing beside it for as long as it follows.
        for (float z = 20; z < 120; z += 12)
            AddCar(outer, z, maxSpeed: 4);
        traffic.Step(15 * Second);
        Assert.Equal(inner, traffic.Entities.Read<TrafficPathComponent>(fast).CurrentGlobalPathIndex);
    }

    /// <param name="ahead">Metres by which the middle of the bus is ahead of that of the car.</param>
    [Theory]
    [InlineData(-12, true)]
    [InlineData(-6, false)]
    [InlineData(6, false)]
    [InlineData(12, true)]
    public void A_car_has_no_room_on_a_lane_where_a_bus_is_beside_it(float ahead, bool hasRoom)
    {
        Entity car = AddCar(inner, 50, maxSpeed: 4), bus = AddCar(outer, 50 + ahead, maxSpeed: 4);
        // The size has to be set before the step, since the gap is judged from the hash map that
        // is read after it. With ahead at -12 the bus covers 32 to 44 m, clear of the car's middle
        // at 50; with -6 it covers 38 to 50 and reaches it.
        traffic.Entities.Write<BoundsComponent>(bus).Size = new Vector3(3, 3, 12);
        traffic.Step(Second);
        var cars = traffic.Entities.Singleton<TrafficObstacleSystem.Singleton>().CarHashMap;
        Assert.Equal(hasRoom, GapBehind.IsLargeEnough(cars, outer, car));
    }

    /// <summary>Halfway to the other lane, the car would have to stop for the standing car, and would block both lanes.</summary>
    [Theory]
    [InlineData(20)]
    [InlineData(32)]
    [InlineData(44)]
    public void A_car_doesnt_join_a_lane_beyond_a_standing_car(float ahead)
    {
        var settings = traffic.Entities.Query().All<TrafficChangeLaneConfigReference>().Single();
        // Equal limits fix the offset at 25 m, so each case puts the standing car at a known place
        // relative to it: 5 m short of it, or 7 or 19 m beyond.
        traffic.Entities.Write<TrafficChangeLaneConfigReference>(settings).Config =
            new() { MinChangeLaneOffset = 25, MaxChangeLaneOffset = 25 };
        AddCar(inner, 60, maxSpeed: 4);
        var fast = AddCar(inner, 38, Speed);
        AddCar(outer, 38 + ahead, maxSpeed: 0);
        for (var i = 0; i < 20 * Second; i++)
        {
            traffic.Step();
            var stands = traffic.Entities.Read<SpeedComponent>(fast).Value < 0.1f;
            // Midway between the lanes is X 101.75. Merely passing through this band is fine; only
            // a car that also stands there fails, and a check after the loop could miss it.
            Assert.False(stands && Place(fast).X is > 101 and < 102.5f, $"It blocks both lanes after {i} frames.");
        }
        // Z 200 lies beyond the standing car in each case, the farthest being at Z 182, so waiting
        // behind it for good fails as well.
        Assert.True(Place(fast).Z > 200);
    }

    /// <summary>
    /// The test makes both change lanes without waiting for a gap. They drive side by side, but reach the middle lane several metres apart.
    /// </summary>
    [Fact]
    public void Two_cars_that_join_a_lane_from_both_sides_dont_touch()
    {
        var third = AddLane(107, 2);
        traffic.Graph.AddParallelPath(outer, third);
        traffic.Graph.AddParallelPath(third, outer);
        Entity first = AddCar(inner, 50, Speed), second = AddCar(third, 51, Speed);
        traffic.Step(4 * Second);
        for (var i = 0; i < 5 * Second; i++)
        {
            // The second car gets its order 25 steps later, which is up to 7 m of driving. Both
            // have had four seconds to gather speed, so the delay turns into distance.
            if (i is 0 or Second / 2)
                traffic.Entities.Write<TrafficChangeLaneComponent>(i == 0 ? first : second).ForceLaneIndex = outer;
            traffic.Step();
            var offset = Vector3.Abs(Place(first) - Place(second));
            // Either gap is enough: more than 1.8 m sideways, or more than a car's length along
            // the road. The axes can be checked separately because the lanes run along Z.
            Assert.True(offset.X > 1.8f || offset.Z > TestCar.Length, $"The cars touch after {i} frames.");
        }
        foreach (var car in new[] { first, second })
            Assert.Equal(outer, traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex);
    }

    /// <summary>While it changes lanes, a car doesn't look at lights. If it began at a red one, it used to stand there for good.</summary>
    [Fact]
    public void A_car_that_waits_for_a_lane_change_starts_when_the_other_lane_is_free_and_its_light_is_green()
    {
        var car = AddCar(inner, 50, Speed);
        var blocker = AddCar(outer, 60, maxSpeed: 0);
        var entities = traffic.Entities;
        // The request comes before the first step, so the car hasn't moved and has to be still at
        // 50 m after the wait.
        WaitForLane(car, inner, outer);
        traffic.Step(5 * Second);
        Assert.Equal(50, Place(car).Z - 100, 0.5f);

        entities.AddIdleState(car, TrafficIdleState.IsWaitingForGreenLight);
        entities.Destroy(blocker);
        traffic.Step(Second);
        // The blocker is gone by now, so only the red light can hold the car back. Without this
        // check, a change that ignores the light would pass.
        Assert.False(entities.IsEnabled<TrafficChangingLaneEventTag>(car));

        entities.RemoveIdleState(car, TrafficIdleState.IsWaitingForGreenLight);
        traffic.Step(8 * Second);
        Assert.Equal(outer, entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex);
        // The car has to drive on too: Z 180 is 30 m beyond the place where it waited.
        Assert.True(Place(car).Z > 180);
    }

    /// <summary>They used to wait for each other for good, and the whole street behind them.</summary>
    /// <param name="ahead">Metres by which the middle of the second one is ahead.</param>
    [Theory]
    [InlineData(0, TestCar.Length, TestCar.Length)]
    [InlineData(-1, TestCar.Length, TestCar.Length)]
    [InlineData(3, TestCar.Length, TestCar.Length)]
    [InlineData(-6, TestCar.Length, TestCar.Length)]
    [InlineData(0, TestCar.Length, 12)]
    [InlineData(3, TestCar.Length, 12)]
    [InlineData(0, 12, 12)]
    [InlineData(-4, 12, 12)]
    public void Two_vehicles_side_by_side_that_wait_for_each_others_lane_go_one_after_the_other(float ahead, float length, float other)
    {
        Entity first = AddCar(inner, 50, Speed), second = AddCar(outer, 50 + ahead, Speed);
        traffic.Entities.Write<BoundsComponent>(first).Size = SizeOf(length);
        traffic.Entities.Write<BoundsComponent>(second).Size = SizeOf(other);
        traffic.Step(2);
        WaitForLane(first, inner, outer);
        WaitForLane(second, outer, inner);
        // The vehicles are compared after each step, because a touch midway would leave no trace
        // in the final paths. Two of 12 m are 2.5 m wide, so on lanes 3.5 m apart they begin with
        // just 1 m between them.
        for (var i = 0; i < 20 * Second; i++)
        {
            traffic.Step();
            Assert.False(ObstacleLayoutHelper.Intersects(Ground(first), Ground(second), fullCalc: true), $"They touch after {i} frames.");
        }
        // Both must have swapped. One that gives up its request, or waits until the end, fails
        // here.
        Assert.Equal(outer, traffic.Entities.Read<TrafficPathComponent>(first).CurrentGlobalPathIndex);
        Assert.Equal(inner, traffic.Entities.Read<TrafficPathComponent>(second).CurrentGlobalPathIndex);

        // Anything longer than a car is also made as wide as a truck, 2.5 m instead of 1.8 m.
        static Vector3 SizeOf(float length) => new(length > TestCar.Length ? 2.5f : 1.8f, 1.5f, length);
    }

    /// <summary>The one behind couldn't get past the first one, which waited for it to be gone.</summary>
    [Theory]
    [InlineData(5)]
    [InlineData(6)]
    public void A_car_joins_the_other_lane_before_one_behind_it_that_has_already_begun_to(float behind)
    {
        Entity first = AddCar(inner, 60, Speed), second = AddCar(inner, 60 - behind, Speed);
        traffic.Step(2);
        // The order matters: the rear car asks first, and the front one five steps, or 0.1
        // seconds, later. The other way round, the front car would already have the earlier claim.
        WaitForLane(second, inner, outer);
        traffic.Step(5);
        WaitForLane(first, inner, outer);
        traffic.Step(20 * Second);
        foreach (var car in new[] { first, second })
            Assert.Equal(outer, traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex);
    }

    /// <summary>
    /// Returns the vehicle's outline on the ground, turned with it. A check by distance alone would
    /// be wrong for long vehicles that stand at an angle during a change.
    /// </summary>
    ObstacleLayout Ground(Entity vehicle)
    {
        var place = traffic.Entities.Read<LocalTransform>(vehicle);
        var extents = traffic.Entities.Read<BoundsComponent>(vehicle).Extents;
        return ObstacleLayoutHelper.GetLayout(place.Position, place.Rotation, extents, targetOffset: 0, calcLimits: true);
    }

    /// <summary>
    /// Asks for a change from path own to path other without waiting for the systems to choose one.
    /// The assertion stops the test at once if the request is refused, so a later failure is about
    /// the driving. The car must already be on own.
    /// </summary>
    void WaitForLane(Entity car, int own, int other) => Assert.True(TrafficChangeLaneUtils.SetWaitForChangeLane(
        traffic.Entities,
        traffic.World.GetOrCreate<BeginSimulation>().Commands,
        own,
        other,
        0,
        car,
        ref traffic.Entities.Write<TrafficPathComponent>(car),
        ref traffic.Entities.Write<TrafficDestinationComponent>(car),
        ref traffic.Entities.Write<TrafficStateComponent>(car),
        traffic.Entities.Read<LocalTransform>(car),
        Entity.Null));

    /// <summary>
    /// Nodes 5 to 10 admit only public transport, and node 5 is at Z 300. The car starts at Z 200
    /// and so has 100 m to get out. The link leads only from the bus lane to the open one, so it
    /// can't come back.
    /// </summary>
    [Fact]
    public void A_car_leaves_a_lane_that_continues_as_a_bus_lane()
    {
        int busLane = AddLane(200, 0, busesFrom: 5), open = AddLane(203.5f, 1);
        traffic.Graph.AddParallelPath(busLane, open);
        traffic.Graph.GetPathData(busLane).Options |= PathOptions.HasCustomNode;
        var car = AddCar(busLane, 100, Speed);
        traffic.Step(18 * Second);
        Assert.Equal(open, traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex);
        Assert.InRange(Place(car).X, 203, 204);
        // Z 320 is past the first bus node, so a car that just stopped before it would fail.
        Assert.True(Place(car).Z > 320);
    }

    [Fact]
    public void A_car_that_changes_out_of_an_ending_lane_continues_at_the_end_of_the_new_one()
    {
        int ending = AddLane(200, 0, busesFrom: 5), open = AddLane(203.5f, 1);
        traffic.Graph.AddParallelPath(ending, open);
        ref var path = ref traffic.Graph.GetPathData(ending);
        path.Options |= PathOptions.HasCustomNode;
        // The path and the car's destination each hold a connection type, so the test sets both to
        // the same value.
        path.PathConnectionType = PathConnectionType.PathPoint;
        var behind = traffic.NodesOfPaths.TryToGetConnectedNode(inner);
        // Joins the end of the open lane to the inner path, so that there is somewhere to
        // continue. Lanes from AddLane have no connection at their end.
        traffic.Entities.Buffer<PathConnectionElement>(traffic.NodesOfPaths.TryToGetConnectedNode(open)).Add(new PathConnectionElement
        {
            GlobalPathIndex = inner,
            ConnectedHash = -1,
            ConnectedSubHash = -1,
            ConnectedNodeEntity = behind,
            ConnectedSubNodeEntity = behind
        });
        var car = AddCar(ending, 100, Speed);
        traffic.Entities.Write<TrafficDestinationComponent>(car).PathConnectionType = PathConnectionType.PathPoint;
        // From Z 200 to the end at 500 takes at least 21.6 seconds at full speed. After 18 the car
        // must therefore still be on the open lane, and after 30 on the next path.
        traffic.Step(18 * Second);
        Assert.Equal(open, traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex);
        traffic.Step(12 * Second);
        Assert.Equal(inner, traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex);
    }

    /// <summary>
    /// The other car starts 8 m behind on the lane that this one is sent to. It ends up ahead,
    /// which shows that the car let it pass instead of cutting in.
    /// </summary>
    [Fact]
    public void A_car_that_is_sent_away_from_the_wrong_lane_changes_behind_other_cars()
    {
        AddSystemsToSend();
        Entity car = AddCar(inner, 100, Speed), other = AddCar(outer, 92, Speed);
        traffic.Step(3 * Second);
        SendToEndOfOuterLane(car);
        traffic.Step(15 * Second);
        Assert.Equal(outer, traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex);
        Assert.InRange(Place(car).X, 103, 104);
        Assert.True(Place(other).Z > Place(car).Z);
    }

    /// <summary>
    /// The standing car at Z 215 keeps the lane change from happening, so the car is still waiting
    /// when its order is withdrawn. X near 100 at the end shows that nothing of the change remains.
    /// </summary>
    [Fact]
    public void A_car_that_is_called_back_while_it_waits_for_the_other_lane_continues_on_its_own()
    {
        AddSystemsToSend();
        var car = AddCar(inner, 100, Speed);
        AddCar(outer, 115, maxSpeed: 0);
        traffic.Step(Second);
        SendToEndOfOuterLane(car);
        traffic.Step(10 * Second);
        Assert.InRange(Place(car).Z, 200, 215);

        traffic.Entities.Singleton<TrafficCustomPathStructuralSystem.Singleton>().RemoveComponents(car);
        traffic.Step(10 * Second);
        Assert.True(Place(car).Z > 250);
        Assert.InRange(Place(car).X, 99.5f, 100.5f);
    }

    /// <summary>A bus that missed its lane change used to drive to the end of the lane, and to turn back there.</summary>
    [Fact]
    public void A_bus_that_had_to_reverse_still_changes_lanes_where_its_route_does()
    {
        TransitSystems.RegisterFixedRouteSystems(traffic.World);
        // The bus starts at Z 120 and its route changes lanes at Z 260. In five seconds it gets to
        // Z 189 at most, so the reversing is over well before the change is due.
        var bus = AddBus(changesAt: 160);
        traffic.Step(5 * Second);
        var behind = Place(bus) - new Vector3(0, 0, 10);
        traffic.Entities.Add(
            bus,
            new TrafficCustomDestinationComponent { Destination = behind, Flags = DestinationStateFlags.ReverseMovement });
        traffic.Step(4 * Second);
        // The component disappears once the bus has got there. If it were still present, the rest
        // would test a bus that is still reversing.
        Assert.False(traffic.Entities.Has<TrafficCustomDestinationComponent>(bus));

        // The limit on steps keeps the test from running for ever. If the change never begins, the
        // bus is somewhere else and the range below fails.
        for (var i = 0; i < 30 * Second && !traffic.Entities.IsEnabled<TrafficChangingLaneEventTag>(bus); i++)
            traffic.Step();
        Assert.InRange(Place(bus).Z, 250, 265);
        traffic.Step(4 * Second);
        Assert.InRange(Place(bus).X, 103, 104);
    }

    /// <summary>
    /// What keeps the bus from changing lanes at the place that its route gives.
    /// </summary>
    public enum Hindrance
    {
        StandingCar,
        BacksUpMeanwhile,
        DrivesRoundSomethingBefore,
    }

    /// <summary>It used to wait beside the standing car for good, or to turn back at the end of its lane.</summary>
    [Theory, InlineData(Hindrance.StandingCar), InlineData(Hindrance.BacksUpMeanwhile), InlineData(Hindrance.DrivesRoundSomethingBefore)]
    public void A_bus_that_cannot_change_lanes_where_its_route_does_changes_farther_ahead(Hindrance hindrance)
    {
        // In world coordinates, while AddBus counts metres along the lane, hence the 100 between
        // them.
        const float place = 260;
        TransitSystems.RegisterFixedRouteSystems(traffic.World);
        var bus = AddBus(changesAt: place - 100);
        // This is Z 275, exactly where the route would have the bus arrive on the outer lane.
        if (hindrance == Hindrance.StandingCar)
            AddCar(outer, 175, maxSpeed: 0);
        if (hindrance == Hindrance.BacksUpMeanwhile)
            SendOnce(() => traffic.Entities.IsEnabled<TrafficChangingLaneEventTag>(bus), metres: -5);
        // The detour begins near Z 240 and ends near 280, so the bus passes the place of the
        // change at 260 while it follows another destination.
        if (hindrance == Hindrance.DrivesRoundSomethingBefore)
            SendOnce(() => Place(bus).Z > place - 20, metres: 40);
        // Ends at the first step beyond Z 450. The lane goes on to 500, so the bus is checked
        // before it could turn back at the end.
        for (var i = 0; i < 60 * Second && Place(bus).Z < 450; i++)
            traffic.Step();
        Assert.InRange(Place(bus).Z, 450, 460);
        Assert.InRange(Place(bus).X, 103, 104);

        // Steps the world until the condition holds, then sends the bus that many metres along the
        // lane, backwards if negative. It asserts the condition again, since the loop also ends
        // when time runs out and the hindrance would then never have happened.
        void SendOnce(Func<bool> when, float metres)
        {
            for (var i = 0; i < 60 * Second && !when(); i++)
                traffic.Step();
            Assert.True(when());
            traffic.Entities.Add(
                bus,
                new TrafficCustomDestinationComponent
                {
                    Destination = Place(bus) + new Vector3(0, 0, metres),
                    Flags = metres < 0 ? DestinationStateFlags.ReverseMovement : 0,
                });
        }
    }

    /// <param name="changesAt">Position of the lane change, in metres along the inner lane.</param>
    Entity AddBus(float changesAt)
    {
        // The route has four places: the start, the change on the inner lane, the arrival 15 m
        // farther on the outer one, and the outer lane's end.
        var places = new DynamicBuffer<FixedRouteNodeElement>();
        Add(inner, 0, FixedRouteNodeType.Default);
        Add(inner, changesAt, FixedRouteNodeType.ChangeLane);
        Add(outer, changesAt + 15, FixedRouteNodeType.Default);
        Add(outer, 400, FixedRouteNodeType.Default);
        var route = traffic.Entities.Create();
        traffic.Entities.Add(route, places);

        var bus = AddCar(inner, 20, Speed);
        // Turns an ordinary car into one that follows a route. The systems for fixed routes must
        // have been registered by the caller.
        traffic.Entities.Remove<TrafficDefaultTag>(bus);
        traffic.Entities.Add<TrafficFixedRouteTag>(bus);
        // The bus starts at 20 m, already past place 0, so it heads for place 1. The destination
        // below has to name the same place.
        traffic.Entities.Add(bus, new TrafficFixedRouteComponent { RouteEntity = route, RouteNodeIndex = 1, RouteLength = places.Length });
        traffic.Entities.Write<TrafficDestinationComponent>(bus).Destination = places[1].Position;
        return bus;

        void Add(int lane, float metres, FixedRouteNodeType type) => places.Add(new FixedRouteNodeElement
        {
            TrafficNodeEntity = traffic.NodesOfPaths.TryToGetSourceNode(lane),
            Position = traffic.Graph.GetStartPosition(lane) + new Vector3(0, 0, metres),
            PathKey = lane,
            CustomLocalTargetWaypointIndex = (int)(metres / 40) + 1,
            NodeType = type,
            CustomSpeedLimit = Speed,
        });
    }

    /// <summary>
    /// Must run before SendToEndOfOuterLane, which looks up the singletons of two of these systems.
    /// The configuration gets an entity of its own.
    /// </summary>
    void AddSystemsToSend()
    {
        TransitSystems.RegisterFixedRouteSystems(traffic.World);
        traffic.World.CreateAndAddSystemUnmanaged<TrafficPathfindingSystem>();
        traffic.World.CreateAndAddSystemUnmanaged<TrafficCustomPathStructuralSystem>();
        traffic.World.CreateAndAddSystemUnmanaged<TrafficCustomPathEventSystem>();
        traffic.Entities.Add(traffic.Entities.Create(), new TrafficPathAgentConfigReference { Config = new() });
    }

    void SendToEndOfOuterLane(Entity car)
    {
        // The car gets the components for a custom path first, then the request for a path to the
        // outer lane's end node. Being on the inner lane, it can only follow that path by changing
        // over.
        traffic.Entities.Singleton<TrafficCustomPathStructuralSystem.Singleton>().AddComponents(car);
        traffic.Entities.Singleton<TrafficCustomPathEventSystem.Singleton>()
            .FindPath(car, traffic.NodesOfPaths.TryToGetConnectedNode(outer));
    }

    [Fact]
    public void A_car_passes_the_players_over_the_pavement_where_there_is_no_other_lane()
    {
        // This lane gets no parallel path, so a lane change is impossible and the car has to drive
        // round.
        var only = AddLane(200, 0);
        Entity players = AddCar(only, 200, maxSpeed: 0), car = AddCar(only, 150, Speed);
        // Without the traffic tag, and with the player's, the standing vehicle no longer counts as
        // one of the traffic's cars.
        traffic.Entities.Remove<TrafficTag>(players);
        traffic.Entities.Add<PlayerTag>(players);
        traffic.Step(40 * Second);
        Assert.True(Place(car).Z > Place(players).Z + 20);
    }

    /// <summary>The other lane is free, so there is no need to squeeze past on this one.</summary>
    [Fact]
    public void A_car_takes_the_other_lane_past_a_wreck()
    {
        var car = SendPast(out var nearest, new Vector3(100, 0, 250), laneChange: -1);
        Assert.Equal(outer, traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex);
        Assert.True(Place(car).Z > 300);
        // Passing on the other lane brings the middles about 3.5 m together; the upper limit shows
        // that the car did drive past the wreck.
        Assert.InRange(nearest, 1.8f, 5);
    }

    /// <summary>
    /// The wreck stands on the outer lane, 11 m ahead, and comes into view only as the car turns
    /// towards it. The test leaves open which lane it ends on, but the change must not stay
    /// pending.
    /// </summary>
    [Fact]
    public void A_car_that_sees_a_wreck_on_its_new_lane_during_a_change_gets_past()
    {
        var car = SendPast(out var nearest, new Vector3(103.5f, 0, 211), laneChange: outer);
        Assert.True(Place(car).Z > 300);
        Assert.True(nearest > 1.8f);
        Assert.False(traffic.Entities.IsEnabled<TrafficChangingLaneEventTag>(car));
    }

    /// <summary>The car sees the wreck right ahead, and so can't begin to turn onto the other lane.</summary>
    [Theory]
    [InlineData(6, 2.6f)]
    [InlineData(8, 3.4f)]
    public void A_car_that_stands_too_close_to_a_wreck_to_change_lanes_reverses_first(float distance, float seenWithin)
    {
        // The wreck is 111 m along the lane, so the car starts exactly the given distance behind
        // it.
        var car = SendPast(out var nearest, new Vector3(100, 0, 211), laneChange: -1, from: 111 - distance, seenWithin);
        Assert.True(Place(car).Z > 300);
        Assert.True(nearest > 1.8f);
    }

    /// <param name="seenWithin">The car sees the wreck within this distance beside its middle, in metres.</param>
    Entity SendPast(out float nearest, Vector3 place, int laneChange, float from = 100, float seenWithin = 1.8f)
    {
        traffic.Entities.Write<TrafficCollisionConfigReference>(
            traffic.Entities.Query().All<TrafficCollisionConfigReference>().Single()).Config
            = new() { AvoidanceType = AvoidanceType.Advanced };
        traffic.World.CreateAndAddSystemUnmanaged<TrafficAdvancedAvoidanceSystem>();
        var wreck = AddWreck(place);
        var car = AddCar(inner, from, Speed);
        traffic.Entities.Write<TrafficChangeLaneComponent>(car).ForceLaneIndex = laneChange;
        // The avoidance works on these components. Both tags start disabled, so they are present
        // for the systems to switch on.
        traffic.Entities.Add<TrafficRaycastObstacleComponent>(car);
        traffic.Entities.AddDisabled<TrafficCustomRaycastTargetTag>(car);
        traffic.Entities.AddDisabled<TrafficAvoidanceTag>(car);
        nearest = float.MaxValue;
        for (var i = 0; i < 30 * Second; i++)
        {
            // Sight is worked out before each step and written to the car, so the step reacts to
            // the current positions. At 6 m the reported distance is 6 - 3.1 = 2.9 m; when nothing
            // is seen, the entity is null and the distance 0.
            var isSeen = IsSeen(car, place, seenWithin);
            traffic.Entities.Write<TrafficRaycastObstacleComponent>(car) = traffic.Entities.Read<TrafficRaycastObstacleComponent>(car) with
            { HasObstacle = isSeen, ObstacleEntity = isSeen ? wreck : Entity.Null, Distance = isSeen ? place.Z - Place(car).Z - 3.1f : 0 };
            traffic.Step();
            nearest = MathF.Min(nearest, Vector3.Distance(place, Place(car)));
        }
        return car;
    }

    Entity AddWreck(Vector3 place)
    {
        var wreck = traffic.Entities.Create(ComponentType.Of<LocalToWorld>());
        traffic.Entities.Write<LocalToWorld>(wreck).Value = Matrix4x4.CreateTranslation(place);
        traffic.Entities.Add(wreck, new BoundsComponent { Extents = new Vector3(0.9f, 0.8f, 0.9f) });
        traffic.Entities.Add(wreck, new TrafficObstacleTag { ObstacleType = TrafficObstacleType.Static });
        return wreck;
    }

    /// <summary>
    /// The wreck is seen up to 12 m ahead and near the line from the car to its next waypoint. From
    /// X 100, Z 200, a wreck at X 103.5, Z 211 is 3.5 m off a line straight ahead, and unseen. With
    /// the waypoint at X 103.5, Z 220 it is about 1.55 m off, and seen.
    /// </summary>
    bool IsSeen(Entity car, Vector3 place, float within)
    {
        var offset = place - Place(car);
        var aim = Vector3.Normalize(traffic.Entities.Read<TrafficPathComponent>(car).DestinationWayPoint - Place(car));
        return offset.Z is > 0 and < 12 && Vector3.Distance(offset, aim * Vector3.Dot(offset, aim)) < within;
    }

    Vector3 Place(Entity car) => TestCar.PlaceOf(traffic, car);

    /// <summary>
    /// A maxSpeed of 0 makes a standing car. ForceLaneIndex at -1 forces no lane, and the event tag
    /// is added but switched off, so that a change can enable it and tests can query it.
    /// </summary>
    Entity AddCar(int lane, float metres, float maxSpeed)
    {
        var car = traffic.AddCar(lane, metres);
        traffic.Entities.Write<TrafficSettingsComponent>(car).MaxSpeed = maxSpeed;
        traffic.Entities.Add(car, new TrafficChangeLaneComponent { ForceLaneIndex = -1 });
        traffic.Entities.Add<TrafficChangingLaneEventTag>(car);
        traffic.Entities.SetEnabled<TrafficChangingLaneEventTag>(car, false);
        return car;
    }

    /// <summary>
    /// Adds a straight lane of 11 nodes, 40 m apart, from Z 100 to 500; the path length has to
    /// match. From node busesFrom on, only public transport is admitted, and the default leaves the
    /// whole lane open. Callers add the parallel links.
    /// </summary>
    int AddLane(float x, int number, int busesFrom = int.MaxValue)
    {
        var path = traffic.Graph.GetEmptyPaths(1)[0];
        traffic.Graph.AddPath(new PathData
        {
            PathIndex = path,
            PathLength = 400,
            ConnectedPathIndex = -1,
            SourceLaneIndex = number,
            TrafficGroup = TrafficGroupType.Default,
        });
        traffic.Graph.AddRouteNodes(path, [.. Enumerable.Range(0, 11).Select(i => new RouteNodeData
        {
            Position = new Vector3(x, 0, 100 + 40 * i),
            SpeedLimit = Speed,
            ForwardNodeDirection = true,
            TrafficGroup = i < busesFrom ? TrafficGroupType.Default : TrafficGroupType.PublicTransport,
        })]);
        traffic.NodesOfPaths.AddPath(path, AddNode(100), AddNode(500));
        return path;

        Entity AddNode(float z) => TestTown.AddNode(traffic, new Vector3(x, 0, z), Vector3.UnitZ, Entity.Null);
    }
}
