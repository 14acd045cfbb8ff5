using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;
using Drive = Streethaul.Content.TrafficValues;

namespace Streethaul.Tests.Sim;

public class GettingFreeTest
{
    const int Second = 50;

    /// <param name="isBus">One of the cars consists of several pieces, and the other waits for the nearest piece.</param>
    /// <param name="isTram">One of the cars never reverses.</param>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void Two_cars_that_block_each_other_on_a_junction_are_freed(bool isBus, bool isTram)
    {
        using var traffic = new TrafficWorld();
        var cars = AddCarsThatBlockEachOther(traffic);
        if (isBus)
            CutIntoPieces(traffic, cars[1]);
        if (isTram)
            KeepOnRails(traffic, cars[1]);
        Vector3[] start = [.. cars.Select(car => TestCar.PlaceOf(traffic, car))];
        traffic.Step(10 * Second);
        for (var i = 0; i < 2; i++)
            Assert.True(Vector3.Distance(TestCar.PlaceOf(traffic, cars[i]), start[i]) > 30);
    }

    /// <summary>Trams never back up, and go first.</summary>
    static void KeepOnRails(TrafficWorld traffic, Entity tram)
    {
        traffic.Entities.Remove<TrafficAvoidanceComponent>(tram);
        traffic.Entities.Remove<RightToGoComponent>(tram);
    }

    static RightsToGo RightsIn(TrafficWorld traffic) => traffic.Entities.Singleton<TrafficObstacleSystem.Singleton>().RightsToGo;

    /// <summary>The one that had least to move did, and only after a second.</summary>
    [Fact]
    public void Of_two_cars_that_only_wait_for_each_other_the_one_farther_from_the_end_of_its_path_backs_up_at_once()
    {
        using var traffic = new TrafficWorld();
        var cars = AddCarsThatBlockEachOther(traffic);
        traffic.Step();
        var farthest = cars.MaxBy(car => traffic.Entities.Read<TrafficDestinationComponent>(car).DistanceToEndOfPath);
        traffic.Step(Second * 6 / 10);
        Assert.Equal(
            [farthest],
            cars.Where(car => traffic.Entities.Read<TrafficAvoidanceComponent>(car).BackUpReason == BackUpReason.LetsOthersPass));
    }

    /// <summary>Three cars at a junction gave way in turn. So they formed a ring only now and then, and stood there for good.</summary>
    [Fact]
    public void Cars_that_block_each_other_are_freed_even_if_one_keeps_changing_its_mind()
    {
        const int longerThanBetweenChecks = 11; // frames
        using var traffic = new TrafficWorld();
        var cars = AddCarsThatBlockEachOther(traffic);
        Vector3[] start = [.. cars.Select(car => TestCar.PlaceOf(traffic, car))];
        for (var i = 0; i < 10 * Second; i++)
        {
            if (i / longerThanBetweenChecks % 2 == 0)
            {
                ref var obstacle = ref traffic.Entities.Write<TrafficObstacleComponent>(cars[0]);
                obstacle.ObstacleEntity = Entity.Null;
                obstacle.ApproachSpeed = 30; // it sees somebody ahead, and so looks again in the next frame
            }
            traffic.Step();
        }
        for (var i = 0; i < 2; i++)
            Assert.True(Vector3.Distance(TestCar.PlaceOf(traffic, cars[i]), start[i]) > 30);
    }

    /// <summary>Both kept to their way round something, and the street stayed blocked for good.</summary>
    [Fact]
    public void Cars_that_block_each_other_while_they_drive_round_something_give_that_up()
    {
        using var traffic = new TrafficWorld();
        var cars = AddCarsThatBlockEachOther(traffic);
        Vector3[] start = [.. cars.Select(car => TestCar.PlaceOf(traffic, car))];
        foreach (var car in cars)
            traffic.Entities.Write<TrafficAvoidanceComponent>(car).State = AvoidanceState.ObstacleAvoidance;
        traffic.Step(35 * Second);
        for (var i = 0; i < 2; i++)
            Assert.True(Vector3.Distance(TestCar.PlaceOf(traffic, cars[i]), start[i]) > 30);
    }

    /// <summary>
    /// The car that had backed up used to drive on at once and block the other again, and so on. A bus had to back up for each car that
    /// came towards it.
    /// </summary>
    [Fact]
    public void Cars_that_block_each_other_take_turns_in_backing_up()
    {
        using var traffic = new TrafficWorld();
        var cars = AddCarsThatBlockEachOther(traffic);
        var before = Poses(traffic, cars);
        var first = WhoBacksUp(traffic, cars);
        PutBack(traffic, cars, before);
        Assert.NotEqual(first, WhoBacksUp(traffic, cars));
    }

    record struct Pose(LocalTransform Place, TrafficPathComponent Path, TrafficDestinationComponent Destination);

    static Pose[] Poses(TrafficWorld traffic, Entity[] cars) => Array.ConvertAll(cars, car => new Pose(
        traffic.Entities.Read<LocalTransform>(car),
        traffic.Entities.Read<TrafficPathComponent>(car),
        traffic.Entities.Read<TrafficDestinationComponent>(car)));

    static void PutBack(TrafficWorld traffic, Entity[] cars, Pose[] poses)
    {
        for (var i = 0; i < cars.Length; i++)
        {
            traffic.Entities.Write<SpeedComponent>(cars[i]) = default;
            (traffic.Entities.Write<LocalTransform>(cars[i]), traffic.Entities.Write<TrafficPathComponent>(cars[i]),
                traffic.Entities.Write<TrafficDestinationComponent>(cars[i])) = poses[i];
        }
    }

    /// <summary>
    /// It had made room for one car and was to go next. But the car before it had to back up for a tram, so it had to, too. It did both in
    /// turn.
    /// </summary>
    [Fact]
    public void A_car_whose_turn_it_is_doesnt_drive_to_and_fro_if_it_has_to_back_up_again()
    {
        using var traffic = new TrafficWorld();
        var cars = AddCarsThatBlockEachOther(traffic);
        var before = Poses(traffic, cars);
        int backsUp;
        while ((backsUp = Array.FindIndex(cars, car => SpeedOf(car) < -0.5f)) == -1)
            traffic.Step();
        while (SpeedOf(cars[backsUp]) < 0.5f)
            traffic.Step();
        Entity car = cars[backsUp], tram = cars[1 - backsUp], ahead = traffic.AddCar(before[backsUp].Path.CurrentGlobalPathIndex, 1);
        KeepOnRails(traffic, tram);
        var place = before[backsUp].Place;
        place.Position -= place.Forward * (TestCar.Length + 0.8f);
        var behind = before[backsUp] with { Place = place };
        PutBack(traffic, [tram, ahead, car], [before[1 - backsUp], before[backsUp], behind]);
        Assert.Equal(0, WhoBacksUp(traffic, [car]));

        float SpeedOf(Entity car) => traffic.Entities.Read<SpeedComponent>(car).Value;
    }

