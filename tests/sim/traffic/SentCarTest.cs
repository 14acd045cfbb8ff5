/*
 * Sends cars to nodes or points of a small town and watches how they arrive. A test prepares a car
 * with Components, asks for a route with Requests and then steps the world; the answers arrive in
 * reports as Found, Complete or a failure. In each test AddComponents comes before FindPath. To
 * let a car go, Release takes the components away again. The class is created anew for each test
 * case, so no reports or traffic carry over.
 */
using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Cars that are sent to a destination in a small town.</summary>
public class SentCarTest : IDisposable
{
    const int Second = 50;

    readonly TrafficWorld traffic = new();
    readonly List<(Entity, PathStatus)> reports = [];
    readonly int[] streets;

    TrafficCustomPathStructuralSystem.Singleton Components => traffic.Entities.Singleton<TrafficCustomPathStructuralSystem.Singleton>();
    TrafficCustomPathEventSystem.Singleton Requests => traffic.Entities.Singleton<TrafficCustomPathEventSystem.Singleton>();

    public SentCarTest()
    {
        TransitSystems.RegisterFixedRouteSystems(traffic.World);
        Add<TrafficPathfindingSystem>();
        Add<TrafficPathfindingAchieveSystem>();
        Add<TrafficCustomPathStructuralSystem>();
        Add<TrafficCustomPathEventSystem>();
        Add<TrafficCustomPathEventInvokerSystem>().OnStateUpdated += (car, status) => reports.Add((car, status));
        // Two agents mean that two requests are handled at a time, which sets the rhythm that the
        // test with many requests expects.
        traffic.Entities.Add(traffic.Entities.Create(), new TrafficPathAgentConfigReference { Config = new() { AgentCount = 2 } });
        streets = [.. new TestTown(traffic, lit: false).Streets];

        TSystem Add<TSystem>() where TSystem : EntitySystem =>
            traffic.World.CreateAndAddSystemUnmanaged<TSystem>();
    }

    public void Dispose() => traffic.Dispose();

    [Fact]
    public void A_car_drives_to_every_node_to_which_it_is_sent_and_then_continues_at_random()
    {
        var car = traffic.AddCar(streets[0], 10);
        Components.AddComponents(car);
        foreach (var street in streets[1..5])
        {
            var target = traffic.NodesOfPaths.TryToGetConnectedNode(street);
            // Arrival leaves the car idle, and it would stay at the last node if this state were
            // not removed before the next order.
            traffic.Entities.RemoveIdleState(car, TrafficIdleState.PathComplete);
            Requests.FindPath(car, target);
            StepUntil(() => reports.Contains((car, PathStatus.Complete)), 200);
            Assert.Equal([(car, PathStatus.Found), (car, PathStatus.Complete)], reports);
            Assert.InRange(Vector3.Distance(traffic.Entities.Read<LocalToWorld>(target).Position, TestCar.PlaceOf(traffic, car)), 0, 8);
            reports.Clear();
        }
        var goal = TestCar.PlaceOf(traffic, car);
        Release(car);
        traffic.Step(15 * Second);
        Assert.True(Vector3.Distance(goal, TestCar.PlaceOf(traffic, car)) > 30);
        Assert.Empty(reports);
    }

    [Fact]
    public void A_car_that_is_sent_to_a_point_behind_it_drives_round_the_block()
    {
        var car = traffic.AddCar(streets[0], 40);
        // The car stands at 40 metres and the point is at 15, so it can't get there by driving on
        // along the street.
        var point = traffic.Graph.GetPositionOnRoad(streets[0], 15);
        Components.AddComponents(car);
        Requests.FindPath(car, traffic.NodesOfPaths.TryToGetConnectedNode(streets[0]), point);
        StepUntil(() => reports.Contains((car, PathStatus.Complete)), 200);
        Assert.InRange(Vector3.Distance(point, TestCar.PlaceOf(traffic, car)), 0, 3);
    }

