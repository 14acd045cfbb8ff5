/*
 * Checks that a step never moves a car into another, even if its path is forced backwards, and
 * that this rule doesn't trap cars that overlap already. The first test steers a car back towards
 * a standing one and calls AssertApart after each step; the second lets two overlapping cars drive
 * off.
 */
using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Whatever leads a car there, it never gets into another one.</summary>
public class CollisionFreeStepTest
{
    const int Second = 50;

    /// <param name="aside">Metres by which the standing car is beside the line on which the other one backs up.</param>
    /// <param name="metres">How far the car gets in five seconds.</param>
    [Theory]
    [InlineData(0, 3.6f)]
    [InlineData(1.5f, 3.6f)]
    [InlineData(2.4f, 8.3f)]
    public void A_car_that_backs_up_stops_only_if_it_would_touch_the_one_behind_it(float aside, float metres)
    {
        using var traffic = new TrafficWorld();
        var street = new TestTown(traffic, block: 200, lit: false).Streets[0];
        Entity car = traffic.AddCar(street, 100), other = traffic.AddCar(street, 92);
        traffic.Entities.AddIdleState(other, TrafficIdleState.UserCreated);
        traffic.Entities.Write<LocalTransform>(other).Position += traffic.Entities.Read<LocalTransform>(other).Right * aside;
        var begin = traffic.Entities.Read<LocalTransform>(car);
        for (var i = 0; i < 5 * Second; i++)
        {
            // Set again before each step, so that the car keeps backing up whatever the step makes
            // of its path. The target is 60 m behind, farther than it gets in five seconds.
            ref var path = ref traffic.Entities.Write<TrafficPathComponent>(car);
            path.PathDirection = PathForwardType.Backward;
            path.DestinationWayPoint = begin.Position - begin.Forward * 60;
            traffic.Step();
            AssertApart(traffic, car);
        }
        // The cars begin 8 m apart, so 3.6 m leaves 4.4 m between their middles. At 2.4 m aside
        // nothing is in the way, and the car gets past that point.
        Assert.InRange(Vector3.Distance(TestCar.PlaceOf(traffic, car), begin.Position), metres - 0.4f, metres + 0.4f);
    }

    [Fact]
    public void Cars_that_stand_in_each_other_can_drive_apart()
    {
        using var traffic = new TrafficWorld();
        var street = new TestTown(traffic, block: 200, lit: false).Streets[0];
        // Their middles are only 3 m apart, so the boxes overlap from the start.
        Entity first = traffic.AddCar(street, 103), second = traffic.AddCar(street, 100);
        traffic.Step(8 * Second);
        Assert.True(Vector3.Distance(TestCar.PlaceOf(traffic, first), TestCar.PlaceOf(traffic, second)) > TestCar.Length);
    }

    static void AssertApart(TrafficWorld traffic, Entity car)
    {
        var place = traffic.Entities.Read<LocalTransform>(car);
        // Makes the box 0.15 m smaller on each side, so that a slight touch doesn't count.
        var extents = traffic.Entities.Read<BoundsComponent>(car).Extents - new Vector3(0.15f, 0, 0.15f);
        Assert.True(new FreeGround(traffic.Entities).HasRoomFor(car, place.Position, place.Rotation, extents), $"at {place.Position}");
    }
}