    /// <summary>Cars pushed against lamps and trees that stood behind them, drove on, and began anew.</summary>
    [Fact]
    public void A_car_with_a_lamp_behind_it_lets_the_other_one_back_up()
    {
        using var open = new TrafficWorld();
        var first = WhoBacksUp(open, AddCarsThatBlockEachOther(open));

        using var traffic = new TrafficWorld();
        var cars = AddCarsThatBlockEachOther(traffic);
        var behind = -3 * traffic.Entities.Read<LocalTransform>(cars[first]).Forward;
        var host = StreetWithLamp(TestCar.PlaceOf(traffic, cars[first]) + behind);
        host.EntityWorld = traffic.World;
        Assert.NotEqual(first, WhoBacksUp(traffic, cars));
    }

    /// <summary>It backed up straight into the oncoming lane, and those who came there had to wait for it in turn.</summary>
    [Fact]
    public void A_car_that_has_begun_to_turn_off_makes_room_by_backing_up_along_its_lane()
    {
        using var traffic = new TrafficWorld();
        var (car, start, data) = AddCarInTheWay(traffic);
        var backsUp = Assert.Single(PlanFor(data, SurroundingsIn(traffic)).Others);
        Assert.Equal(car, backsUp.Car);
        Assert.InRange(Vector3.Dot(backsUp.Point - start.Position, start.Right), -2, 2);
    }

    /// <summary>The lamp isn't straight behind the car, but on the line on which it steers back. Buses in bends got stuck there.</summary>
    [Fact]
    public void A_car_does_not_steer_into_a_lamp_as_it_makes_room()
    {
        using var traffic = new TrafficWorld();
        var data = AddCarInTheWay(traffic).Waiting;
        var surroundings = SurroundingsIn(traffic);
        var free = Assert.Single(PlanFor(data, surroundings).Others);

        var rear = free.End.Position - free.End.Forward * (free.End.Extents.Z - 1);
        var host = StreetWithLamp(rear + new Vector3(free.End.Forward.Z, 0, -free.End.Forward.X) * 0.6f);
        var plan = PlanFor(data, surroundings with { Physics = PhysicsWorld.Of(host) });
        Assert.NotEqual(free.Point, Assert.Single(plan.Others).Point);
    }

    /// <summary>Adds a car that has begun to turn off, and one that waits until it makes room.</summary>
    static (Entity TurningOff, LocalTransform Start, CarHashData Waiting) AddCarInTheWay(TrafficWorld traffic)
    {
        var car = traffic.AddCar(new TestTown(traffic, block: 200, lit: false).Streets[0], 60);
        var start = traffic.Entities.Read<LocalTransform>(car);
        traffic.Entities.Write<LocalTransform>(car).Rotation = start.Rotation * Rotations.Yaw(40);
        var bumper = start.Position + 2 * start.Forward;
        var waiting = traffic.AddCar(TestLane.Add(traffic, [bumper + 8 * start.Right, bumper - 30 * start.Right]), 2);
        traffic.Step();
        Assert.True(SurroundingsIn(traffic).Cars.TryGetValue(waiting, out var data));
        return (car, start, data);
    }

    static Host StreetWithLamp(Vector3 place)
    {
        var host = new Host();
        var lamp = host.Load("Street", static _ => { }).Create("Lamp");
        lamp.Layer = Layers.Props;
        lamp.Transform.Position = place;
        lamp.Add<BoxCollider>(static box => box.Size = new Vector3(0.3f, 12, 0.3f));
        host.Step(TrafficWorld.FrameTime);
        return host;
    }

    /// <summary>
    /// One has been pushed onto the oncoming lane, and wants back. While it backs up, the two still touch, so it never did, and both stood
    /// there for good.
    /// </summary>
    [Fact]
    public void A_car_backs_up_along_the_side_of_the_one_that_it_touches()
    {
        using var traffic = new TrafficWorld();
        var pushed = traffic.AddCar(TestLane.Add(traffic, [new(500, 0, 508.3f), new(700, 0, 508.3f)]), metres: 98.8f);
        var oncoming = traffic.AddCar(TestLane.Add(traffic, [new(700, 0, 511.6f), new(500, 0, 511.6f)]), metres: 99.2f);
        traffic.Entities.Write<LocalTransform>(pushed) =
            LocalTransform.At(new Vector3(598.8f, 0, 512.95f), Rotations.Look(new Vector3(1, 0, 0.2f)));
        traffic.Step();
        var surroundings = SurroundingsIn(traffic);
        Assert.True(surroundings.Cars.TryGetValue(oncoming, out var data));
        Assert.False(new RoomPlan().FindFor(surroundings, data, mayTouch: false));
        Assert.Equal(pushed, Assert.Single(PlanFor(data, surroundings, mayTouch: true).Others).Car);
    }

    /// <summary>The next car drove up to it. Then it couldn't back up any farther, and all had to try again.</summary>
    /// <param name="distance">Metres between the two when the first one begins to back up.</param>
    [Theory]
    [InlineData(18)]
    [InlineData(22)]
    public void A_car_can_back_up_as_far_as_planned_although_another_one_comes_up_behind_it(float distance)
    {
        using var traffic = new TrafficWorld();
        var street = new TestTown(traffic, block: 200, lit: false).Streets[0];
        Entity car = traffic.AddCar(street, 100), next = traffic.AddCar(street, 20);
        var start = traffic.Entities.Read<LocalTransform>(car);
        Vector3 ahead = start.Position + 11 * start.Forward, corner = start.Position - 10 * start.Forward;
        var goes = traffic.AddCar(TestLane.Add(traffic, [ahead, corner, corner - 30 * start.Right]), 2);
        Entity[] standing = [car, goes];
        foreach (var one in standing)
            traffic.Entities.AddIdleState(one, TrafficIdleState.UserCreated);
        while (Vector3.Distance(TestCar.PlaceOf(traffic, next), start.Position) > distance)
            traffic.Step();
        foreach (var one in standing)
            traffic.Entities.RemoveIdleState(one, TrafficIdleState.UserCreated);
        var surroundings = SurroundingsIn(traffic);
        Assert.True(surroundings.Cars.TryGetValue(goes, out var data));
        var plan = PlanFor(data, surroundings);
        var standoff = new Standoff();
        standoff.Begin(surroundings, ref plan, traffic.World.Time.ElapsedTime);
        while (standoff.Continue((float)traffic.World.Time.ElapsedTime, TrafficWorld.FrameTime))
            traffic.Step(Second / 5);
        Assert.True(standoff.HasSucceeded);
    }

    static RoomPlan PlanFor(in CarHashData car, in Surroundings surroundings, bool mayTouch = false)
    {
        var plan = new RoomPlan();
        Assert.True(plan.FindFor(surroundings, car, mayTouch));
        return plan;
    }

    static Surroundings SurroundingsIn(TrafficWorld traffic) => new(
        traffic.Entities,
        traffic.Graph,
        traffic.Entities.Singleton<TrafficObstacleSystem.Singleton>().CarHashMap,
        RightsIn(traffic),
        traffic.Entities.Query().All<TrafficGuestComponent>(),
        Physics: null,
        Found: []);

