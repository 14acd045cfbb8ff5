using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Two parking places beside a street, from which cars reverse to the same node.</summary>
public class BackingOutTest
{
    [Fact]
    public void A_car_stays_in_its_parking_place_until_its_neighbour_has_backed_out()
    {
        using var traffic = new TrafficWorld();
        var street = new TestTown(traffic, lit: false).Streets[0];
        var first = traffic.AddCar(AddExitPath(traffic, street, metres: 12), metres: 5);
        var entrance = AddExitPath(traffic, street, metres: 9);
        var second = traffic.AddCar(AddExitPath(traffic, street, metres: 15, crossedBefore: entrance), metres: 0);
        traffic.Entities.Write<TrafficPathComponent>(second).LocalPathNodeIndex = 2; // cars with simulated wheels look this far ahead

        traffic.Step(2);
        Assert.Equal(first, ObstacleOf(second));
        Assert.Equal(Entity.Null, ObstacleOf(first));

        traffic.Entities.Destroy(first);
        traffic.Step(2);
        Assert.Equal(Entity.Null, ObstacleOf(second));

        Entity ObstacleOf(Entity car) => traffic.Entities.Read<TrafficObstacleComponent>(car).ObstacleEntity;
    }

    [Fact]
    public void Of_two_neighbours_that_set_off_at_once_one_lets_the_other_back_out_first()
    {
        using var traffic = new TrafficWorld();
        var street = new TestTown(traffic, lit: false).Streets[0];
        Entity[] cars = [.. new[] { 12, 15 }.Select(metres => traffic.AddCar(AddExitPath(traffic, street, metres), metres: 0))];
        Vector3[] places = [.. cars.Select(car => TestCar.PlaceOf(traffic, car))];
        foreach (var car in cars)
        {
            traffic.Entities.Write<LocalTransform>(car).Rotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);
            traffic.Entities.Write<TrafficPathComponent>(car).PathDirection = PathForwardType.Backward;
        }
        while (DrivenBy(0) < 5 && DrivenBy(1) < 5)
            traffic.Step();
        Assert.InRange(Math.Min(DrivenBy(0), DrivenBy(1)), 0, 0.5f);

