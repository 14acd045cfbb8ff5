using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public class BusBesideCarTest : IDisposable
{
    const int Second = 50;

    readonly Vector3 centre = new(120, 0, 140);
    readonly TrafficWorld traffic = new();

    public void Dispose() => traffic.Dispose();

    /// <summary>The bend is too tight for both side by side: the ends of the bus stand out.</summary>
    /// <param name="lead">Metres by which the middle of the car is ahead of that of the bus before the bend.</param>
    [Theory]
    [InlineData(-3)]
    [InlineData(0)]
    public void They_dont_touch_in_a_bend(float lead)
    {
        Entity bus = AddBus(AddBend(12), 20), car = traffic.AddCar(AddBend(15.5f), 20 + lead);
        DriveWithoutTouching(bus, car);
        Assert.True(TestCar.PlaceOf(traffic, car).X > centre.X + 10);
    }

    /// <summary>They met in the bend, where the bus needs a part of the oncoming lane, and one of them had to back up.</summary>
    /// <param name="metres">Where the car is when the bus comes to the bend: before it, close to it, or already in it.</param>
    [Theory]
    [InlineData(20)]
    [InlineData(45)]
    [InlineData(60)]
    public void Only_one_of_them_drives_through_a_narrow_bend_at_a_time(float metres)
    {
        Entity bus = AddBus(AddBend(7), 15), car = traffic.AddCar(AddBend(10.5f, isOncoming: true), metres);
        for (var i = 0; i < 30 * Second; i++)
        {
            traffic.Step();
            Assert.All([bus, car], vehicle => Assert.True(traffic.Entities.Read<SpeedComponent>(vehicle).Value > -0.5f));
        }
        Assert.True(TestCar.PlaceOf(traffic, bus).X > centre.X + 20);
        Assert.True(TestCar.PlaceOf(traffic, car).Z < centre.Z - 20);
    }

    /// <summary>
    /// The bus drove up to it, or the car let the bus go first and stayed where that needed the ground. Then one of them had to back up.
    /// </summary>
    /// <param name="metres">Where the car stands on its lane. The bend begins after 80 m.</param>
    /// <param name="seconds">When it drives on.</param>
    [Theory]
    [InlineData(7, 78, 5)]
    [InlineData(12, 82, 7)]
    [InlineData(18, 82, 3)]
    public void A_bus_waits_before_a_bend_until_a_car_that_stands_there_has_left(float radius, float metres, int seconds)
    {
        Entity bus = AddBus(AddBend(radius), 15), car = traffic.AddCar(AddBend(radius + 3.5f, isOncoming: true), metres);
        traffic.Entities.AddIdleState(car, TrafficIdleState.UserCreated);
        for (var i = 0; i < 40 * Second; i++)
        {
            if (i == seconds * Second)
                traffic.Entities.RemoveIdleState(car, TrafficIdleState.UserCreated);
            traffic.Step();
            Assert.All([bus, car], vehicle => Assert.True(traffic.Entities.Read<SpeedComponent>(vehicle).Value > -0.5f));
        }
        Assert.True(TestCar.PlaceOf(traffic, bus).X > centre.X + 20);
        Assert.True(TestCar.PlaceOf(traffic, car).Z < centre.Z - 20);
    }

    /// <summary>Its driver thought that it turned as tightly as a car, and drove into one that stood beside its front.</summary>
    /// <param name="aside">Metres from the bus's line to the middle of the car.</param>
    [Theory]
    [InlineData(1.3f, true)]
    [InlineData(3.5f, false)]
    public void A_bus_that_turns_off_stops_for_a_car_only_if_it_would_touch_it(float aside, bool stops)
    {
        const float betweenMiddles = 8.7f;
        Vector3 corner = new(100, 0, 150), place = corner + new Vector3(-aside, 0, betweenMiddles);
        var bus = AddBus(TestLane.Add(traffic, [corner - 50 * Vector3.UnitZ, corner, corner + new Vector3(20, 0, 20)]), 50);
        var car = traffic.AddCar(TestLane.Add(traffic, [place + 30 * Vector3.UnitZ, place - 30 * Vector3.UnitZ]), 30);
        traffic.Entities.AddIdleState(car, TrafficIdleState.UserCreated);
        traffic.Entities.Write<LocalTransform>(bus) = LocalTransform.At(corner, Quaternion.Identity);
        traffic.Entities.Write<VelocityComponent>(bus).Value = 3 * Vector3.UnitZ;
        traffic.Entities.Write<SpeedComponent>(bus).Value = 3;
        traffic.Step();
        Assert.Equal(stops, traffic.Entities.Read<TrafficApproachDataComponent>(bus).ApproachSpeed is >= 0 and < 1);
    }

    /// <summary>
    /// A fast car looked no farther than to the beginning of the bend. When it saw the bus, it couldn't stop before the bend any more, and
    /// one of them had to back up.
    /// </summary>
    [Fact]
    public void A_fast_car_waits_before_a_bend_in_which_a_bus_stands()
    {
        const float fast = 14;
        var lane = AddBend(10);
        Entity bus = AddBus(lane, 34), queue = traffic.AddCar(lane, 51);
        traffic.Entities.AddIdleState(queue, TrafficIdleState.UserCreated);
        var car = traffic.AddCar(AddBend(13.5f, isOncoming: true, fast), 5);
        for (var i = 0; i < 40 * Second; i++)
        {
            if (i == 15 * Second)
                traffic.Entities.RemoveIdleState(queue, TrafficIdleState.UserCreated);
            traffic.Step();
            Assert.All([bus, car], vehicle => Assert.True(traffic.Entities.Read<SpeedComponent>(vehicle).Value > -0.5f));
        }
        Assert.True(TestCar.PlaceOf(traffic, bus).X > centre.X + 20);
        Assert.True(TestCar.PlaceOf(traffic, car).Z < centre.Z - 20);
    }

    /// <summary>One car after the other drove into the bend, and the bus stood before it until the whole queue had passed.</summary>
    [Fact]
    public void A_bus_doesnt_wait_for_a_whole_queue_before_a_bend()
    {
        var bus = AddBus(AddBend(18), 15);
        var lane = AddBend(21.5f, isOncoming: true, straight: 140); // so long that the queue never reaches its end
        Entity[] queue = [.. Enumerable.Range(0, 9).Select(i => traffic.AddCar(lane, 110 - 10 * i))];
        traffic.Entities.Write<TrafficSettingsComponent>(queue[0]).MaxSpeed = 1;
        traffic.Step(60 * Second);
        Assert.True(TestCar.PlaceOf(traffic, bus).X > centre.X + 20);
    }

    /// <param name="straight">Metres of straight lane south of the bend.</param>
    int AddBend(float radius, bool isOncoming = false, float speed = 7, float straight = 40)
    {
        Vector3[] line =
        [
            centre + new Vector3(-radius, 0, -straight),
            .. Enumerable.Range(0, 9).Select(i => i * MathF.PI / 16)
                .Select(angle => centre + radius * new Vector3(-MathF.Cos(angle), 0, MathF.Sin(angle))),
            centre + new Vector3(80, 0, radius),
        ];
        return TestLane.Add(traffic, isOncoming ? [.. line.Reverse()] : line, speed: speed);
    }

    /// <param name="lead">Metres by which the middle of the car is ahead of that of the bus at first.</param>
    [Theory]
    [InlineData(-3)]
    [InlineData(0)]
    [InlineData(3)]
    public void They_dont_touch_when_the_bus_leaves_its_bay(float lead)
    {
        const float lane = 100, bay = 103.5f;
        var bus = AddBus(
            TestLane.Add(
                traffic,
                [
                    new(bay, 0, 100),
                    new(bay, 0, 137),
                    new(bay - 0.5f, 0, 141),
                    new(lane + 0.5f, 0, 148),
                    new(lane, 0, 152),
                    new(lane, 0, 250),
                ]),
            20);
        var car = traffic.AddCar(TestLane.Add(traffic, [new(lane, 0, 100), new(lane, 0, 250)]), 20 + lead);
        DriveWithoutTouching(bus, car);
        Assert.All([bus, car], vehicle => Assert.True(TestCar.PlaceOf(traffic, vehicle).Z > 152));
    }

    Entity AddBus(int lane, float metres)
    {
        var bus = traffic.AddCar(lane, metres);
        traffic.Entities.Write<BoundsComponent>(bus).Size = new Vector3(3, 3, 12);
        traffic.Entities.Write<TrafficSettingsComponent>(bus).MaxSpeed = 5;
        return bus;
    }

    void DriveWithoutTouching(Entity bus, Entity car)
    {
        for (var i = 0; i < 15 * Second; i++)
        {
            traffic.Step();
            var place = traffic.Entities.Read<LocalTransform>(car);
            var extents = traffic.Entities.Read<BoundsComponent>(car).Extents;
            var isFree = new FreeGround(traffic.Entities).HasRoomFor(car, place.Position, place.Rotation, extents);
            Assert.True(isFree, $"The car touches the bus {bus} after {i} frames, at {place.Position}.");
        }
    }
}