    static int WhoBacksUp(TrafficWorld traffic, Entity[] cars)
    {
        var found = new List<int>();
        var wasBackingUp = new bool[cars.Length];
        for (var i = 0; i < 12 * Second; i++)
        {
            traffic.Step();
            for (var car = 0; car < cars.Length; car++)
            {
                var backsUp = traffic.Entities.Read<SpeedComponent>(cars[car]).Value < -0.5f;
                if (backsUp && !wasBackingUp[car])
                    found.Add(car);
                wasBackingUp[car] = backsUp;
            }
        }
        return Assert.Single(found);
    }

    /// <summary>The cars drive straight on over the middle junction of a town, each across the path of the other.</summary>
    static Entity[] AddCarsThatBlockEachOther(TrafficWorld traffic)
    {
        new TestTown(traffic, lit: false);
        var graph = traffic.Graph;
        int[] straight = [.. Enumerable.Range(0, graph.allPaths.Count).Where(path =>
            graph.GetPathData(path) is { NodeCount: 2, PathLength: < 20 }
            && graph.GetIntersectedPaths(path).Length > 3)];
        var one = straight[0];
        var other = straight.First(path => graph.HasRelatedPath(one, path, PathGraphSystem.RelationType.Intersected));
        return [traffic.AddCar(one, Before(one, other)), traffic.AddCar(other, Before(other, one))];

        float Before(int path, int crossed)
        {
            foreach (var crossing in graph.GetIntersectedPaths(path))
                if (crossing.IntersectedPathIndex == crossed)
                    return Vector3.Distance(graph.GetStartPosition(path), crossing.IntersectPosition) - 2.4f;
            throw new ArgumentException();
        }
    }

    /// <summary>A car ignores others while it reverses. If it still did so when stuck, it would drive into the next one.</summary>
    [Fact]
    public void A_car_that_gets_stuck_while_it_reverses_for_another_heeds_the_others_again()
    {
        using var traffic = new TrafficWorld(new TestTrafficValues { Avoidance = AvoidanceType.Advanced });
        traffic.World.CreateAndAddSystemUnmanaged<TrafficAdvancedAvoidanceSystem>();
        var car = traffic.AddCar(new TestTown(traffic, block: 200, lit: false).Streets[0], 50);
        traffic.Entities.Add<TrafficRaycastObstacleComponent>(car);
        traffic.Entities.Add<TrafficCustomRaycastTargetTag>(car);
        traffic.Entities.Add<TrafficAvoidanceTag>(car);
        traffic.Entities.Write<TrafficAvoidanceComponent>(car).State = AvoidanceState.CyclicObstacleAvoidance;
        traffic.Entities.Write<TrafficObstacleComponent>(car).IgnoreType = IgnoreType.Avoidance;
        var behind = TestCar.PlaceOf(traffic, car) - traffic.Entities.Read<LocalTransform>(car).Forward * 20;
        traffic.Entities.Add(
            car,
            new TrafficCustomDestinationComponent
            {
                Destination = behind,
                CustomDuration = -1,
                Flags = DestinationStateFlags.CustomProcess | DestinationStateFlags.ReverseMovement
            });
        traffic.Entities.Write<TrafficSettingsComponent>(car).BackwardAcceleration = 0;
        traffic.Step(20 * Second);
        Assert.False(traffic.Entities.Read<TrafficObstacleComponent>(car).Ignore);
    }

    /// <summary>Cars that backed up to open a ring of waiting cars used to drive into those that came up behind them.</summary>
    [Fact]
    public void A_car_that_reverses_for_another_stops_before_the_one_behind_it()
    {
        using var traffic = new TrafficWorld();
        var street = new TestTown(traffic, block: 200, lit: false).Streets[0];
        Entity behind = traffic.AddCar(street, 50), car = traffic.AddCar(street, 65);
        traffic.Entities.AddIdleState(behind, TrafficIdleState.UserCreated);
        traffic.Entities.Add(
            car,
            new TrafficCustomDestinationComponent
            {
                Destination = TestCar.PlaceOf(traffic, behind),
                Flags = DestinationStateFlags.ReverseMovement,
            });
        var nearest = float.MaxValue;
        for (var i = 0; i < 10 * Second; i++)
        {
            traffic.Step();
            nearest = Math.Min(nearest, Vector3.Distance(TestCar.PlaceOf(traffic, car), TestCar.PlaceOf(traffic, behind)));
        }
        Assert.InRange(nearest, TestCar.Length, TestCar.Length + 3);
    }

    /// <summary>
    /// It backs up to make room, and brakes hard for somebody behind it. The bus for which it did so used to hit it, and pushed it into
    /// him.
    /// </summary>
    [Fact]
    public void Whoever_follows_a_car_that_backs_up_stops_when_that_one_stops()
    {
        using var traffic = new TrafficWorld(onWheels: true);
        Vector3[] line = [new(100, 0, 100), new(100, 0, 250)];
        var follower = traffic.AddCar(TestLane.Add(traffic, line), 10);
        var backsUp = traffic.AddCar(TestLane.Add(traffic, [.. line.Reverse()]), 133);
        traffic.Cars.AddRange([follower, backsUp]);
        for (var i = 0; i < 2 * Second; i++)
        {
            ref var path = ref traffic.Entities.Write<TrafficPathComponent>(backsUp);
            path.PathDirection = PathForwardType.Backward;
            path.DestinationWayPoint = line[1];
            traffic.Step();
        }
        Assert.InRange(TestCar.PlaceOf(traffic, backsUp).Z, 122, 135);
        Assert.InRange(Gap(), 0.5f, 10);

        traffic.Entities.AddIdleState(backsUp, TrafficIdleState.UserCreated);
        for (var i = 0; i < 5 * Second; i++)
        {
            traffic.Step();
            Assert.Empty(traffic.FindTouching());
        }
        Assert.InRange(Gap(), 0.1f, 3);

        float Gap() => Vector3.Distance(TestCar.PlaceOf(traffic, follower), TestCar.PlaceOf(traffic, backsUp)) - TestCar.Length;
    }

    /// <summary>It turned by up to 30 degrees within a metre, and its front swung over the pavement.</summary>
    [Fact]
    public void A_car_that_stands_askew_turns_no_faster_than_real_ones_as_it_backs_up()
    {
        const float smallestRadius = 4.9f; // metres
        using var traffic = new TrafficWorld();
        var car = traffic.AddCar(new TestTown(traffic, block: 200, lit: false).Streets[0], 50);
        var start = traffic.Entities.Read<LocalTransform>(car);
        traffic.Entities.Write<LocalTransform>(car).Rotation = start.Rotation * Rotations.Yaw(50);
        traffic.Entities.Add(
            car,
            new TrafficCustomDestinationComponent
            {
                Destination = start.Position - start.Forward * 20,
                Flags = DestinationStateFlags.ReverseMovement,
            });
        var before = traffic.Entities.Read<LocalTransform>(car);
        while (traffic.Entities.Has<TrafficCustomDestinationComponent>(car))
        {
            traffic.Step();
            var now = traffic.Entities.Read<LocalTransform>(car);
            var metres = Vector3.Distance(before.Position, now.Position);
            if (metres < 1)
                continue;
            Assert.InRange(float.DegreesToRadians(MathF.Abs(Angles.Turn(before.Forward, now.Forward))), 0, metres / smallestRadius);
            before = now;
        }
        Assert.InRange(Angles.Turn(start.Forward, before.Forward), -10, 10);
    }