    /// <summary>It used to make the turn that it had chosen before, and to come back round the block.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_car_that_waits_before_a_junction_takes_the_turn_to_where_it_is_sent(bool hasArrowLight)
    {
        var street = streets.First(street => traffic.Graph.GetConnectedPaths(street).Length == 3);
        var car = traffic.AddCar(street, 30);
        // From here on the car is on a turn of its own choice, which the order must replace.
        StepUntil(() => Path() != street, 20);
        Components.AddComponents(car);
        var turn = traffic.Graph.GetNeighbourPaths(Path())[0];
        var arrow = hasArrowLight ? AddArrow(turn) : Entity.Null;
        Requests.FindPath(car, traffic.NodesOfPaths.TryToGetConnectedNode(traffic.Graph.GetConnectedPaths(turn)[0]));
        traffic.Step(5);
        Assert.Equal(turn, Path());
        var (place, end) = (traffic.Entities.Read<LocalTransform>(car), traffic.Graph.GetEndPosition(turn));
        Assert.Equal(
            PathEntry.GetDirection(place, traffic.Graph.GetPathData(turn), end),
            traffic.Entities.Read<TrafficTargetDirectionComponent>(car).Direction); // which its indicators show
        if (hasArrowLight)
        {
            // The light of the new turn must count now: red holds the car on it for ten seconds,
            // and green lets it finish.
            traffic.Step(10 * Second);
            Assert.Equal(turn, Path());
            traffic.Entities.Write<LightHandlerComponent>(arrow).State = LightState.Green;
        }
        StepUntil(() => reports.Contains((car, PathStatus.Complete)), 20);

        int Path() => traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
    }

    /// <summary>Adds a red light that holds only for those who take this turn.</summary>
    Entity AddArrow(int turn)
    {
        var arrow = traffic.Entities.Create();
        traffic.Entities.Add(arrow, new LightHandlerComponent { State = LightState.Red });
        // Takes the elements by reference, because a change to a copy would not reach the buffer
        // of the node. Other turns from the same node keep the lights they have.
        foreach (ref var connection in traffic.Entities.Buffer<PathConnectionElement>(traffic.NodesOfPaths.TryToGetSourceNode(turn)))
            if (connection.GlobalPathIndex == turn)
                connection.CustomLightEntity = arrow;
        return arrow;
    }

    /// <param name="opensFirst">Whether the way out begins with a path that is open to cars.</param>
    [Theory]
    [InlineData(TrafficNodeType.TrafficPublicStop, false)]
    [InlineData(TrafficNodeType.Default, false)]
    [InlineData(TrafficNodeType.Default, true)]
    public void A_car_that_was_sent_onto_a_bus_lane_leaves_it_as_buses_do(TrafficNodeType type, bool opensFirst)
    {
        var stop = traffic.NodesOfPaths.TryToGetConnectedNode(streets[0]);
        traffic.Entities.Write<TrafficNodeSettingsComponent>(stop).TrafficNodeType = type;
        // With opensFirst false, the turns and the paths after them become bus lanes. With true,
        // the turns stay open and the closed part starts one path later.
        foreach (var turn in traffic.Graph.GetConnectedPaths(streets[0]))
            foreach (var path in (int[])[.. opensFirst ? [] : new[] { turn }, .. traffic.Graph.GetConnectedPaths(turn)])
                traffic.Graph.GetPathData(path).TrafficGroup = TrafficGroupType.PublicTransport;
        var car = traffic.AddCar(streets[0], 10);
        Components.AddComponents(car);
        Requests.FindPath(car, stop);
        StepUntil(() => reports.Contains((car, PathStatus.Complete)), 60);
        var goal = TestCar.PlaceOf(traffic, car);
        Release(car);
        traffic.Step(15 * Second);
        Assert.True(Vector3.Distance(goal, TestCar.PlaceOf(traffic, car)) > 30);
    }

