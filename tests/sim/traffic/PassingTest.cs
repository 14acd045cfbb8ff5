using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public class PassingTest
{
    const int Second = 50;

    /// <summary>The player's car always counts as having a driver, even if he has left it there for an hour.</summary>
    /// <param name="isInOnePiece">Only within a piece of road does the graph know the oncoming lane.</param>
    [Theory, InlineData(true), InlineData(false)]
    public void Cars_pass_one_that_the_player_leaves_standing(bool isInOnePiece)
    {
        using var traffic = new TrafficWorld();
        var street = isInOnePiece ? TwoWayStreet(traffic) : new TestTown(traffic, block: 200, lit: false).Streets[0];
        var players = traffic.AddCar(street, 120);
        traffic.Entities.Add<TrafficPlayerControlTag>(players);
        traffic.Entities.AddIdleState(players, TrafficIdleState.UserCreated);
        var car = traffic.AddCar(street, 90);
        traffic.Step(40 * Second);
        Assert.True(Vector3.Distance(TestCar.PlaceOf(traffic, car), TestCar.PlaceOf(traffic, players)) > 20);
    }

    /// <summary>It began to turn, had no room for it, and tried that for a minute, over and over. All others waited behind it.</summary>
    [Theory, InlineData(0.5f), InlineData(1), InlineData(2)]
    public void A_car_that_stands_too_close_to_swing_out_backs_up_first(float gap)
    {
        using var traffic = new TrafficWorld();
        var street = TwoWayStreet(traffic);
        var players = traffic.AddCar(street, 120);
        traffic.Entities.Add<TrafficPlayerControlTag>(players);
        traffic.Entities.AddIdleState(players, TrafficIdleState.UserCreated);
        var car = traffic.AddCar(street, 120 - TestCar.Length - gap);
        traffic.Step(45 * Second);
        Assert.True(Vector3.Distance(TestCar.PlaceOf(traffic, car), TestCar.PlaceOf(traffic, players)) > 20);
    }

    /// <summary>Each waited for the other, although there was room to get back onto the own lane between them.</summary>
    [Fact]
    public void A_car_passes_although_somebody_stands_farther_ahead_on_the_oncoming_lane()
    {
        using var traffic = new TrafficWorld();
        var street = TwoWayStreet(traffic);
        var players = AddPlayersCar(traffic, street, 120);
        var oncoming = traffic.AddCar(traffic.Graph.GetOppositePath(street), 20);
        traffic.Entities.Write<TrafficSettingsComponent>(oncoming).MaxSpeed = 0;
        var car = traffic.AddCar(street, 110);
        traffic.Step(40 * Second);
        Assert.True(Vector3.Distance(TestCar.PlaceOf(traffic, car), TestCar.PlaceOf(traffic, players)) > 20);
    }

    /// <summary>A car that the player has taken is on no path, so others only notice it when they nearly touch it.</summary>
    /// <param name="changesLane">The car has begun to change lanes, but has no room to get onto the other one.</param>
    [Theory, InlineData(false), InlineData(true)]
    public void A_car_backs_up_and_passes_when_the_player_has_stopped_right_before_it(bool changesLane)
    {
        using var traffic = new TrafficWorld();
        var street = TwoWayStreet(traffic);
        var players = AddPlayersCar(traffic, street, 120);
        var car = traffic.AddCar(street, 120 - TestCar.Length - 0.3f);
        if (changesLane)
            traffic.Entities.Add<TrafficChangingLaneEventTag>(car);
        traffic.Step(5 * Second);
        Assert.InRange(Vector3.Distance(TestCar.PlaceOf(traffic, car), TestCar.PlaceOf(traffic, players)), TestCar.Length, 6);
        traffic.Step(40 * Second);
        Assert.True(Vector3.Distance(TestCar.PlaceOf(traffic, car), TestCar.PlaceOf(traffic, players)) > 20);
    }

    /// <summary>The car's own lane is free, so there is nothing to pass. It used to wait beside the other car for good.</summary>
    [Fact]
    public void A_car_that_changes_lanes_towards_one_that_the_player_has_left_stays_on_its_own()
    {
        using var traffic = new TrafficWorld();
        var street = TwoWayStreet(traffic);
        var players = AddPlayersCar(traffic, street, 120);
        var toOtherLane = traffic.Entities.Read<LocalTransform>(players).Right * 2.5f;
        traffic.Entities.Write<LocalTransform>(players).Position += toOtherLane;
        var car = traffic.AddCar(street, 112);
        traffic.Entities.Add<TrafficChangingLaneEventTag>(car);
        traffic.Entities.Write<TrafficPathComponent>(car).DestinationWayPoint = TestCar.PlaceOf(traffic, players);
        traffic.Step(8 * Second);
        Assert.InRange(Vector3.Distance(TestCar.PlaceOf(traffic, car), TestCar.PlaceOf(traffic, players)), 2, 8);
        traffic.Step(40 * Second);
        Assert.True(Vector3.Distance(TestCar.PlaceOf(traffic, car), TestCar.PlaceOf(traffic, players)) > 20);
    }

    /// <param name="metres">Where the player has left his car. At the second place, the bus only gets past it on its next path.</param>
    [Theory, InlineData(120), InlineData(172)]
    public void A_bus_passes_the_players_car_and_keeps_to_its_route(float metres)
    {
        using var traffic = new TrafficWorld();
        traffic.World.CreateAndAddSystemUnmanaged<TrafficFixedRouteSwitchTargetNodeSystem>();
        var street = TwoWayStreet(traffic);
        AddPlayersCar(traffic, street, metres);
        var route = new TestRoute(traffic, street);
        var bus = traffic.AddCar(street, 60);
        traffic.Entities.Remove<TrafficDefaultTag>(bus);
        traffic.Entities.Add<TrafficFixedRouteTag>(bus);
        traffic.Entities.Add(bus, route.Start());
        var passed = 0;
        for (var i = 0; i < 120 * Second; i++)
        {
            traffic.Step();
            var next = traffic.Entities.Read<TrafficFixedRouteComponent>(bus).RouteNodeIndex;
            passed = Math.Max(passed, next - 1);
            Assert.Equal(route.Paths[next - 1], traffic.Entities.Read<TrafficPathComponent>(bus).CurrentGlobalPathIndex);
        }
        Assert.InRange(passed, 3, route.Paths.Count);
    }

    /// <summary>
    /// The player stands beside the car that he has left last, so it stays there. A lorry needs more room than a car to return to its lane,
    /// and waited for the car farther ahead, which nobody drove away.
    /// </summary>
    /// <param name="wasParked">
    /// The player took the first car from its parking place. It used to get a driver who never drove off, and then stood there for good.
    /// </param>
    [Theory, InlineData(false), InlineData(true)]
    public void A_lorry_gets_past_two_cars_that_the_player_has_left_one_after_the_other(bool wasParked)
    {
        using var traffic = new TrafficWorld();
        var entities = traffic.Entities;
        var street = TwoWayStreet(traffic);
        var first = AddPlayersCar(traffic, street, 140);
        var last = AddPlayersCar(traffic, street, 120);
        var lorry = traffic.AddCar(street, 110);
        entities.Write<BoundsComponent>(lorry).Size = new Vector3(2.4f, 3, 8);
        entities.Remove<PlayerTag>(first);
        entities.SetEnabled<HasDriverTag>(first, false);
        if (wasParked)
            entities.AddIdleState(first, TrafficIdleState.Parking);
        traffic.Step(Second);
        entities.Remove<PlayerTag>(last);
        entities.SetEnabled<HasDriverTag>(last, false);
        var player = entities.Create();
        entities.Add<PlayerTag>(player);
        entities.Add(player, entities.Read<LocalTransform>(last));
        for (var i = 0; i < 50 * Second; i++)
        {
            traffic.Step();
            if (entities.IsEnabled<PooledEventTag>(first))
                entities.Write<LocalTransform>(first).Position = new Vector3(0, 0, 1000); // somebody has driven it away
        }
        Assert.True(Vector3.Distance(TestCar.PlaceOf(traffic, lorry), TestCar.PlaceOf(traffic, last)) > 20);
    }

    static Entity AddPlayersCar(TrafficWorld traffic, int street, float metres)
    {
        var car = traffic.AddCar(street, metres);
        traffic.Entities.Remove<TrafficTag>(car);
        traffic.Entities.Add<PlayerTag>(car);
        return car;
    }

    static int TwoWayStreet(TrafficWorld traffic)
    {
        var graph = traffic.Graph;
        var streets = new TestTown(traffic, block: 200, lit: false).Streets;
        var street = streets[0];
        var oncoming = streets.Find(other => Vector3.Distance(graph.GetStartPosition(other), graph.GetEndPosition(street)) < 4);
        graph.GetPathData(street).Options |= PathOptions.HasOppositeLane;
        graph.AddParallelPaths(street, [oncoming], hasOppositeLane: true);
        return street;
    }

    /// <summary>Oncoming cars used to wait for a minute when the passing car had lost its driver.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_car_that_is_removed_or_abandoned_while_it_passes_another_frees_the_oncoming_lane(bool isRemoved)
    {
        using var traffic = new TrafficWorld();
        var entities = traffic.Entities;
        var street = TwoWayStreet(traffic);
        AddPlayersCar(traffic, street, 120);
        var car = traffic.AddCar(street, 90);
        var claims = entities.Query().All<TrafficGuestComponent>();
        for (var second = 0; second < 30 && claims.IsEmpty; second++)
            traffic.Step(Second);
        Assert.False(claims.IsEmpty);

        if (isRemoved)
            entities.Destroy(car);
        else
            entities.SetEnabled<HasDriverTag>(car, false);
        traffic.Step(2);
        Assert.True(claims.IsEmpty);
    }

    /// <summary>It is told of no light meanwhile. So it waited for good behind a car that was left at one, and barred both lanes.</summary>
    [Theory, InlineData(LightState.Red, true), InlineData(LightState.Green, false)]
    public void A_car_that_is_changing_lanes_knows_whether_the_one_ahead_may_wait_for_green(LightState light, bool mayWait)
    {
        using var traffic = new TrafficWorld();
        var car = traffic.AddCar(TwoWayStreet(traffic), 90);
        var lights = traffic.Entities.Create();
        traffic.Entities.Add(lights, new LightHandlerComponent { State = light });
        var node = traffic.Entities.Read<TrafficDestinationComponent>(car).DestinationNode;
        traffic.Entities.Write<TrafficNodeComponent>(node).LightEntity = lights;
        traffic.Entities.Write<TrafficLightDataComponent>(car).LightStateOfTargetNode = LightState.Red;
        var ahead = new StandingObstacle(Entity.Null, Vector3.Zero, TestCar.PlaceOf(traffic, car), DistanceToEnd: 2);
        var obstacles = new StandingObstacles(traffic.Entities, traffic.Graph, map: null!, people: null);
        Assert.Equal(mayWait, obstacles.MayWait(car, ahead, blocked: default));
    }
}