    /// <summary>The car used to go on steering in the direction of its parking place, and so turned out into the street.</summary>
    [Fact]
    public void A_car_that_backs_up_on_the_way_into_a_parking_place_does_so_in_a_straight_line()
    {
        using var traffic = new TrafficWorld();
        var car = traffic.AddCar(new TestTown(traffic, block: 200, lit: false).Streets[0], 50);
        var start = traffic.Entities.Read<LocalTransform>(car);
        traffic.Entities.Write<TrafficPathComponent>(car).ForceTargetDirection = Vector3.Transform(start.Forward, Rotations.Yaw(30));
        traffic.Entities.Add(
            car,
            new TrafficCustomDestinationComponent
            {
                Destination = start.Position - start.Forward * 20,
                Flags = DestinationStateFlags.ReverseMovement,
            });
        traffic.Step(3 * Second);
        var end = traffic.Entities.Read<LocalTransform>(car);
        Assert.InRange(Vector3.Dot(start.Position - end.Position, start.Forward), 3, 20);
        Assert.InRange(Vector3.Dot(end.Forward, start.Forward), 0.99f, 1.01f);
    }

    /// <summary>The car used to steer straight for the end of the street, and so drove in the oncoming lane up to there.</summary>
    [Fact]
    public void A_car_that_had_to_back_up_into_the_oncoming_lane_returns_to_its_own_at_once()
    {
        using var traffic = new TrafficWorld();
        var car = traffic.AddCar(new TestTown(traffic, block: 200, lit: false).Streets[0], 50);
        var start = traffic.Entities.Read<LocalTransform>(car);
        traffic.Entities.Write<LocalTransform>(car).Position -= start.Right * 4;
        for (var i = 0; i < 10 * Second && Driven() < 20; i++)
            traffic.Step();
        Assert.InRange(Driven(), 20, 25);
        Assert.InRange(MathF.Abs(Vector3.Dot(TestCar.PlaceOf(traffic, car) - start.Position, start.Right)), 0, 1.3f);

        float Driven() => Vector3.Dot(TestCar.PlaceOf(traffic, car) - start.Position, start.Forward);
    }

    /// <summary>
    /// The car used to head for the next waypoint, which lay beside it, and turned on the spot until it stood across the street.
    /// </summary>
    [Theory]
    [InlineData(3, 2.5f, -0.5f)]
    [InlineData(2, -3.5f, 0)]
    public void A_car_that_had_to_leave_its_path_returns_to_a_point_to_which_it_can_steer(int waypoint, float aside, float ahead)
    {
        using var traffic = new TrafficWorld();
        var streets = new TestTown(traffic, lit: false).Streets;
        var turn = Enumerable.Range(0, traffic.Graph.allPaths.Count)
            .First(path => !streets.Contains(path) && traffic.Graph.GetPathData(path) is { NodeCount: > 4, PathLength: > 14 });
        var car = traffic.AddCar(turn, 4);
        ref var pose = ref traffic.Entities.Write<LocalTransform>(car);
        pose.Position = traffic.Graph.GetPathNodeData(turn, waypoint).Position + pose.Right * aside + pose.Forward * ahead;
        traffic.Entities.Add(car, new TrafficCustomDestinationComponent { Destination = pose.Position });
        traffic.Step();
        Assert.True(traffic.Entities.Read<TrafficCustomDestinationComponent>(car).Passed);
        traffic.Entities.Remove<TrafficCustomDestinationComponent>(car);
        float worst = 1;
        for (var i = 0; i < 2 * Second; i++)
        {
            traffic.Step();
            var now = traffic.Entities.Read<LocalTransform>(car);
            traffic.Graph.GetPositionOnRoad(turn, now.Position, 0, out _, out var along, out _, out _);
            worst = MathF.Min(worst, Vector3.Dot(now.Forward, along));
        }
        Assert.InRange(worst, 0.6f, 1);
    }

    /// <summary>
    /// On the first metres into a car park, cars beside the middle of their lane used to turn aside, and touched the barrier's post.
    /// </summary>
    [Fact]
    public void A_car_that_keeps_to_one_side_of_its_lane_drives_straight_on_when_rails_begin()
    {
        var end = new Vector3(100, 0, 100);
        var path = new TrafficPathComponent
        {
            PreviousDestination = end - Vector3.UnitX * 0.2f,
            DestinationWayPoint = end,
            LateralOffset = 0.2f,
        };
        var movement = new TrafficMovementComponent { CurrentCalculatedRotation = Quaternion.Identity };
        var (velocity, _) = TramRailMovementUtils.CalculateRailMovement(
            path,
            movement,
            default,
            TrafficObstacleComponent.GetDefault(),
            new SpeedComponent { Value = 3 },
            LocalTransform.At(end - Vector3.UnitZ * 3, Quaternion.Identity),
            new TrafficRailConfig(),
            1 / 50f,
            customDestination: false);
        Assert.InRange(velocity.X, -0.5f, 0.5f);
        Assert.InRange(velocity.Z, 2.9f, 3.1f);
    }

    /// <summary>
    /// The first car blocks the second, which has priority over the third, which has priority over the first. If the first car let all
    /// others go first, it would wait for itself.
    /// </summary>
    [Theory]
    [InlineData(new[] { 25, 17, 22, 20 }, new[] { 5.1f, 1.2f, 3.2f, 4.2f })]
    [InlineData(new[] { 20, 16, 24, 25 }, new[] { 2.3f, 1.6f, 4.1f, 4.4f })]
    [InlineData(new[] { 26, 21, 17, 24 }, new[] { 2f, 5.1f, 6.6f, 6.2f })]
    public void Cars_that_meet_on_a_junction_without_lights_all_drive_on(int[] paths, float[] metres)
    {
        using var traffic = new TrafficWorld(TestTrafficValues.OfDrive);
        traffic.World.Find<TrafficCullStuckedSystem>()!.Enabled = false;
        new TestTown(traffic, lit: false);
        Entity[] cars = [.. paths.Zip(metres, traffic.AddCar)];
        Vector3[] start = [.. cars.Select(car => TestCar.PlaceOf(traffic, car))];
        traffic.Step(15 * Second);
        for (var i = 0; i < cars.Length; i++)
            Assert.True(Vector3.Distance(TestCar.PlaceOf(traffic, cars[i]), start[i]) > 12, $"Car {i} is still there.");
    }