    [Fact]
    public void A_car_that_has_left_its_street_finds_the_route_from_its_position()
    {
        var car = traffic.AddCar(streets[0], 10);
        var target = traffic.NodesOfPaths.TryToGetConnectedNode(streets[3]);
        Components.AddComponents(car);
        Requests.FindPath(car, target);
        StepUntil(() => traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex != streets[0], 60);
        var path = traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
        Requests.RecalculatePath(car);
        traffic.Step(3);
        // The car has left its first street, so a route that still began there would be out of
        // date. The new one must begin with the path that the car is on.
        Assert.Equal(path, traffic.Entities.Buffer<FixedRouteNodeElement>(car)[0].PathKey);
        StepUntil(() => reports.Contains((car, PathStatus.Complete)), 200);
    }

    [Fact]
    public void A_car_that_is_sent_away_while_it_pulls_out_drives_on_like_any_other()
    {
        Entity car = traffic.AddCar(AddLaneInto(streets[0]), 0), target = traffic.NodesOfPaths.TryToGetConnectedNode(streets[0]);
        // The lane ends at a point of the street and not at a node, and the car's destination must
        // say the same as the path data.
        traffic.Entities.Write<TrafficDestinationComponent>(car).PathConnectionType = PathConnectionType.PathPoint;
        Components.AddComponents(car);
        Requests.FindPath(car, target);
        StepUntil(() => reports.Contains((car, PathStatus.Complete)), 60);
        var goal = traffic.Entities.Read<LocalToWorld>(target).Position;
        Assert.InRange(Vector3.Distance(goal, TestCar.PlaceOf(traffic, car)), 0, 8);
        Release(car);
        traffic.Step(15 * Second);
        Assert.True(Vector3.Distance(goal, TestCar.PlaceOf(traffic, car)) > 30);
    }

    [Fact]
    public void A_car_that_is_released_on_its_route_continues_from_its_position()
    {
        var car = traffic.AddCar(streets[0], 10);
        traffic.Step(5);
        Components.AddComponents(car);
        Requests.FindPath(car, traffic.NodesOfPaths.TryToGetConnectedNode(streets[^1]));
        int Lane() => traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
        StepUntil(() => Lane() != streets[0] && streets.Contains(Lane()), 60);
        var street = Lane();
        Release(car);
        StepUntil(() => Lane() != street, 8);
        // The next path must start where the street ends. A car that fell back to an earlier place
        // on its route would turn up elsewhere.
        Assert.Equal(traffic.NodesOfPaths.TryToGetConnectedNode(street), traffic.NodesOfPaths.TryToGetSourceNode(Lane()));
    }

    [Fact]
    public void A_car_that_waits_for_a_lane_change_is_sent_away_once_it_is_on_its_new_lane()
    {
        var car = traffic.AddCar(streets[0], 10);
        traffic.Entities.Add<TrafficWaitForChangeLaneTag>(car);
        Components.AddComponents(car);
        Requests.FindPath(car, traffic.NodesOfPaths.TryToGetConnectedNode(streets[3]));
        // While the tag is there, the order is held back and not refused, which is why there is no
        // answer at all. Two frames after the tag is gone, the route is found.
        traffic.Step(5);
        Assert.Empty(reports);
        traffic.Entities.Remove<TrafficWaitForChangeLaneTag>(car);
        traffic.Step(2);
        Assert.Equal([(car, PathStatus.Found)], reports);
    }

    [Fact]
    public void Many_requests_are_handled_over_several_frames_and_each_is_answered()
    {
        Entity[] cars = [.. streets[..5].Select(street => traffic.AddCar(street, 10))];
        foreach (var car in cars)
        {
            Components.AddComponents(car);
            Requests.FindPath(car, cars[0]);
        }
        var perFrame = new List<int>();
        for (var frame = 0; frame < 9; frame++)
        {
            reports.Clear();
            traffic.Step();
            perFrame.Add(reports.Count);
        }
        // Five orders with two agents take three rounds of 2, 2 and 1, and a new round is answered
        // three frames after the last. The list is cleared before each step, so a number counts
        // the answers of one frame, whatever their status.
        Assert.Equal([0, 2, 0, 0, 2, 0, 0, 1, 0], perFrame);
    }

