/*
 * Drives a car towards one that stands askew beside or in its lane, and checks after each step
 * that their boxes don't overlap. The car must come close, wait for the right reason, and drive on
 * once the other is destroyed.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Far away, cars have no bodies, so they could drive through others that stand halfway in their lane.</summary>
public class CarsStandingAskewTest
{
    /// <summary>
    /// Steps of the simulation in one second.
    /// </summary>
    const int Second = 50;

    /// <param name="aside">Metres from the lane's middle to that of the standing car.</param>
    /// <param name="degrees">Its direction, compared with the lane.</param>
    [Theory]
    [InlineData(1.6f, 0)]
    [InlineData(-2.2f, 50)]
    [InlineData(2.6f, -90)]
    public void A_car_waits_until_the_one_that_sticks_out_into_its_lane_is_gone(float aside, float degrees)
    {
        using var traffic = new TrafficWorld();
        var streets = new TestTown(traffic, block: 200, lit: false).Streets;
        Entity car = traffic.AddCar(streets[0], 60), other = traffic.AddCar(streets[^1], 20);
        traffic.Entities.AddIdleState(other, TrafficIdleState.UserCreated);
        traffic.Graph.GetPositionOnRoad(streets[0], 100, out var lane, out var along, out _);
        // Turning the direction of the lane by a quarter gives its right: (0, 0, 1) becomes (1, 0,
        // 0). A positive offset is therefore on the right, a negative one on the left.
        var askew = LocalTransform.At(
            lane + new Vector3(along.Z, 0, -along.X) * aside,
            Rotations.Look(along) * Rotations.Yaw(degrees));
        traffic.Entities.Write<LocalTransform>(other) = askew;

        for (var i = 0; i < 30 * Second; i++)
        {
            traffic.Step();
            var place = traffic.Entities.Read<LocalTransform>(car);
            var extents = traffic.Entities.Read<BoundsComponent>(car).Extents;
            var isFree = new FreeGround(traffic.Entities).HasRoomFor(car, place.Position, place.Rotation, extents);
            Assert.True(isFree, $"They touch after {i} frames, at {place.Position}.");
        }
        Assert.Equal(new ReasonToStand(ReasonKind.Vehicle, other, ObstacleType.WouldTouch), ReasonToStand.Of(traffic.Entities, car));
        // The lower limit rules out standing in the other car; the upper one rules out a stop far
        // away, which would pass the overlap checks, too.
        Assert.InRange(Vector3.Distance(TestCar.PlaceOf(traffic, car), askew.Position), 2, 6);

        traffic.Entities.Destroy(other);
        traffic.Step(5 * Second);
        // From at most 6 m away, the car can only get this far by driving past the place.
        Assert.True(Vector3.Distance(TestCar.PlaceOf(traffic, car), askew.Position) > 10);
    }
}