    /// <summary>The car that went first used to drive into the front of the bus that was still backing up.</summary>
    [Fact]
    public void A_car_waits_until_the_bus_that_backs_up_for_it_is_out_of_its_way()
    {
        const float lengthOfBus = 12, inexactness = 0.1f; // metres
        using var traffic = new TrafficWorld(TestTrafficValues.OfDrive);
        new TestTown(traffic, lit: false);
        Entity[] cars = [traffic.AddCar(20, 2.3f), traffic.AddCar(16, 1.6f), traffic.AddCar(24, 4.1f), traffic.AddCar(25, 4.4f)];
        var bus = cars[2];
        ref var bounds = ref traffic.Entities.Write<BoundsComponent>(bus);
        bounds.Size = bounds.Size with { Z = lengthOfBus };
        var hasBackedUp = false;
        for (var i = 0; i < 15 * Second; i++)
        {
            traffic.Step();
            hasBackedUp |= traffic.Entities.Read<SpeedComponent>(bus).Value < -0.5f;
            foreach (var car in cars)
                Assert.True(car == bus || BodyOf(car).DistanceTo(BodyOf(bus)) > -inexactness, $"They touch after {i} frames.");
        }
        Assert.True(hasBackedUp);

        BodyOnGround BodyOf(Entity car)
        {
            var transform = traffic.Entities.Read<LocalTransform>(car);
            return new(transform.Position.Flat(), transform.Forward, traffic.Entities.Read<BoundsComponent>(car).Extents, default);
        }
    }

    /// <summary>One car comes from each side, and each has stopped against the side of the next.</summary>
    /// <param name="avoidsCollisions">If not, the city has no avoidance system, and those who had backed up stayed where they were.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Four_cars_that_block_each_other_in_a_ring_are_freed(bool avoidsCollisions)
    {
        using var traffic = new TrafficWorld(TestTrafficValues.OfDrive);
        traffic.Entities.Singleton<TrafficCollisionConfigReference>().Config = new() { AvoidStuckedCollision = avoidsCollisions };
        traffic.World.Find<TrafficAvoidanceSystem>()!.Enabled = avoidsCollisions;
        traffic.World.Find<TrafficCullStuckedSystem>()!.Enabled = false;
        new TestTown(traffic, lit: false);
        Entity[] cars = [.. Enumerable.Range(0, traffic.Graph.allPaths.Count)
            .Where(path => traffic.Graph.GetPathData(path) is { NodeCount: 2, PathLength: < 20 }
                && traffic.Graph.GetIntersectedPaths(path).Length > 3)
            .Take(4)
            .Select((path, i) => traffic.AddCar(path, 7.5f - i * 0.1f))];
        Vector3[] start = [.. cars.Select(car => TestCar.PlaceOf(traffic, car))];
        traffic.Step(25 * Second);
        for (var i = 0; i < cars.Length; i++)
            Assert.True(Vector3.Distance(TestCar.PlaceOf(traffic, cars[i]), start[i]) > 12, $"Car {i} is still there.");
    }

    /// <summary>
    /// In a town where cars see only what their casts hit, jams grew behind such rings. The road graph doesn't know that these lanes cross.
    /// </summary>
    [Fact]
    public void Four_cars_in_a_ring_are_freed_even_if_only_their_casts_show_them()
    {
        const float toMiddle = 100, laneWidth = 3.5f;
        var usual = WheeledStreets.ValuesAt(TrafficWorld.FrameTime);
        using var traffic = new TrafficWorld(
            usual with { Common = usual.Common with { DetectObstacleMode = DetectObstacleMode.RaycastOnly } },
            onWheels: true);
        traffic.AddCastSettings(Layers.Traffic);
        traffic.World.CreateAndAddSystemUnmanaged<TrafficEnableRaycastSystem>();
        traffic.World.CreateAndAddSystemUnmanaged<TrafficRaycastObstacleSystem>();
        traffic.World.Find<TrafficCullStuckedSystem>()!.Enabled = false;
        traffic.Entities.Write<TrafficAvoidanceConfigReference>(
            traffic.Entities.Query().All<TrafficAvoidanceConfigReference>().Single()).Config = new() { CountSeenObstacles = true };
        Vector3[] directions = [Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitX, -Vector3.UnitZ];
        Entity[] cars = [.. directions.Select(along =>
        {
            var middle = new Vector3(along.Z - along.X, 0, -along.X - along.Z) * (laneWidth / 2);
            var car = traffic.AddCar(TestLane.Add(traffic, [middle - along * toMiddle, middle + along * toMiddle]), toMiddle);
            traffic.Entities.Add<TrafficRaycastObstacleComponent>(car);
            traffic.Entities.AddDisabled<TrafficRaycastTag>(car);
            return car;
        })];
        traffic.Step(25 * Second);
        Assert.All(cars, car => Assert.True(TestCar.PlaceOf(traffic, car).Length() > 20));
    }

    /// <summary>A car that kept its usual distance would block the cars for which the queue waits.</summary>
    [Fact]
    public void A_car_on_a_junction_closes_up_to_the_queue_ahead()
    {
        using var traffic = new TrafficWorld(TestTrafficValues.OfDrive);
        var street = new TestTown(traffic, lit: false).Streets.First(path => traffic.Graph.GetConnectedPaths(path).Length > 2);
        var wayOver = traffic.Graph.GetConnectedPaths(street).ToArray()
            .First(path => traffic.Graph.GetPathData(path).PathRoadType == PathRoadType.StraightRoad);
        Entity queue = traffic.AddCar(traffic.Graph.GetConnectedPaths(wayOver)[0], 2), car = traffic.AddCar(wayOver, 3);
        traffic.Entities.AddIdleState(queue, TrafficIdleState.UserCreated);
        var tailgate = Drive.DriversInCrowdedStreets.Behaviors[0].TailgateRate.Y;
        traffic.Entities.Add(car, TestCar.Driver with { TailgateRate = tailgate });
        traffic.Step(10 * Second);
        Assert.InRange(Vector3.Distance(TestCar.PlaceOf(traffic, car), TestCar.PlaceOf(traffic, queue)) - TestCar.Length, 1, 5);
    }

    static void CutIntoPieces(TrafficWorld traffic, Entity car)
    {
        const float length = TestCar.Length / 2;
        traffic.World.CreateAndAddSystemUnmanaged<TrafficTrailerTargetSystem>();
        var bounds = traffic.Entities.Read<BoundsComponent>(car);
        var next = car;
        foreach (var z in (ReadOnlySpan<float>)[length / 2, -length / 2])
        {
            var piece = traffic.Entities.Create();
            TrafficTrailerAuthoring.CreateSubEntity(traffic.Entities, car, piece, new Bounds(bounds.Center, bounds.Size), length, z);
            traffic.Entities.Add(piece, new TrailerDataComponent { Owner = car, NextEntity = next });
            traffic.Entities.Write<TrafficPathComponent>(piece) = traffic.Entities.Read<TrafficPathComponent>(car);
            traffic.Entities.Write<TrafficDestinationComponent>(piece) = traffic.Entities.Read<TrafficDestinationComponent>(car);
            next = piece;
        }
        traffic.Entities.Add<LongVehicleTag>(car);
    }

