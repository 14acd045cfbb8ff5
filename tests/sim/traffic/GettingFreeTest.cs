using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public class GettingFreeTest
{
    const int Second = 50;

    [Fact]
    public void Two_cars_that_block_each_other_in_a_crossing_get_apart()
    {
        using var traffic = new TrafficWorld();
        new TestTown(traffic, lit: false);
        var graph = traffic.Graph;
        // Two ways straight over the middle crossing.
        int[] straight = [.. Enumerable.Range(0, graph.allPaths.Count).Where(path => graph.GetPathData(path) is { NodeCount: 2, PathLength: < 20 }
            && graph.GetIntersectedPaths(path).Length > 3)];
        int one = straight[0];
        int other = straight.First(path => graph.HasRelatedPath(one, path, PathGraphSystem.RelationType.Intersected));
        Entity[] cars = [traffic.AddCar(one, Before(one, other)), traffic.AddCar(other, Before(other, one))];
        Vector3[] start = [.. cars.Select(car => TestCar.PlaceOf(traffic, car))];
        traffic.Step(10 * Second);
        for (int i = 0; i < 2; i++) Assert.True(Vector3.Distance(TestCar.PlaceOf(traffic, cars[i]), start[i]) > 30);

        float Before(int path, int crossed)
        {
            foreach (var crossing in graph.GetIntersectedPaths(path))
                if (crossing.IntersectedPathIndex == crossed)
                    return Vector3.Distance(graph.GetStartPosition(path), crossing.IntersectPosition) - 2.4f;
            throw new ArgumentException();
        }
    }

    [Fact]
    public void A_car_that_cannot_leave_the_crossing_ahead_turns_another_way()
    {
        using var traffic = new TrafficWorld();
        int street = new TestTown(traffic).Streets.First(path => traffic.Graph.GetConnectedPaths(path).Length > 2);
        int[] exits = [.. traffic.Graph.GetConnectedPaths(street).ToArray().Select(turn => traffic.Graph.GetConnectedPaths(turn)[0])];
        Entity car = traffic.AddCar(street, 40);
        Entity[] blockers = [.. exits.Select(exit => traffic.AddCar(exit, 2))];
        foreach (Entity blocker in blockers) traffic.Entities.AddIdleState(blocker, TrafficIdleState.UserCreated);
        traffic.Step(50 * Second);
        Vector3 start = TestCar.PlaceOf(traffic, car);

        int turn = traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
        int planned = Array.IndexOf(exits, traffic.Graph.GetConnectedPaths(turn)[0]);
        traffic.Entities.RemoveIdleState(blockers[(planned + 1) % exits.Length], TrafficIdleState.UserCreated);
        traffic.Step(40 * Second);
        Assert.True(Vector3.Distance(start, TestCar.PlaceOf(traffic, car)) > 20);
    }

    [Fact]
    public void A_car_that_pushes_against_something_backs_off_and_tries_again()
    {
        using var traffic = new TrafficWorld();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<TrafficSceneCollisionSystem, PreEarlyJobGroup>(traffic.World);
        int street = new TestTown(traffic, block: 200, lit: false).Streets[0];
        Entity car = traffic.AddCar(street, 50);
        traffic.Entities.Add<TrafficSceneStuckInfoComponent>(car);
        Vector3 start = TestCar.PlaceOf(traffic, car);
        SetAcceleration(0);
        traffic.Step(6 * Second);
        Assert.InRange(Vector3.Distance(start, TestCar.PlaceOf(traffic, car)), 3, 12);

        SetAcceleration(5);
        traffic.Step(15 * Second);
        Assert.True(Vector3.Distance(start, TestCar.PlaceOf(traffic, car)) > 50);
        Assert.False(traffic.Entities.Has<TrafficCustomDestinationComponent>(car));

        void SetAcceleration(float acceleration) => traffic.Entities.Write<TrafficSettingsComponent>(car).Acceleration = acceleration;
    }

    /// <summary>A street that runs north at x = 0, and a car that meets a round obstacle of 2 m.</summary>
    [Theory]
    [InlineData(0, 2, 2)]
    [InlineData(1, 1, 3)]
    [InlineData(-1, 3, 1)]
    [InlineData(5, 0, 7)]
    [InlineData(-5, 7, 0)]
    public void Cars_know_how_far_to_swerve_on_either_side(float right, float leftWay, float rightWay)
    {
        var graph = new PathGraphSystem.Singleton();
        graph.AddPath(new PathData { PathIndex = 0, NodeCount = 2 });
        graph.AddRouteNodes(0, [new RouteNodeData(), new RouteNodeData { Position = new Vector3(0, 0, 100) }]);
        var measure = CircleMeasure.CalcCircleDistances(new TrafficPathComponent { LocalPathNodeIndex = 1 }, graph, new Vector3(right, 1, 50), 2);
        Assert.Equal((leftWay, rightWay), (measure.OverlapDistanceLeft, measure.OverlapDistanceRight));
    }
}
