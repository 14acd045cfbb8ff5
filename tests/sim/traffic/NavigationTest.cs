/*
 * Lets cars drive through a small test town and checks which path they are on, using the path
 * index in their TrafficPathComponent. Two tests run a crowd for minutes and look at it once a
 * second, for cars that are stuck and for cars in a closed street. The third puts a single car
 * beside its path by hand and checks how each OutOfPathResolveMethod deals with that. Paths, nodes
 * and waypoints come from the graph that TestTown fills, so the town must be built before cars are
 * added.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

public class NavigationTest
{
    /// <summary>In seconds. Longer than any queue at the lights of a small town.</summary>
    const float LongestWait = 90;

    [Fact]
    public void All_cars_keep_driving_from_node_to_node_for_ten_minutes()
    {
        using var traffic = new TrafficWorld();
        var town = new TestTown(traffic);
        traffic.AddCars(24, town.Streets);
        traffic.World.CreateAndAddSystemUnmanaged<TrafficTargetCustomSystem>();
        // Eight of the 24 cars get distances of their own, so both kinds have to get along in the
        // same streets.
        foreach (var car in traffic.Cars.Take(8))
            SetWideTurns(traffic.Entities, car);

        // For each car, the second at which it was first seen on its current path. The keys are
        // fixed here, so a car that joined later would cause a KeyNotFoundException below.
        var since = traffic.Cars.ToDictionary(car => car, _ => 0.0);
        // No path has the index -1, so the first look counts as a change and starts the clock at
        // second 0.
        var path = traffic.Cars.ToDictionary(car => car, _ => -1);
        for (var second = 0; second < 600; second++)
        {
            traffic.Step(50);
            foreach (var car in traffic.Cars)
            {
                var now = traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
                if (now != path[car])
                    since[car] = second;
                path[car] = now;
                // A car that changed its path at second 30 and is still on it at second 120 fails,
                // because 120 - 30 is no longer below 90.
                Assert.True(second - since[car] < LongestWait, $"{car} has been on path {now} since second {since[car]}");
            }
        }
    }

    /// <summary>Long vehicles have their own distances at which they switch to the next waypoint.</summary>
    static void SetWideTurns(EntityManager entities, Entity car)
    {
        entities.Add<TrafficCustomTargetingTag>(car);
        entities.Add(car, new TrafficDestinationSharedConfig
        {
            MinDistanceToTarget = 4,
            MinDistanceToPathPointTarget = 2,
            MinDistanceToNewLight = 8,
            MaxDistanceFromPreviousLightSQ = 20,
            MinDistanceToTargetRouteNode = 3,
        });
    }

    /// <summary>Cars prefer the emptiest streets, and a closed one is always empty.</summary>
    [Fact]
    public void No_car_turns_into_a_closed_street()
    {
        using var traffic = new TrafficWorld();
        var town = new TestTown(traffic);
        var middle = new Vector3(180, 0, 180);
        Entity Entrance(int street) => traffic.NodesOfPaths.TryToGetSourceNode(street);
        // Any street that begins within 20 m of the middle will do, as cars reach it from other
        // streets and have to choose against it.
        var closed =
            town.Streets.First(street => Vector3.Distance(traffic.Entities.Read<LocalTransform>(Entrance(street)).Position, middle) < 20);
        // The weight belongs to the node at the start of the street, so this has to be written to
        // the entrance and not to the path.
        traffic.Entities.Write<TrafficNodeSettingsComponent>(Entrance(closed)).Weight = 0;
        // No car may start in the closed street, or the check would fail without any car having
        // turned into it.
        traffic.AddCars(24, [.. town.Streets.Where(street => street != closed)]);

        for (var second = 0; second < 120; second++)
        {
            traffic.Step(50);
            Assert.DoesNotContain(traffic.Cars, car => traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex == closed);
        }
    }

    /// <summary>The car was pushed aside in a turn, so that the next waypoint already lies a little behind it.</summary>
    [Theory]
    [InlineData(OutOfPathResolveMethod.SwitchNode, false)]
    [InlineData(OutOfPathResolveMethod.Backward, false)]
    [InlineData(OutOfPathResolveMethod.Cull, true)]
    public void A_car_that_has_missed_a_waypoint_returns_to_its_path_or_is_removed(OutOfPathResolveMethod method, bool isRemoved)
    {
        var values = new TestTrafficValues();
        using var traffic = new TrafficWorld(values with { Destination = values.Destination with { OutOfPathMethod = method } });
        _ = new TestTown(traffic, lit: false);
        // More than four nodes ensure that nodes 1 to 3 exist and that node 3 isn't the last. The
        // position in the list is used as path index from here on, so the two must agree.
        var turn = traffic.Graph.allPaths.FindIndex(path => traffic.Graph.GetRouteNodes(path.PathIndex).Length > 4);
        var waypoint = traffic.Graph.GetPathNodeData(turn, 2).Position;
        Vector3 before = traffic.Graph.GetPathNodeData(turn, 1).Position, after = traffic.Graph.GetPathNodeData(turn, 3).Position;
        var direction = Vector3.Normalize(after - before);
        var car = traffic.AddCar(turn, 0);
        // The car stands 4 m to the side of waypoint 2 and 0.2 m past it. With direction (0, 0, 1)
        // that is the waypoint plus (4, 0, 0.2).
        traffic.Entities.Write<LocalTransform>(car) = LocalTransform.At(
            waypoint + new Vector3(direction.Z, 0, -direction.X) * 4 + direction * 0.2f,
            Rotations.Look(direction));
        // AddCar put the car at the start of the path. Its progress must be moved along with it,
        // or it would still be heading for an earlier waypoint.
        ref var path = ref traffic.Entities.Write<TrafficPathComponent>(car);
        path.LocalPathNodeIndex = 2;
        path.PreviousDestination = traffic.Graph.GetPathNodeData(turn, 1).Position;
        path.DestinationWayPoint = waypoint;

        traffic.Step(2);
        // A removed car shows by its enabled PooledEventTag. The other two methods must leave the
        // tag disabled, and their cars are followed further.
        Assert.Equal(isRemoved, traffic.Entities.IsEnabled<PooledEventTag>(car));
        if (isRemoved)
            return;
        traffic.Step(20 * 50);
        var lane = traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
        Assert.NotEqual(turn, lane);
        var place = TestCar.PlaceOf(traffic, car);
        // Being on another path by index isn't enough: the car must also be within 1 m of that
        // lane.
        Assert.InRange(Vector3.Distance(place, traffic.Graph.GetClosestPoint(lane, place)), 0, 1);
    }
}