    [Fact]
    public void A_car_that_has_hit_an_obstacle_stops_for_a_moment()
    {
        using var traffic = new TrafficWorld();
        traffic.World.CreateAndAddSystemUnmanaged<TrafficCollisionStateSystem>();
        var car = traffic.AddCar(new TestTown(traffic).Streets[0], 5);
        traffic.Entities.Add(car, new CarCollisionComponent { SourceCollisionDirectionType = TrafficCollisionDirectionType.Front });
        traffic.Step(2 * Second);
        Assert.True(SpeedOf(car) > 3);

        var commands = new EntityCommandBuffer(traffic.Entities);
        TrafficCollisionUtils.AddCollisionState(commands, car, ref traffic.Entities.Write<CarCollisionComponent>(car),
            ref traffic.Entities.Write<TrafficStateComponent>(car), (float)traffic.World.Time.ElapsedTime);
        commands.Playback();
        traffic.Step(Second);
        Assert.Equal(0, SpeedOf(car), 0.1f);
        traffic.Step(5 * Second);
        Assert.True(SpeedOf(car) > 3);

        float SpeedOf(Entity car) => traffic.Entities.Read<SpeedComponent>(car).Value;
    }

    /// <summary>
    /// The car touches the two others alternately. Each touch used to count as a new collision, so the car stood there for good.
    /// </summary>
    [Fact]
    public void A_car_that_is_caught_between_two_others_tries_to_drive_on()
    {
        using var traffic = new TrafficWorld();
        traffic.World.CreateAndAddSystemUnmanaged<TrafficCollisionStateSystem>();
        var car = traffic.AddCar(new TestTown(traffic).Streets[0], 5);
        traffic.Entities.Add(car, new CarCollisionComponent { SourceCollisionDirectionType = TrafficCollisionDirectionType.Front });
        var commands = new EntityCommandBuffer(traffic.Entities);
        traffic.Entities.Write<TrafficStateComponent>(car).AddIdleState<TrafficCollidedTag>(commands, car, TrafficIdleState.Collided);
        commands.Playback();
        for (var i = 0; i < 10 * Second; i++)
        {
            ref var collision = ref traffic.Entities.Write<CarCollisionComponent>(car);
            collision.CollisionTime = collision.LastCollisionEventTime = (float)traffic.World.Time.ElapsedTime;
            traffic.Step();
        }
        Assert.True(traffic.Entities.Read<SpeedComponent>(car).Value > 3);
    }

    /// <param name="goesFirst">
    /// The car is to pass others in a blocked street, even if it touches them. It used to back off then, and the street stayed blocked.
    /// </param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_car_that_pushes_against_oncoming_traffic_backs_off_unless_it_goes_first(bool goesFirst)
    {
        using var traffic = new TrafficWorld();
        traffic.World.CreateAndAddSystemUnmanaged<TrafficCollisionStateSystem>();
        var streets = new TestTown(traffic).Streets;
        var car = traffic.AddCar(streets[0], 20);
        var other = traffic.AddCar(streets[1], 20);
        traffic.Step(2 * Second);

        var now = (float)traffic.World.Time.ElapsedTime;
        traffic.Entities.Add(car, new CarCollisionComponent
        {
            LastCollisionEntity = other,
            SourceCollisionDirectionType = TrafficCollisionDirectionType.Front,
            TargetCollisionDirectionType = TrafficCollisionDirectionType.Front,
            CollisionTime = now - 2,
            LastCollisionEventTime = now,
        });
        var commands = new EntityCommandBuffer(traffic.Entities);
        traffic.Entities.Write<TrafficStateComponent>(car).AddIdleState<TrafficCollidedTag>(commands, car, TrafficIdleState.Collided);
        commands.Playback();
        if (goesFirst)
            RightsIn(traffic).Go(car, RightToGoReason.OpensRing, Closeness.Touching, now + 1);
        traffic.Step();
        var avoidance = traffic.Entities.Read<TrafficAvoidanceComponent>(car);
        Assert.Equal(!goesFirst, avoidance.State == AvoidanceState.CyclicObstacleAvoidance);
        Assert.Equal(goesFirst ? Entity.Null : other, RightsIn(traffic).WhomItLetsPass(car)); // or both would drive on, and meet again
    }

    [Fact]
    public void A_car_that_cannot_leave_the_junction_ahead_turns_elsewhere()
    {
        using var traffic = new TrafficWorld();
        var street = new TestTown(traffic).Streets.First(path => traffic.Graph.GetConnectedPaths(path).Length > 2);
        int[] exits = [.. traffic.Graph.GetConnectedPaths(street).ToArray().Select(turn => traffic.Graph.GetConnectedPaths(turn)[0])];
        var car = traffic.AddCar(street, 40);
        Entity[] blockers = [.. exits.Select(exit => traffic.AddCar(exit, 2))];
        foreach (var blocker in blockers)
            traffic.Entities.AddIdleState(blocker, TrafficIdleState.UserCreated);
        traffic.Step(50 * Second);
        var start = TestCar.PlaceOf(traffic, car);

        var turn = traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
        var planned = Array.IndexOf(exits, traffic.Graph.GetConnectedPaths(turn)[0]);
        traffic.Entities.RemoveIdleState(blockers[(planned + 1) % exits.Length], TrafficIdleState.UserCreated);

        // At each green light the car chooses a turn at random, and may choose one that is
        // still blocked: with different seeds this took from 25 to 110 seconds.
        for (var i = 0; i < 60 && !IsGone(); i++)
            traffic.Step(5 * Second);
        Assert.True(IsGone());

        bool IsGone() => Vector3.Distance(start, TestCar.PlaceOf(traffic, car)) > 20;
    }

    /// <summary>
    /// A car that turned towards a reserved parking place would have to wait there. A car on a path that is closed to it couldn't leave
    /// that path.
    /// </summary>
    /// <param name="isTaken">All turns but one lead to a reserved parking place. If false, these turns are closed to the car.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_car_in_a_jam_does_not_turn_into_a_street_that_it_could_not_leave(bool isTaken)
    {
        using var traffic = new TrafficWorld();
        var street = new TestTown(traffic).Streets.First(path => traffic.Graph.GetConnectedPaths(path).Length > 2);
        var turns = traffic.Graph.GetConnectedPaths(street).ToArray();
        foreach (var turn in turns[1..])
            if (isTaken)
                ReserveParkingPlace(traffic.NodesOfPaths.TryToGetConnectedNode(turn));
            else
                traffic.Graph.GetPathData(turn).TrafficGroup = TrafficGroupType.PublicTransport;
        Entity car = traffic.AddCar(street, 40), blocker = traffic.AddCar(traffic.Graph.GetConnectedPaths(turns[0])[0], 2);
        traffic.Entities.AddIdleState(blocker, TrafficIdleState.UserCreated);
        for (var i = 0; i < 60; i++)
        {
            traffic.Step(Second);
            Assert.DoesNotContain(traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex, turns[1..]);
            Assert.DoesNotContain(traffic.Entities.Read<TrafficDestinationComponent>(car).NextGlobalPathIndex, turns[1..]);
        }

        void ReserveParkingPlace(Entity node)
        {
            traffic.Entities.Write<TrafficNodeSettingsComponent>(node).TrafficNodeType = TrafficNodeType.Parking;
            traffic.Entities.Write<TrafficNodeCapacityComponent>(node).Capacity = 0;
        }
    }

