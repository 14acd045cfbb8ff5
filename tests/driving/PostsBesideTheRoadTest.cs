using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Xunit;

namespace Streethaul.Tests;

public class PostsBesideTheRoadTest
{
    /// <summary>Metres. The posts stand in a row along x = <c>RowX</c>.</summary>
    const float RowX = 3, PostSpacing = 4.7f, StartFromRow = 2.2f, ShortestRunUp = 25, ScratchDepth = 0.15f;

    static readonly float[] angles = [3, 5, 7, 10, 15, 23, 35, 50, 70];

    /// <summary>
    /// The wheels used to catch on posts that the truck's front had already passed. The truck was then stuck in both directions.
    /// </summary>
    [Theory]
    [InlineData(null), InlineData(eCargoType.TrailerBox), InlineData(eCargoType.TrailerBoxRefrigerated)]
    [InlineData(eCargoType.Dumper), InlineData(eCargoType.OilTanker)]
    public void No_post_gets_between_the_wheels_of_a_truck_that_hits_a_row_of_them(eCargoType? cargo)
    {
        foreach (var degrees in angles)
        {
            var caught = DriveInto(Props.SpeedSign, cargo is { } kind ? Trailers.ByCargo[kind] : null, degrees);
            Assert.True(caught is null, $"At {degrees} degrees a post was caught at {caught}.");
        }
    }

    [Fact]
    public void No_hydrant_gets_under_the_frame()
    {
        foreach (var degrees in angles)
            Assert.Null(DriveInto(Props.Hydrant, trailer: null, degrees));
    }

    /// <returns>The position on the vehicle at which a post was caught; null if none was.</returns>
    static Vector3? DriveInto(Prop post, Template? trailer, float degrees)
    {
        var heading = Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(degrees));
        var runUp = MathF.Max(ShortestRunUp, StartFromRow / MathF.Sin(Rotations.Radians(degrees)));
        Vector3[] posts = [.. Enumerable.Range(-13, 50).Select(i => new Vector3(RowX, 0, i * PostSpacing))];
        using var drive = new TestDrive(
            trailer,
            start: new Vector3(RowX, 0, 0) - heading * runUp,
            heading: heading,
            build: scene => Array.ForEach(posts, place => post.Place(scene, place, yaw: 0)));
        var driver = new ImpatientDriver(drive.Truck);
        Vector3? caught = null;
        drive.RunUntil(() => caught is not null, 20, () =>
        {
            driver.Drive(1 / 60f);
            caught = Inside(drive.Truck.Transform, TruckShape.HalfWidth, TruckShape.Rear, TruckShape.Front, posts)
                ?? (drive.Hitch is null
                    ? null
                    : Inside(drive.Hitch.Transform, TrailerShape.HalfWidth, TrailerShape.Rear, TrailerShape.Front, posts));
        });
        return caught;
    }

    static Vector3? Inside(Transform vehicle, float halfWidth, float rear, float front, Vector3[] posts)
    {
        foreach (var post in posts)
        {
            var place = vehicle.ToLocal(post);
            if (MathF.Abs(place.X) < halfWidth - ScratchDepth && place.Z > rear + ScratchDepth && place.Z < front - ScratchDepth)
                return place;
        }
        return null;
    }

    /// <summary>Holds the pedal down. When the truck is stuck, changes direction and turns the wheel at random.</summary>
    sealed class ImpatientDriver(PalloweCarController truck)
    {
        const float SecondsUntilStuck = 1.2f;

        readonly Random random = new(3);
        float halted;

        public void Drive(float seconds)
        {
            truck.OnAccelerate(1);
            halted = MathF.Abs(truck.currentSpeed) < 1 ? halted + seconds : 0;
            if (halted < SecondsUntilStuck)
                return;
            halted = 0;
            Action shift = truck.currentGear == AutomaticGears.Drive ? truck.OnDownShift : truck.OnUpShift;
            shift();
            shift();
            truck.OnSteer(random.Next(-1, 2));
        }
    }
}
