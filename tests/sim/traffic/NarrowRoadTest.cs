/*
 * Drives cars in a small simulated world along lanes made by hand and checks their movement frame
 * by frame. One test sends two cars towards each other on lanes that overlap and asks for free
 * ground around one of them until they have passed. The other two compare how far a car turned
 * with how far it moved, since a car can't turn more sharply than its turning circle allows. Each
 * test builds its own TrafficWorld and disposes of it at the end.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Lanes that lie too close together, or turn too sharply, for cars that follow them exactly.</summary>
public class NarrowRoadTest
{
    const int Second = 50;
    const float Length = 120;

    [Fact]
    public void Cars_that_meet_give_each_other_room()
    {
        // A car on a lane far away at x = 500 serves as a ruler: its width sets the distance
        // between the two lanes, so the cars are assumed to be equally wide.
        const float overlap = 0.4f;
        using var traffic = new TrafficWorld();
        var width = traffic.Entities.Read<BoundsComponent>(traffic.AddCar(TestLane.Add(traffic, Line(500)), 5)).Size.X;
        var one = traffic.AddCar(TestLane.Add(traffic, Line(100)), 5);
        // The lane centres lie width - 0.4 m apart, so cars that kept to them would overlap by 0.4
        // m. Reversing the points makes this car come from the far end.
        var other = traffic.AddCar(TestLane.Add(traffic, [.. Line(100 + overlap - width).Reverse()]), 5);
        for (var i = 0; i < 25 * Second; i++)
        {
            traffic.Step();
            var place = traffic.Entities.Read<LocalTransform>(one);
            var extents = traffic.Entities.Read<BoundsComponent>(one).Extents;
            Assert.True(
                new FreeGround(traffic.Entities).HasRoomFor(one, place.Position, place.Rotation, extents),
                $"They touch after {i} frames, at {place.Position}.");
            // Both drive along Z in opposite directions, so 10 m beyond the other one means that
            // they have passed. Returning here skips the failure after the loop.
            if (place.Position.Z > TestCar.PlaceOf(traffic, other).Z + 10)
                return;
        }
        Assert.Fail("They don't get past each other.");
    }

    [Fact]
    public void No_car_turns_on_the_spot_where_its_lane_has_a_corner()
    {
        const float smallestRadius = 1.8f; // metres
        using var traffic = new TrafficWorld();
        var corner = new Vector3(100, 0, 60);
        // The lane runs along +Z and then towards (40, 0, -20), a turn of about 117 degrees at a
        // single point.
        var car = traffic.AddCar(TestLane.Add(traffic, [corner - 50 * Vector3.UnitZ, corner, corner + new Vector3(40, 0, -20)]), 20);
        var before = traffic.Entities.Read<LocalTransform>(car);
        while (before.Position.X < corner.X + 20)
        {
            traffic.Step();
            var now = traffic.Entities.Read<LocalTransform>(car);
            var turned = float.DegreesToRadians(MathF.Abs(Angles.Turn(before.Forward, now.Forward)));
            // Angle times radius is the length of the arc that such a turn needs, and the car must
            // have moved about that far. In a frame of 0.2 m it may turn (0.2 + 0.01) / 1.8 =
            // 0.117 radians, or 6.7 degrees.
            Assert.InRange(turned * smallestRadius, 0, Vector3.Distance(before.Position, now.Position) + 0.01f);
            before = now;
        }
    }

    /// <summary>It steered away from the other one, which shortened its way, and went on turning as fast as before.</summary>
    [Fact]
    public void A_car_that_gives_room_doesnt_turn_on_the_spot()
    {
        const float smallestRadius = 2.1f; // metres, with some room for vehicles whose body reaches farther to one end
        using var traffic = new TrafficWorld();
        var car = traffic.AddCar(TestLane.Add(traffic, Line(100)), 20);
        ref var place = ref traffic.Entities.Write<LocalTransform>(car);
        place.Rotation *= Rotations.Yaw(-65);
        var start = place;
        traffic.Entities.Add(car, new TrafficCustomApproachTag());
        traffic.Entities.Write<TrafficApproachDataComponent>(car) = new() { ApproachSpeed = 1, SideToGiveRoom = -1 };
        while (Vector3.Distance(start.Position, TestCar.PlaceOf(traffic, car)) < 0.5f)
            traffic.Step();
        var turned = float.DegreesToRadians(Angles.Turn(start.Forward, traffic.Entities.Read<LocalTransform>(car).Forward));
        // The sign is kept here, so a turn to the wrong side fails as well. The upper limit is 0.5
        // / 2.1 = 0.24 radians, and the lower one proves that the car steers at all.
        Assert.InRange(turned, 0.1f, 0.5f / smallestRadius);
    }

    static Vector3[] Line(float x) => [new(x, 0, 20), new(x, 0, 20 + Length)];
}
