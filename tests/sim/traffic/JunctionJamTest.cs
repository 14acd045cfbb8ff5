using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Xunit;
using Drive = Streethaul.Content.TrafficValues;

namespace Streethaul.Tests.Sim;

/// <summary>Cars keep a junction free if they can't leave it. Otherwise queues through several junctions close to rings.</summary>
public class JunctionJamTest
{
    const int Second = 50;

    /// <summary>Drivers who wait for their own path to get free.</summary>
    static readonly TestTrafficValues patient = new() { Obstacle = Drive.Obstacles with { SelectOtherPathDuringJam = false } };

    /// <param name="metres">How far the standing car is from the junction.</param>
    [Theory]
    [InlineData(4, false)]
    [InlineData(9, true)]
    public void A_moving_car_enters_a_junction_without_lights_only_if_there_is_room_behind_it(float metres, bool enters)
    {
        using var traffic = new TrafficWorld(patient);
        var graph = traffic.Graph;
        var street = new TestTown(traffic, lit: false).Streets.First(path => graph.GetConnectedPaths(path).Length > 2);
        foreach (var turn in graph.GetConnectedPaths(street).ToArray())
            traffic.Entities.AddIdleState(traffic.AddCar(graph.GetConnectedPaths(turn)[0], metres), TrafficIdleState.UserCreated);
        var car = traffic.AddCar(street, 5);
        Vector3 line = graph.GetEndPosition(street), forward = traffic.Entities.Read<LocalTransform>(car).Forward;
        var farthest = float.MinValue;
        for (var i = 0; i < 20 * Second; i++)
        {
            traffic.Step();
            farthest = MathF.Max(farthest, Vector3.Dot(TestCar.PlaceOf(traffic, car) - line, forward));
        }
        Assert.InRange(farthest, enters ? 3 : -10, enters ? 30 : 0);
    }

    /// <summary>There is room for one more car behind the queue. It used to stop earlier, with its tail on the crosswalk.</summary>
    [Fact]
    public void A_car_that_has_to_stop_just_behind_a_junction_closes_up_until_it_has_left_it()
    {
        const float metres = 9;
        using var traffic = new TrafficWorld(patient);
        var (wayOver, exit) = AddJunction(traffic);
        traffic.Entities.AddIdleState(traffic.AddCar(exit, metres), TrafficIdleState.UserCreated);
        var car = traffic.AddCar(wayOver, 3);
        traffic.Step(15 * Second);
        var direction = traffic.Entities.Read<LocalTransform>(car).Forward;
        var tail = Vector3.Dot(TestCar.PlaceOf(traffic, car) - traffic.Graph.GetStartPosition(exit), direction) - TestCar.Length / 2;
        Assert.InRange(tail, 0, metres - 1.5f * TestCar.Length - 1);
    }

    /// <summary>It set off as if nobody needed that room, and then had to stop on the crosswalk.</summary>
    [Fact]
    public void A_car_leaves_the_room_behind_a_junction_to_one_that_drives_there_already()
    {
        const float atLine = 0.5f, justOut = 2, standing = 14; // metres
        using var traffic = new TrafficWorld(patient);
        var (wayOver, exit) = AddJunction(traffic);
        traffic.Entities.AddIdleState(traffic.AddCar(exit, standing), TrafficIdleState.UserCreated);
        traffic.AddCar(exit, justOut);
        var car = traffic.AddCar(wayOver, atLine);
        var start = TestCar.PlaceOf(traffic, car);
        traffic.Step(5 * Second);
        Assert.InRange(Vector3.Distance(start, TestCar.PlaceOf(traffic, car)), 0, 0.1f);
    }