    [Fact]
    public void A_car_that_pushes_against_an_obstacle_reverses_and_tries_again()
    {
        using var traffic = new TrafficWorld();
        traffic.World.CreateAndAddSystemUnmanaged<TrafficSceneCollisionSystem>();
        var street = new TestTown(traffic, block: 200, lit: false).Streets[0];
        var car = traffic.AddCar(street, 50);
        traffic.Entities.Add<TrafficSceneStuckInfoComponent>(car);
        var start = TestCar.PlaceOf(traffic, car);
        SetAcceleration(0);
        traffic.Step(6 * Second);
        Assert.InRange(Vector3.Distance(start, TestCar.PlaceOf(traffic, car)), 3, 12);

        SetAcceleration(5);
        traffic.Step(15 * Second);
        Assert.True(Vector3.Distance(start, TestCar.PlaceOf(traffic, car)) > 50);
        Assert.False(traffic.Entities.Has<TrafficCustomDestinationComponent>(car));

        void SetAcceleration(float acceleration) => traffic.Entities.Write<TrafficSettingsComponent>(car).Acceleration = acceleration;
    }

    /// <summary>Back where it had set out, it counted as one that hadn't moved, and backed up again.</summary>
    [Fact]
    public void A_car_that_has_made_room_for_another_one_drives_on()
    {
        using var traffic = new TrafficWorld();
        traffic.World.CreateAndAddSystemUnmanaged<TrafficSceneCollisionSystem>();
        var car = traffic.AddCar(new TestTown(traffic, block: 200, lit: false).Streets[0], 50);
        traffic.Entities.Add<TrafficSceneStuckInfoComponent>(car);
        traffic.Entities.Write<TrafficSettingsComponent>(car).Acceleration = 0;
        traffic.Step(3 * Second / 2);
        var move = AvoidanceEvents.BackOff(
            car, traffic.Entities.Read<LocalTransform>(car), traffic.Entities.Read<BoundsComponent>(car), reversing: true, new(),
            achieveDistance: 0, duration: 0.8f);
        BackUp.Begin(traffic.Entities, move, BackUpReason.LetsOthersPass);
        while (traffic.Entities.Read<TrafficAvoidanceComponent>(car).State != AvoidanceState.Default)
            traffic.Step();
        traffic.Entities.Write<TrafficSettingsComponent>(car).Acceleration = 5;
        traffic.Step(Second);
        Assert.False(traffic.Entities.Has<TrafficCustomDestinationComponent>(car));
    }

    /// <summary>It counted as one that hadn't moved, and backed up again before each try to pass a broken-down car.</summary>
    [Fact]
    public void A_car_that_has_backed_up_and_returns_to_the_same_place_drives_on()
    {
        using var traffic = new TrafficWorld(new TestTrafficValues { Avoidance = AvoidanceType.Advanced });
        traffic.World.CreateAndAddSystemUnmanaged<TrafficAdvancedAvoidanceSystem>();
        var car = traffic.AddCar(new TestTown(traffic, block: 200, lit: false).Streets[0], 50);
        traffic.Entities.Add<TrafficRaycastObstacleComponent>(car);
        traffic.Entities.Add<InViewOfCameraTag>(car);
        traffic.Entities.AddDisabled<TrafficCustomRaycastTargetTag>(car);
        traffic.Entities.AddDisabled<TrafficAvoidanceTag>(car);
        traffic.Step(Second / 2);
        var start = traffic.Entities.Read<LocalTransform>(car);
        traffic.Entities.Write<TrafficAvoidanceComponent>(car) = new() { NextTime = (float)traffic.World.Time.ElapsedTime + 2.55f };
        traffic.Step(5 * Second / 2);
        traffic.Entities.Write<LocalTransform>(car) = start;
        for (var i = 0; i < Second; i++)
        {
            traffic.Step();
            Assert.False(traffic.Entities.Has<TrafficCustomDestinationComponent>(car));
        }
    }

