using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public class PeopleAsObstaclesTest
{
    const int Second = 50;
    const float CrosswalkAt = 150, WalkingSpeed = 1.4f;

    /// <summary>The kerb is 1.75 m from the middle of the car's lane.</summary>
    [Theory]
    [InlineData(-4, WalkingSpeed, true)]
    [InlineData(2.5f, 0, false)]
    public void A_car_at_50_stops_for_a_pedestrian_who_crosses_but_not_for_people_on_the_pavement(float side, float speed, bool stops)
    {
        using var traffic = new TrafficWorld();
        var car = AddCar(traffic, out var middle, out var direction);
        var right = Vector3.Cross(Vector3.UnitY, direction);
        var person = AddPerson(traffic, middle + right * side);

        float slowest = float.MaxValue, fastest = 0;
        for (var frame = 0; frame < 30 * Second && Ahead(car) > -10; frame++)
        {
            // The pedestrian steps onto the road before the car is near.
            if (Ahead(car) < 40)
                traffic.Entities.Write<LocalTransform>(person).Position += right * (speed * TrafficWorld.FrameTime);
            traffic.Step();
            var now = traffic.Entities.Read<SpeedComponent>(car).Value;
            fastest = MathF.Max(fastest, now);
            if (fastest > 13.5f)
                slowest = MathF.Min(slowest, now);
            var offset = traffic.Entities.Read<LocalTransform>(person).Position - TestCar.PlaceOf(traffic, car);
            Assert.False(
                MathF.Abs(Vector3.Dot(offset, direction)) < TestCar.Length / 2 && MathF.Abs(Vector3.Dot(offset, right)) < 0.9f,
                "The car touches the pedestrian.");
        }
        Assert.True(Ahead(car) <= -10, "The car never drives on.");
        Assert.True(fastest > 13.5f);
        Assert.Equal(stops, slowest < 0.1f);
        Assert.Equal(!stops, slowest > 13);

        float Ahead(Entity car) => Vector3.Dot(middle - TestCar.PlaceOf(traffic, car), direction);
    }

    /// <summary>
    /// The pedestrian isn't crossing, so cars needn't stop. But cars that turn swing over the kerb, and used to hit people who waited
    /// there.
    /// </summary>
    [Fact]
    public void A_car_at_50_creeps_past_a_pedestrian_whom_it_would_hit()
    {
        using var traffic = new TrafficWorld();
        var car = AddCar(traffic, out var middle, out var direction);
        AddPerson(traffic, middle + Vector3.Cross(Vector3.UnitY, direction), ActionState.WaitForGreenLight);

        float fastest = 0, fastestBesideHim = 0, ahead = CrosswalkAt;
        for (var frame = 0; frame < 60 * Second && ahead > -10; frame++)
        {
            traffic.Step();
            ahead = Vector3.Dot(middle - TestCar.PlaceOf(traffic, car), direction);
            var speed = traffic.Entities.Read<SpeedComponent>(car).Value;
            fastest = MathF.Max(fastest, speed);
            if (MathF.Abs(ahead) < TestCar.Length / 2)
                fastestBesideHim = MathF.Max(fastestBesideHim, speed);
        }
        Assert.True(ahead <= -10, "The car never drives on.");
        Assert.True(fastest > 13.5f);
        Assert.InRange(fastestBesideHim, 0.1f, 1.5f);
    }

    /// <summary>A car cuts the corner between two lanes. It used to hit people there, and now it only creeps up to them.</summary>
    /// <param name="aside">Metres from the corner in the direction of the second lane.</param>
    /// <param name="beyond">Metres from the corner in the direction of the first lane.</param>
    [Theory]
    [InlineData(1.5f, -0.5f, false)]
    [InlineData(3, -0.5f, false)]
    [InlineData(2, 0, false)]
    [InlineData(2, 1, true)]
    public void A_car_hits_nobody_where_it_cuts_a_corner(float aside, float beyond, bool getsPast)
    {
        using var traffic = new TrafficWorld();
        AddPeopleDetection(traffic);
        var corner = new Vector3(100, 0, 160);
        var lane = TestLane.Add(traffic, [corner - Vector3.UnitZ * 60, corner]);
        TestLane.Add(traffic, [corner, corner + Vector3.UnitX * 60], after: lane);
        var car = traffic.AddCar(lane, 5);
        traffic.Entities.Add<TrafficNpcObstacleComponent>(car);
        var person = corner + new Vector3(aside, 0, beyond);
        AddPerson(traffic, person, ActionState.WaitForGreenLight);
        float fastest = 0, fastestTouch = 0;
        for (var frame = 0; frame < 15 * Second; frame++)
        {
            traffic.Step();
            var speed = traffic.Entities.Read<SpeedComponent>(car).Value;
            fastest = MathF.Max(fastest, speed);
            var transform = traffic.Entities.Read<LocalTransform>(car);
            var offset = Vector3.Abs(Vector3.Transform(person - transform.Position, Quaternion.Conjugate(transform.Rotation)));
            if (offset.Z < TestCar.Length / 2 + 0.1f && offset.X < 1)
                fastestTouch = MathF.Max(fastestTouch, speed);
        }
        Assert.True(fastest > 6);
        Assert.InRange(fastestTouch, 0, 1.5f);
        Assert.Equal(getsPast, TestCar.PlaceOf(traffic, car).X > corner.X + 10);
    }

    /// <summary>
    /// Slow cars used to drive on over people who stood close before them, and reversed without looking. Behind a car that backs up, people
    /// get more room than before it, where they step aside.
    /// </summary>
    [Theory]
    [InlineData(0.5f, 1.05f, true)]
    [InlineData(0.5f, -1.05f, false)]
    [InlineData(-0.5f, -1.05f, true)]
    [InlineData(-0.5f, 1.05f, false)]
    [InlineData(0.5f, 1.3f, false)]
    [InlineData(-0.5f, -1.3f, true)]
    [InlineData(-4, -1.5f, true)]
    public void A_car_stops_for_people_close_to_the_end_that_leads(float speed, float ahead, bool stops)
    {
        using var traffic = new TrafficWorld();
        AddPeopleDetection(traffic);
        var car = traffic.Entities.Create(ComponentType.Of<TrafficTag>(), ComponentType.Of<HasDriverTag>());
        traffic.Entities.Add<TrafficNpcObstacleComponent>(car);
        traffic.Entities.Add(car, new BoundsComponent { Extents = Vector3.One });
        traffic.Entities.Add(car, new SpeedComponent { Value = speed });
        traffic.Entities.Add(car, LocalTransform.At(Vector3.Zero, Quaternion.Identity));
        AddPerson(traffic, new Vector3(0, 0, ahead), ActionState.WaitForGreenLight);
        traffic.Step();
        Assert.Equal(stops, traffic.Entities.Read<TrafficNpcObstacleComponent>(car).HasObstacle);
    }

    /// <summary>
    /// In a bend, the front of a bus moves aside faster than the bus drives. It used to knock down people who walked there. The person
    /// stands to the left, beside the front.
    /// </summary>
    /// <param name="right">Where the bus drives: metres to the right of where it stands.</param>
    /// <param name="ahead">Metres ahead of there.</param>
    /// <param name="beside">Metres between the person and the side of the bus.</param>
    [Theory]
    [InlineData(3, -10, 8, 0.9f, true)]
    [InlineData(0.1f, -10, 8, 0.3f, false)] // people step aside before a vehicle that creeps, so that they don't wait for each other
    [InlineData(3, 0, 30, 0.9f, false)]
    [InlineData(3, 10, 8, 0.9f, false)]
    [InlineData(-3, 10, -8, 0.9f, true)]
    [InlineData(-3, -10, -8, 0.9f, false)]
    public void A_bus_stops_for_people_towards_whom_its_front_swings(float speed, float right, float ahead, float beside, bool stops)
    {
        using var traffic = new TrafficWorld();
        AddPeopleDetection(traffic);
        var bus = traffic.Entities.Create(ComponentType.Of<TrafficTag>(), ComponentType.Of<HasDriverTag>());
        traffic.Entities.Add<TrafficNpcObstacleComponent>(bus);
        traffic.Entities.Add(bus, new BoundsComponent { Extents = new Vector3(1.3f, 1.5f, 6) });
        traffic.Entities.Add(bus, new SpeedComponent { Value = MathF.Abs(speed) });
        traffic.Entities.Add(bus, new VelocityComponent { Value = new Vector3(0, 0, speed) });
        traffic.Entities.Add(bus, new TrafficPathComponent
        {
            DestinationWayPoint = new Vector3(right, 0, ahead),
            PathDirection = speed < 0 ? PathForwardType.Backward : PathForwardType.Forward,
        });
        traffic.Entities.Add(bus, LocalTransform.At(Vector3.Zero, Quaternion.Identity));
        AddPerson(traffic, new Vector3(-1.3f - beside, 0, 4), ActionState.WaitForGreenLight);
        traffic.Step();
        Assert.Equal(stops, traffic.Entities.Read<TrafficNpcObstacleComponent>(bus).HasObstacle);
    }

    /// <summary>A car at a red light used to run over a character whom the scene had left before it.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_car_does_not_set_out_towards_a_character_of_the_scene(bool isLedByScene)
    {
        using var traffic = new TrafficWorld();
        AddPeopleDetection(traffic);
        var car = traffic.Entities.Create(ComponentType.Of<TrafficTag>(), ComponentType.Of<HasDriverTag>());
        traffic.Entities.Add<TrafficNpcObstacleComponent>(car);
        traffic.Entities.Add(car, new BoundsComponent { Extents = Vector3.One });
        traffic.Entities.Add<SpeedComponent>(car);
        traffic.Entities.Add(car, LocalTransform.At(Vector3.Zero, Quaternion.Identity));
        var person = AddPerson(traffic, new Vector3(0, 0, 2.5f), ActionState.Default);
        if (isLedByScene)
            traffic.Entities.Add<CustomRuntimeNpcTag>(person);
        traffic.Step();
        Assert.Equal(isLedByScene, traffic.Entities.Read<TrafficNpcObstacleComponent>(car).HasObstacle);
    }

    /// <summary>People don't get up while a car is near, and cars used to creep past them, so that each waited for the other.</summary>
    [Fact]
    public void A_car_leaves_room_for_a_pedestrian_to_get_up_but_drives_on_if_he_stays_on_the_ground()
    {
        const float room = 1; // metres
        const float shouldBeUp = 25, soon = 10; // seconds
        using var traffic = new TrafficWorld();
        var car = AddCar(traffic, out var middle, out var direction);
        var person = AddPerson(traffic, middle);
        traffic.Entities.Add(person, ComponentType.Of<TemporaryRagdollTag>(), ComponentType.Of<CustomMovementTag>());
        traffic.Entities.Add(person, new RagdollComponent { RagdolState = RagdollState.Temporal, RecoveryTime = shouldBeUp });
        for (var frame = 0; frame < shouldBeUp * Second; frame++)
            traffic.Step();
        Assert.InRange(Ahead() - TestCar.Length / 2, room, 10);
        for (var frame = 0; frame < soon * Second; frame++)
            traffic.Step();
        Assert.True(Ahead() < -TestCar.Length, "The car still waits for the pedestrian.");

        float Ahead() => Vector3.Dot(middle - TestCar.PlaceOf(traffic, car), direction);
    }

    /// <summary>
    /// The player may stay in the middle of the road for good. A car stops so close to him that it can't steer past at once.
    /// </summary>
    [Fact]
    public void A_car_backs_up_and_passes_somebody_who_does_not_leave_the_road()
    {
        using var traffic = new TrafficWorld();
        var car = AddCar(traffic, out var middle, out var direction);
        AddPerson(traffic, middle);
        for (var frame = 0; frame < 60 * Second && Ahead() > -10; frame++)
        {
            traffic.Step();
            var transform = traffic.Entities.Read<LocalTransform>(car);
            var offset = Vector3.Transform(middle - transform.Position, Quaternion.Conjugate(transform.Rotation));
            Assert.False(MathF.Abs(offset.Z) < TestCar.Length / 2 && MathF.Abs(offset.X) < 0.9f, "The car touches the pedestrian.");
        }
        Assert.True(Ahead() <= -10, "The car never gets past.");

        float Ahead() => Vector3.Dot(middle - TestCar.PlaceOf(traffic, car), direction);
    }

    /// <summary>The car's lane is free, so there is nobody to pass. It used to wait for good.</summary>
    /// <param name="aside">Metres to the right of the lane's middle.</param>
    /// <param name="degrees">How far the car is turned to the right. If it has to turn sharply, it does so close to the pedestrian.</param>
    [Theory]
    [InlineData(0, 37)]
    [InlineData(-3, 24)]
    public void A_car_that_was_pushed_askew_returns_to_its_lane_although_somebody_stands_before_it(float aside, float degrees)
    {
        using var traffic = new TrafficWorld();
        var car = AddCar(traffic, out var middle, out var direction);
        var right = new Vector3(direction.Z, 0, -direction.X);
        var askew = LocalTransform.At(middle + right * aside, Rotations.Look(direction) * Rotations.Yaw(degrees));
        traffic.Entities.Write<LocalTransform>(car) = askew;
        AddPerson(traffic, askew.Position + askew.Forward * 3.5f);
        traffic.Step(5 * Second);
        Assert.InRange(Vector3.Distance(TestCar.PlaceOf(traffic, car), askew.Position), 0, 2);
        traffic.Step(40 * Second);
        Assert.True(Vector3.Distance(TestCar.PlaceOf(traffic, car), middle) > 20, "The car still waits.");
    }

    [Theory(Timeout = 20_000)]
    [InlineData(0, 1e9f)]
    [InlineData(1e12f, 10)]
    [InlineData(float.NaN, float.NaN)]
    public async Task A_car_with_an_invalid_position_does_not_hang_the_search_for_pedestrians(float place, float speed)
    {
        using var traffic = new TrafficWorld();
        AddPeopleDetection(traffic);
        var car = traffic.Entities.Create(ComponentType.Of<TrafficTag>(), ComponentType.Of<HasDriverTag>());
        traffic.Entities.Add<TrafficNpcObstacleComponent>(car);
        traffic.Entities.Add(car, new BoundsComponent { Extents = Vector3.One });
        traffic.Entities.Add(car, new SpeedComponent { Value = speed });
        traffic.Entities.Add(car, LocalTransform.At(new Vector3(place, 0, 0), Quaternion.Identity));
        await Task.Run(() => traffic.Step(), TestContext.Current.CancellationToken);
        Assert.False(traffic.Entities.Read<TrafficNpcObstacleComponent>(car).HasObstacle);
    }

    /// <param name="middle">A point in the middle of the lane, so far ahead that the car is fast there.</param>
    static Entity AddCar(TrafficWorld traffic, out Vector3 middle, out Vector3 direction)
    {
        AddPeopleDetection(traffic);
        var street = new TestTown(traffic, block: 200, lit: false).Streets[0];
        var car = traffic.AddCar(street, 20);
        traffic.Entities.Add<TrafficNpcObstacleComponent>(car);
        traffic.Graph.GetPositionOnRoad(street, CrosswalkAt, out middle, out direction, out _);
        return car;
    }

    /// <summary>Lets cars see people, with the values of the drive.</summary>
    static void AddPeopleDetection(TrafficWorld traffic)
    {
        traffic.Entities.Add(
            traffic.Entities.Create(),
            new NpcCommonConfigReference { Config = new NpcCommonConfig { HashEnabled = true } });
        traffic.Entities.Add(
            traffic.Entities.Create(),
            new TrafficNpcObstacleConfigReference { Config = Streethaul.Content.TrafficValues.PeopleAsObstacles });
        traffic.World.CreateAndAddSystemUnmanaged<NpcHashMapSystem>();
        traffic.World.CreateAndAddSystemUnmanaged<TrafficNpcCalculateObstacleSystem>();
    }

    static Entity AddPerson(TrafficWorld traffic, Vector3 place, ActionState action = ActionState.CrossingTheRoad)
    {
        var person = traffic.Entities.Create();
        traffic.Entities.Add(person, LocalTransform.At(place, Quaternion.Identity));
        traffic.Entities.Add(person, new NpcTypeComponent { Type = NpcType.Pedestrian });
        traffic.Entities.Add(person, new StateComponent { ActionState = action });
        return person;
    }
}