    /// <summary>Cars that drove straight on used to take each place that got free behind the junction.</summary>
    [Fact]
    public void A_car_that_has_waited_for_long_to_turn_into_a_full_street_is_let_in()
    {
        const float atLine = 0.5f, standing = 12, behindIt = 5; // metres
        var usual = new TestTrafficValues();
        using var traffic = new TrafficWorld(usual with { Obstacle = usual.Obstacle with { StuckTime = float.MaxValue } });
        traffic.World.Find<TrafficCullStuckedSystem>()!.Enabled = false;
        var (wayOver, exit) = AddJunction(traffic);
        var turn = traffic.Graph.GetConnectedByPaths(exit).ToArray().MinBy(path => traffic.Graph.GetPathData(path).PathLength);
        traffic.Entities.AddIdleState(traffic.AddCar(exit, standing), TrafficIdleState.UserCreated);
        var last = traffic.AddCar(exit, behindIt);
        traffic.AddCar(wayOver, atLine);
        var car = traffic.AddCar(turn, atLine);
        traffic.Entities.SetEnabled<TrafficAtLightNodeTag>(car, true);
        traffic.Step(25 * Second);
        traffic.Entities.Destroy(last);
        traffic.Step(5 * Second);
        Assert.Equal(exit, traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex);
    }

    /// <summary>Nobody removes stuck cars here, so one jam that doesn't open would soon reach all of them.</summary>
    [Fact]
    public void Cars_in_a_crowded_town_without_lights_keep_moving()
    {
        const int cars = 46, patience = 60; // seconds
        using var traffic = new TrafficWorld(patient);
        traffic.World.Find<TrafficCullStuckedSystem>()!.Enabled = false;
        traffic.AddCars(cars, new TestTown(traffic, block: 50, lit: false).Streets);
        var places = new Vector3[cars];
        var since = new int[cars];
        for (var second = 0; second < 300; second++)
        {
            traffic.Step(Second);
            for (var i = 0; i < cars; i++)
            {
                var place = TestCar.PlaceOf(traffic, traffic.Cars[i]);
                if (Vector3.Distance(place, places[i]) > 4)
                    (places[i], since[i]) = (place, second);
                Assert.True(second - since[i] < patience, $"Car {i} has stood at {place} since second {since[i]}.");
            }
        }
    }

    /// <summary>In a narrow turning loop, a car that came in used to wait for the one that left it, and that one for the first.</summary>
    /// <param name="isSplit">Whether the way back is a path of its own.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_car_doesnt_wait_for_one_that_has_already_turned_back(bool isSplit)
    {
        using var traffic = new TrafficWorld();
        const float radius = 3, length = 15, lengthBack = 40;
        var centre = new Vector3(100, 0, 100);
        Vector3[] there =
        [
            centre - new Vector3(radius, 0, length),
            .. Enumerable.Range(0, 9).Select(i => i * MathF.PI / 8)
                .Select(angle => centre + radius * new Vector3(-MathF.Cos(angle), 0, MathF.Sin(angle))),
        ];
        var end = there[^1] - Vector3.UnitZ * lengthBack;
        var entry = TestLane.Add(traffic, isSplit ? there : [.. there, end]);
        var exit = isSplit ? TestLane.Add(traffic, [there[^1], end], after: entry) : entry;
        var left = traffic.AddCar(exit, traffic.Graph.GetPathData(exit).PathLength - lengthBack + length - 3);
        var car = traffic.AddCar(entry, 2);
        traffic.Entities.AddIdleState(left, TrafficIdleState.UserCreated);
        traffic.Step(10 * Second);
        Assert.InRange(TestCar.PlaceOf(traffic, car).Z, centre.Z - 2, centre.Z + 2 * radius);
    }

    /// <summary>Returns the path straight across a junction without lights, and the one behind it.</summary>
    static (int WayOver, int Exit) AddJunction(TrafficWorld traffic)
    {
        var graph = traffic.Graph;
        var street = new TestTown(traffic, lit: false).Streets.First(path => graph.GetConnectedPaths(path).Length > 2);
        var wayOver = graph.GetConnectedPaths(street).ToArray()
            .First(path => graph.GetPathData(path).PathRoadType == PathRoadType.StraightRoad);
        return (wayOver, graph.GetConnectedPaths(wayOver)[0]);
    }
}