    /// <summary>
    /// A broad obstacle blocks the lane. The car first waits for oncoming cars, then drives round the obstacle and returns to its lane.
    /// The player gets some time to drive on by himself. A car that gets stuck halfway reverses and tries again. A car close before the
    /// obstacle has to back up first, also if the next one stands close behind it. None turns back beside the obstacle, where it would have
    /// to brake hard. Nor does any steer as far as it can there for more than a moment, since that brakes a car with wheels.
    /// </summary>
    [Theory]
    [InlineData(TrafficObstacleType.Static, false)]
    [InlineData(TrafficObstacleType.Static, true)]
    [InlineData(TrafficObstacleType.Player, false)]
    [InlineData(TrafficObstacleType.Static, false, true)]
    [InlineData(TrafficObstacleType.Dynamic, false)]
    [InlineData(TrafficObstacleType.Static, false, false, true)]
    [InlineData(TrafficObstacleType.Static, true, false, true)]
    public void A_car_drives_round_an_obstacle_in_its_lane(
        TrafficObstacleType kind,
        bool hasOncomingCar,
        bool getsStuck = false,
        bool isInQueue = false)
    {
        using var traffic = new TrafficWorld(new TestTrafficValues { Avoidance = AvoidanceType.Advanced });
        using var host = new Host();
        host.Load("Street", static _ => { });
        host.EntityWorld = traffic.World;
        traffic.World.CreateAndAddSystemUnmanaged<TrafficAdvancedAvoidanceSystem>();
        var street = new TestTown(traffic, block: 200, lit: false).Streets[0];
        traffic.Graph.GetPositionOnRoad(street, 90, out var place, out var direction, out _);
        var wreck = traffic.Entities.Create(ComponentType.Of<LocalToWorld>());
        // The obstacle stands to the right, so the shorter detour leads over the oncoming lane.
        Vector3 right = new(direction.Z, 0, -direction.X);
        traffic.Entities.Write<LocalToWorld>(wreck).Value = Matrix4x4.CreateTranslation(place + right * 0.2f);
        traffic.Entities.Add(wreck, new BoundsComponent { Extents = new Vector3(0.9f, 0.8f, 0.9f) });
        if (kind == TrafficObstacleType.Dynamic)
            TurnIntoParkedCar();
        else
            traffic.Entities.Add(wreck, new TrafficObstacleTag { ObstacleType = kind });
        const float closeBefore = 86;
        var car = traffic.AddCar(street, isInQueue ? closeBefore : 50);
        if (isInQueue)
            traffic.AddCar(street, closeBefore - TestCar.Length - 0.5f);
        traffic.Entities.Add<TrafficRaycastObstacleComponent>(car);
        traffic.Entities.Add<InViewOfCameraTag>(car);
        AddDisabled<TrafficCustomRaycastTargetTag>();
        AddDisabled<TrafficAvoidanceTag>();
        if (hasOncomingCar)
            AddOncomingCar();

        float farthestOut = 0, nearest = float.MaxValue, timeOfPassing = 0;
        float? turnsBackAt = null;
        const float besideWreck = -2;
        LocalTransform? held = null;
        var hasBackedOff = false;
        float secondsAtFullLock = 0;
        for (var i = 0; i < 40 * Second; i++)
        {
            var toWreck = place - TestCar.PlaceOf(traffic, car);
            ref var ray = ref traffic.Entities.Write<TrafficRaycastObstacleComponent>(car);
            var aim =
                Vector3.Normalize(traffic.Entities.Read<TrafficPathComponent>(car).DestinationWayPoint - TestCar.PlaceOf(traffic, car));
            var ahead = Vector3.Dot(toWreck, aim);
            ray.HasObstacle = ahead is > 0 and < 12 && Vector3.Distance(toWreck, aim * ahead) < 1.8f;
            ray.ObstacleEntity = ray.HasObstacle ? wreck : Entity.Null;
            ray.Distance = ray.HasObstacle ? ahead - 3.1f : 0;
            traffic.Step();
            var offset = TestCar.PlaceOf(traffic, car) - place;
            if (Vector3.Dot(offset, direction) > 0 && timeOfPassing == 0)
                timeOfPassing = i / (float)Second;
            farthestOut = Math.Max(farthestOut, Vector3.Distance(offset, direction * Vector3.Dot(offset, direction)));
            nearest = Math.Min(nearest, offset.Length());
            var steering = MathF.Abs(traffic.Entities.Read<TrafficMovementComponent>(car).DesiredSteeringAngle);
            if (MathF.Abs(Vector3.Dot(offset, direction)) < -besideWreck
                && steering >= traffic.Entities.Read<TrafficSettingsComponent>(car).MaxSteerAngle)
                secondsAtFullLock += 1f / Second;
            if (Vector3.Dot(offset, direction) > besideWreck
                && Vector3.Dot(traffic.Entities.Read<LocalTransform>(car).Forward, right) * Vector3.Dot(offset, right) < -0.2f)
                turnsBackAt ??= Vector3.Dot(offset, direction);
            if (getsStuck && farthestOut > 1.2f)
            {
                held ??= traffic.Entities.Read<LocalTransform>(car);
                hasBackedOff |= traffic.Entities.Read<TrafficAvoidanceComponent>(car).State == AvoidanceState.CollisionAvoidance;
                if (!hasBackedOff)
                    traffic.Entities.Write<LocalTransform>(car) = held.Value;
            }
            if (Vector3.Dot(offset, direction) > 50)
                break;
        }
        var end = TestCar.PlaceOf(traffic, car) - place;
        Assert.InRange(timeOfPassing, hasOncomingCar || kind == TrafficObstacleType.Player ? 8 : 1, 35);
        Assert.Equal(getsStuck, hasBackedOff);
        Assert.InRange(nearest, 1.8f, 6);
        Assert.InRange(farthestOut, 1.8f, 6);
        Assert.InRange(turnsBackAt!.Value, 0, 5);
        Assert.InRange(secondsAtFullLock, 0, 0.05f);
        Assert.True(Vector3.Distance(end, direction * Vector3.Dot(end, direction)) < 0.6f);

        void AddDisabled<T>() where T : struct
        {
            traffic.Entities.Add<T>(car);
            traffic.Entities.SetEnabled<T>(car, false);
        }

        // The parked car faces the oncoming one, since cars don't drive round a car with a driver.
        void TurnIntoParkedCar()
        {
            traffic.Entities.Write<LocalToWorld>(wreck).Value =
                Matrix4x4.CreateWorld(place + right * 0.2f, direction, Vector3.UnitY);
            traffic.Entities.AddDisabled<HasDriverTag>(wreck);
            traffic.Entities.Add<VehicleInputReader>(wreck);
            traffic.Entities.Write<TrafficCollisionConfigReference>(
                traffic.Entities.Query().All<TrafficCollisionConfigReference>().Single()).Config
                = new() { AvoidanceType = AvoidanceType.Advanced, PassesCarsWithDriver = false };
        }

        void AddOncomingCar()
        {
            var oncoming = traffic.Graph.allPaths.FindIndex(path =>
                Vector3.Distance(traffic.Graph.GetEndPosition(path.PathIndex), traffic.Graph.GetStartPosition(street)) < 4
                && Vector3.Distance(traffic.Graph.GetStartPosition(path.PathIndex), traffic.Graph.GetEndPosition(street)) < 4);
            traffic.Graph.AddParallelPaths(street, [oncoming], hasOppositeLane: true);
            traffic.Graph.GetPathData(street).Options |= PathOptions.HasOppositeLane;
            var other = traffic.AddCar(oncoming, traffic.Graph.GetPathData(oncoming).PathLength - 120);
            traffic.Entities.Write<TrafficSettingsComponent>(other).MaxSpeed = isInQueue ? 1.5f : 5;
        }
    }

    /// <summary>
    /// Where cars see only what their casts hit, rings of cars that wait for each other used to stay closed, and grew into jams.
    /// </summary>
    [Theory]
    [InlineData(8, 3)]
    [InlineData(0.5f, 0)]
    public void A_car_that_goes_first_drives_on_up_to_the_next_one_although_its_casts_hit_that(float gap, float metres)
    {
        const float tolerance = 0.1f; // metres by which boxes of cars may overlap
        using var traffic = new TrafficWorld(new TestTrafficValues { Avoidance = AvoidanceType.Advanced });
        traffic.World.CreateAndAddSystemUnmanaged<TrafficAdvancedAvoidanceSystem>();
        var street = new TestTown(traffic, block: 200, lit: false).Streets[0];
        Entity car = traffic.AddCar(street, 50), next = traffic.AddCar(street, 50 + TestCar.Length + gap);
        traffic.Entities.AddIdleState(next, TrafficIdleState.UserCreated);
        traffic.Entities.Add(car, new TrafficRaycastObstacleComponent { HasObstacle = true, ObstacleEntity = next, Distance = gap });
        traffic.Entities.Add<TrafficCustomRaycastTargetTag>(car);
        traffic.Entities.AddDisabled<TrafficAvoidanceTag>(car);
        RightsIn(traffic).Go(car, RightToGoReason.OpensRing, Closeness.Touching, until: float.MaxValue);
        var start = TestCar.PlaceOf(traffic, car);
        traffic.Step(3 * Second);
        Assert.InRange(Vector3.Distance(start, TestCar.PlaceOf(traffic, car)), metres, gap + tolerance);
    }

    /// <summary>The street runs north at x = 0, and the car meets a round obstacle of 2 m.</summary>
    [Theory]
    [InlineData(0, 2, 2)]
    [InlineData(1, 1, 3)]
    [InlineData(-1, 3, 1)]
    [InlineData(5, 0, 7)]
    [InlineData(-5, 7, 0)]
    public void Cars_know_how_far_to_swerve_to_either_side(float right, float leftSwerve, float rightSwerve)
    {
        var graph = new PathGraphSystem.Singleton();
        graph.AddPath(new PathData { PathIndex = 0, NodeCount = 2 });
        graph.AddRouteNodes(0, [new RouteNodeData(), new RouteNodeData { Position = new Vector3(0, 0, 100) }]);
        var measure = CircleMeasure.CalcCircleDistances(
            new TrafficPathComponent { LocalPathNodeIndex = 1 },
            graph,
            new Vector3(right, 1, 50),
            2);
        Assert.Equal((leftSwerve, rightSwerve), (measure.OverlapDistanceLeft, measure.OverlapDistanceRight));
    }
}