    [Fact]
    public void No_car_is_sent_to_a_node_that_is_removed_or_cannot_be_reached()
    {
        Entity car = traffic.AddCar(streets[0], 10), island = traffic.Entities.Create();
        traffic.Entities.Add(island, new LocalToWorld { Value = Matrix4x4.Identity });
        Components.AddComponents(car);
        Requests.FindPath(car, Entity.Null);
        traffic.Step(3);
        Requests.FindPath(car, island);
        traffic.Step(3);
        // Entity.Null is reported as missing. The island exists and has a position, but no path
        // leads there, so the search itself fails.
        Assert.Equal([(car, PathStatus.TargetNotExist), (car, PathStatus.NotFound)], reports);
    }

    [Fact]
    public void A_car_that_the_player_steers_is_not_sent_away()
    {
        var car = traffic.AddCar(streets[0], 10);
        // Without this tag the order is dropped: neither an answer nor a fixed route may follow.
        traffic.Entities.Remove<TrafficDefaultTag>(car);
        Components.AddComponents(car);
        Requests.FindPath(car, traffic.NodesOfPaths.TryToGetConnectedNode(streets[3]));
        traffic.Step(5);
        Assert.Empty(reports);
        Assert.False(traffic.Entities.Has<TrafficFixedRouteTag>(car));
    }

    /// <summary>
    /// Gives the car back to normal traffic. Removing the route components is not enough for a car
    /// that has arrived, as it is still idle with PathComplete.
    /// </summary>
    void Release(Entity car)
    {
        Components.RemoveComponents(car);
        traffic.Entities.RemoveIdleState(car, TrafficIdleState.PathComplete);
    }

    /// <summary>
    /// Adds a lane that starts beside the street and merges into it, and returns its index. The
    /// path data, the waypoints and the nodes are registered one after the other under this index.
    /// </summary>
    int AddLaneInto(int street)
    {
        Vector3 start = traffic.Graph.GetPathNodeData(street, 0).Position,
            direction = Vector3.Normalize(traffic.Graph.GetEndPosition(street) - start);
        var lane = traffic.Graph.GetEmptyPaths(1)[0];
        traffic.Graph.AddPath(new PathData
        {
            PathIndex = lane,
            PathLength = 16,
            PathConnectionType = PathConnectionType.PathPoint,
            ConnectedPathIndex = street,
            TrafficGroup = TrafficGroupType.Default,
        });
        // Swapping x and z and negating one turns the direction by 90 degrees: (0, 0, 1) becomes
        // (1, 0, 0). The lane starts 5 metres along the street and 4 beside it and ends on the
        // street at 20, so it covers 15 by 4 metres. That is about 15.5, for which PathLength says
        // 16.
        Vector3[] waypoints = [start + direction * 5 + new Vector3(direction.Z, 0, -direction.X) * 4, start + direction * 20];
        traffic.Graph.AddRouteNodes(
            lane,
            [.. waypoints.Select(place => new RouteNodeData
                { Position = place, SpeedLimit = 5, ForwardNodeDirection = true, TrafficGroup = TrafficGroupType.Default })]);
        var node = traffic.NodesOfPaths.TryToGetSourceNode(street);
        // Both ends are given as the node where the street starts, since the lane itself ends
        // between nodes.
        traffic.NodesOfPaths.AddPath(lane, node, node);
        return lane;
    }

    /// <summary>
    /// Steps until the condition holds, and fails if the time runs out first. The condition is
    /// tested before each step, so one that holds already costs no frame; 20 seconds allow 1000
    /// steps.
    /// </summary>
    void StepUntil(Func<bool> condition, int seconds)
    {
        for (var i = 0; i < seconds * Second && !condition(); i++)
            traffic.Step();
        Assert.True(condition());
    }
}