        float DrivenBy(int car) => Vector3.Distance(TestCar.PlaceOf(traffic, cars[car]), places[car]);
    }

    /// <summary>At walking pace, a car that backed out used to roll on until it touched something.</summary>
    [Fact]
    public void A_car_that_backs_out_slowly_stops_for_an_obstacle()
    {
        using var traffic = new TrafficWorld();
        var car = traffic.AddCar(AddExitPath(traffic, new TestTown(traffic, lit: false).Streets[0], metres: 12), metres: 0);
        traffic.Entities.Write<LocalTransform>(car).Rotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);
        traffic.Entities.Write<TrafficPathComponent>(car).PathDirection = PathForwardType.Backward;
        while (traffic.Entities.Read<SpeedComponent>(car).Value > -0.8f)
            traffic.Step();
        traffic.Entities.Add(car, new TrafficRaycastObstacleComponent { HasObstacle = true });
        var place = TestCar.PlaceOf(traffic, car);
        traffic.Step(50);
        Assert.InRange(Vector3.Distance(place, TestCar.PlaceOf(traffic, car)), 0, 0.2f);
    }

    /// <summary>The car used to steer for a target ahead while it braked, and its front swung out into the next parking place.</summary>
    [Fact]
    public void A_car_that_brakes_while_it_backs_out_goes_straight_on()
    {
        using var traffic = new TrafficWorld(onWheels: true);
        var street = new TestTown(traffic, lit: false).Streets[0];
        var car = traffic.AddCar(AddExitPath(traffic, street, metres: 12, depth: 30), metres: 0);
        traffic.Entities.Write<LocalTransform>(car).Rotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);
        traffic.Entities.Write<TrafficPathComponent>(car).PathDirection = PathForwardType.Backward;
        var start = TestCar.PlaceOf(traffic, car);
        var hasBraked = false;
        while (Vector3.Distance(start, TestCar.PlaceOf(traffic, car)) < 15)
        {
            traffic.Step();
            var input = traffic.Entities.Read<VehicleInputReader>(car);
            hasBraked |= input.Throttle > 0;
            Assert.InRange(input.SteeringInput, -0.1f, 0.1f);
        }
        Assert.True(hasBraked);
    }

    /// <summary>Passing cars watch for cars that reverse. One used to wait for a car that let it pass, and both stood for good.</summary>
    [Fact]
    public void No_car_waits_for_one_that_stays_in_its_parking_place_to_let_others_pass()
    {
        using var traffic = new TrafficWorld(onWheels: true);
        AddCasts(traffic);
        int[] streets = [.. new TestTown(traffic, lit: false).Streets];
        var first = traffic.AddCar(AddExitPath(traffic, streets[0], metres: 12), metres: 5);
        var second = traffic.AddCar(AddExitPath(traffic, streets[0], metres: 15, depth: 12), metres: 0);
        traffic.Entities.Add<TrafficCustomRaycastTargetTag>(second);
        var driver = AddBehind(traffic, second, streets[^1]);
        traffic.Step(10);
        Assert.False(traffic.Entities.Read<TrafficRaycastObstacleComponent>(driver).HasObstacle);

        traffic.Entities.Destroy(first);
        traffic.Step(10);
        Assert.Equal(second, traffic.Entities.Read<TrafficRaycastObstacleComponent>(driver).ObstacleEntity);
    }

    /// <summary>
    /// It was to drive past a car that stood halfway out of its parking place and let it go first. Its casts hit that one, and the car park
    /// was blocked for good.
    /// </summary>
    [Fact]
    public void A_car_that_goes_first_does_not_stop_for_one_that_only_its_casts_have_found()
    {
        using var traffic = new TrafficWorld(onWheels: true);
        AddCasts(traffic);
        int[] streets = [.. new TestTown(traffic, lit: false).Streets];
        var other = traffic.AddCar(streets[0], metres: 20);
        traffic.Entities.AddIdleState(other, TrafficIdleState.UserCreated);
        traffic.Entities.Add<TrafficCustomRaycastTargetTag>(other);
        var car = AddBehind(traffic, other, streets[^1]);
        traffic.Step(10);
        Assert.Equal(other, traffic.Entities.Read<TrafficRaycastObstacleComponent>(car).ObstacleEntity);

        var rights = traffic.Entities.Singleton<TrafficObstacleSystem.Singleton>().RightsToGo;
        rights.Go(car, RightToGoReason.OpensRing, Closeness.Touching, until: float.MaxValue);
        traffic.Step(10);
        Assert.False(traffic.Entities.Read<TrafficRaycastObstacleComponent>(car).HasObstacle);
    }

    /// <summary>
    /// It steers to a point far away. Whoever stood on the straight line to that point kept it where it was, and a car park was blocked for
    /// minutes.
    /// </summary>
    [Theory, InlineData(0, true), InlineData(5, false)]
    public void A_car_that_backs_up_stops_only_for_those_behind_it(float aside, bool stops)
    {
        const float behind = 7; // metres
        using var traffic = new TrafficWorld(onWheels: true);
        AddCasts(traffic);
        int[] streets = [.. new TestTown(traffic, lit: false).Streets];
        Entity other = traffic.AddCar(streets[0], metres: 20), car = traffic.AddCar(streets[^1], metres: 20);
        traffic.Entities.Add<TrafficCustomRaycastTargetTag>(other);
        traffic.Entities.Add<TrafficRaycastObstacleComponent>(car);
        traffic.Entities.AddDisabled<TrafficRaycastTag>(car);
        var place = traffic.Entities.Read<LocalTransform>(other);
        var start = place.Position + place.Forward * behind + place.Right * aside;
        traffic.Entities.Write<LocalTransform>(car) = LocalTransform.At(start, place.Rotation);
        traffic.Entities.Add(
            car,
            new TrafficCustomDestinationComponent
            {
                Destination = start + 4 * (place.Position - start),
                Flags = DestinationStateFlags.ReverseMovement,
            });
        traffic.Step(10);
        Assert.Equal(stops, traffic.Entities.Read<TrafficRaycastObstacleComponent>(car).HasObstacle);
    }

    /// <summary>
    /// The car behind is on a path that has nothing to do with the parking place. Both used to stand for good if the car behind also waited
    /// for the one that backs out.
    /// </summary>
    [Fact]
    public void A_car_that_backs_out_heeds_another_one_before_it_touches_it_unless_they_wait_for_each_other()
    {
        using var traffic = new TrafficWorld();
        int[] streets = [.. new TestTown(traffic, lit: false).Streets];
        var car = traffic.AddCar(AddExitPath(traffic, streets[0], metres: 12, depth: 20), metres: 0);
        var other = traffic.AddCar(streets[^1], metres: 20);
        traffic.Entities.AddIdleState(other, TrafficIdleState.UserCreated);
        Vector3 start = TestCar.PlaceOf(traffic, car), street = traffic.Graph.GetPositionOnRoad(streets[0], 12);
        var fromStreet = Rotations.Look(start - street);
        traffic.Entities.Write<LocalTransform>(other) = LocalTransform.At(street, fromStreet);
        traffic.Entities.Write<LocalTransform>(car) = LocalTransform.At(start, fromStreet);
        traffic.Entities.Write<TrafficPathComponent>(car).PathDirection = PathForwardType.Backward;

        float distance;
        do
        {
            traffic.Step();
            distance = Vector3.Distance(TestCar.PlaceOf(traffic, car), street);
        }
        while (distance > TestCar.Length && traffic.Entities.Read<TrafficObstacleComponent>(car).ObstacleEntity != other);
        Assert.InRange(distance, TestCar.Length + 0.3f, TestCar.Length + 3);

        traffic.Step(100);
        var rights = traffic.Entities.Singleton<TrafficObstacleSystem.Singleton>().RightsToGo;
        rights.Go(car, RightToGoReason.OpensRing, Closeness.Touching, until: float.MaxValue);
        traffic.Step();
        Assert.Equal(Entity.Null, traffic.Entities.Read<TrafficObstacleComponent>(car).ObstacleEntity);
    }

    /// <summary>
    /// The driver on the street stops because his casts hit the other car, and that one waits because he is in its way. Both used to stand
    /// for good.
    /// </summary>
    /// <param name="seconds">
    /// For how long others keep both from making room. When these left after more than 15 s, nobody made room any more: the driver on the
    /// street was always to squeeze past, and didn't set off.
    /// </param>
    [Theory, InlineData(0), InlineData(20)]
    public void A_car_that_is_halfway_out_makes_room_for_one_that_waits_for_it(int seconds)
    {
        const int second = 50;
        using var traffic = new TrafficWorld();
        traffic.World.Find<TrafficCullStuckedSystem>()!.Enabled = false;
        int street = new TestTown(traffic, lit: false).Streets[0], exit = AddExitPath(traffic, street, metres: 12);
        Entity driver = traffic.AddCar(street, 8.5f), car = traffic.AddCar(exit, metres: 5.2f);
        traffic.Entities.Add<TrafficRaycastObstacleComponent>(driver);
        Vector3 crossing = traffic.Graph.GetPositionOnRoad(street, 12), place = traffic.Graph.GetStartPosition(exit);
        traffic.Entities.Write<LocalTransform>(car).Rotation = Rotations.Look(place - crossing);
        traffic.Entities.Write<TrafficPathComponent>(car).PathDirection = PathForwardType.Backward;
        Entity[] others = seconds == 0 ? [] : [AddBeside(traffic, driver, -1), AddBeside(traffic, car, 1)];

        var nearestToPlace = float.MaxValue;
        for (var i = 0; i < (seconds + 15) * second; i++)
        {
            if (i == seconds * second)
                Array.ForEach(others, traffic.Entities.Destroy);
            var toStreet = Vector3.Distance(TestCar.PlaceOf(traffic, car), crossing);
            var isBlocked = toStreet < TestCar.Length / 2 + 0.9f && DrivenBy(driver) < 12;
            traffic.Entities.Write<TrafficRaycastObstacleComponent>(driver) =
                new() { HasObstacle = isBlocked, ObstacleEntity = isBlocked ? car : Entity.Null };
            traffic.Step();
            nearestToPlace = Math.Min(nearestToPlace, Vector3.Distance(TestCar.PlaceOf(traffic, car), place));
        }
        Assert.InRange(nearestToPlace, 0, 4.5f);
        Assert.True(DrivenBy(driver) > 50);
        Assert.True(Vector3.Distance(TestCar.PlaceOf(traffic, car), place) > 8);

        float DrivenBy(Entity car) => Vector3.Distance(TestCar.PlaceOf(traffic, car), traffic.Graph.GetStartPosition(street));
    }

    /// <summary>Adds a car that doesn't drive, close before this one (1) or behind it (-1).</summary>
    static Entity AddBeside(TrafficWorld traffic, Entity car, int side)
    {
        const float gap = 0.4f; // metres
        var other = traffic.AddCar(traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex, metres: 0);
        traffic.Entities.AddIdleState(other, TrafficIdleState.UserCreated);
        var place = traffic.Entities.Read<LocalTransform>(car);
        traffic.Entities.Write<LocalTransform>(other) =
            LocalTransform.At(place.Position + place.Forward * (side * (TestCar.Length + gap)), place.Rotation);
        return other;
    }

    /// <summary>A van had returned to its place to let a bus pass. Both then waited for each other again and again.</summary>
    [Fact]
    public void A_car_that_is_back_in_its_place_and_waits_there_holds_up_nobody()
    {
        using var traffic = new TrafficWorld();
        int street = new TestTown(traffic, lit: false).Streets[0], exit = AddExitPath(traffic, street, metres: 12, depth: 5.2f);
        Entity driver = traffic.AddCar(street, metres: 7), van = traffic.AddCar(exit, metres: 0.5f);
        traffic.Entities.Write<BoundsComponent>(van).Size = new Vector3(2.2f, 2.5f, 7);
        traffic.Entities.Write<LocalTransform>(van).Rotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);
        ref var path = ref traffic.Entities.Write<TrafficPathComponent>(van);
        path.LocalPathNodeIndex = 2;
        path.PathDirection = PathForwardType.Backward;
        traffic.Step(5);
        Assert.Equal((driver, Entity.Null), (ObstacleOf(van), ObstacleOf(driver)));

        Entity ObstacleOf(Entity car) => traffic.Entities.Read<TrafficObstacleComponent>(car).ObstacleEntity;
    }

    /// <summary>Adds a car that casts, and heads for the other one from behind.</summary>
    static Entity AddBehind(TrafficWorld traffic, Entity other, int street)
    {
        const float distance = 7; // metres
        var car = traffic.AddCar(street, metres: 20);
        traffic.Entities.Add<TrafficRaycastObstacleComponent>(car);
        traffic.Entities.AddDisabled<TrafficRaycastTag>(car);
        var place = traffic.Entities.Read<LocalTransform>(other);
        traffic.Entities.Write<LocalTransform>(car) = LocalTransform.At(place.Position - place.Forward * distance, place.Rotation);
        traffic.Entities.Write<TrafficPathComponent>(car).DestinationWayPoint = place.Position;
        return car;
    }

    static void AddCasts(TrafficWorld traffic)
    {
        traffic.AddCastSettings(Layers.Traffic);
        traffic.Entities.Write<TrafficCommonSettingsConfigBlobReference>(
            traffic.Entities.Query().All<TrafficCommonSettingsConfigBlobReference>().Single()).Reference =
            WheeledStreets.ValuesAt(TrafficWorld.FrameTime).Common with { DetectObstacleMode = DetectObstacleMode.Hybrid };
        traffic.World.CreateAndAddSystemUnmanaged<TrafficEnableRaycastSystem>();
        traffic.World.CreateAndAddSystemUnmanaged<TrafficRaycastObstacleSystem>();
    }

    /// <param name="metres">Distance from the start of the street to where the exit path meets it.</param>
    /// <param name="depth">Metres from there to the parking place.</param>
    /// <param name="crossedBefore">A path that the exit path crosses before it joins the street.</param>
    static int AddExitPath(TrafficWorld traffic, int street, float metres, float depth = 8, int crossedBefore = -1)
    {
        var graph = traffic.Graph;
        Vector3 start = graph.GetStartPosition(street), along = Vector3.Normalize(graph.GetEndPosition(street) - start);
        Vector3 crossing = start + along * metres, aside = new Vector3(along.Z, 0, -along.X);
        Vector3[] points = [crossing + aside * depth, crossing + aside * 5, crossing, start];
        var path = graph.GetEmptyPaths(1)[0];
        graph.AddPath(new PathData
        {
            PathIndex = path,
            PathLength = depth + metres,
            ConnectedPathIndex = crossedBefore == -1 ? -1 : street,
            TrafficGroup = TrafficGroupType.Default,
        });
        graph.AddRouteNodes(path, [.. points.Select(point => new RouteNodeData
            { Position = point, SpeedLimit = 3, ForwardNodeDirection = false, TrafficGroup = TrafficGroupType.Default })]);
        if (crossedBefore != -1)
            graph.AddIntersection(path, new IntersectPathInfo
            { IntersectedPathIndex = crossedBefore, IntersectPosition = crossing, LocalNodeIndex = 1 });
        graph.AddIntersection(path, new IntersectPathInfo
        { IntersectedPathIndex = street, IntersectPosition = crossing, LocalNodeIndex = 1 });
        graph.AddIntersection(street, new IntersectPathInfo { IntersectedPathIndex = path, IntersectPosition = crossing });
        var node = traffic.NodesOfPaths.TryToGetSourceNode(street);
        traffic.NodesOfPaths.AddPath(path, node, node);
        return path;
    }
}
