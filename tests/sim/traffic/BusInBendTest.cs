using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Two lanes in a bend that is too tight for a bus and a car side by side: the ends of the bus stand out.</summary>
public class BusInBendTest
{
    const int Second = 50;
    const float InnerRadius = 12, OuterRadius = 15.5f;

    static readonly Vector3 centre = new(120, 0, 140);

    /// <param name="lead">Metres by which the middle of the car is ahead of that of the bus before the bend.</param>
    [Theory]
    [InlineData(-3)]
    [InlineData(0)]
    public void A_car_and_a_bus_side_by_side_dont_touch(float lead)
    {
        using var traffic = new TrafficWorld();
        Entity bus = traffic.AddCar(AddLane(traffic, InnerRadius), 20), car = traffic.AddCar(AddLane(traffic, OuterRadius), 20 + lead);
        traffic.Entities.Write<BoundsComponent>(bus).Size = new Vector3(3, 3, 12);
        traffic.Entities.Write<TrafficSettingsComponent>(bus).MaxSpeed = 5;
        for (var i = 0; i < 10 * Second; i++)
        {
            traffic.Step();
            var place = traffic.Entities.Read<LocalTransform>(car);
            var extents = traffic.Entities.Read<BoundsComponent>(car).Extents;
            var isFree = new FreeGround(traffic.Entities).HasRoomFor(car, place.Position, place.Rotation, extents);
            Assert.True(isFree, $"They touch after {i} frames, at {place.Position}.");
        }
        Assert.True(TestCar.PlaceOf(traffic, car).X > centre.X + 10);
    }

    static int AddLane(TrafficWorld traffic, float radius) => TestLane.Add(
        traffic,
        [
            centre + new Vector3(-radius, 0, -40),
            .. Enumerable.Range(0, 9).Select(i => i * MathF.PI / 16)
                .Select(angle => centre + radius * new Vector3(-MathF.Cos(angle), 0, MathF.Sin(angle))),
            centre + new Vector3(80, 0, radius),
        ]);
}
