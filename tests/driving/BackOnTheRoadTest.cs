using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

public class BackOnTheRoadTest
{
    [Fact]
    public void A_truck_on_its_side_falls_back_onto_its_wheels()
    {
        using var drive = new TestDrive(Trailers.TrailerBox);
        drive.Body.Place(new(0, 1.5f, 0), Rotations.Euler(0, 0, 80));
        drive.Hitch!.StandBehindTruck();
        Assert.InRange(drive.WorstTilt, 79, 81);
        drive.Run(4);
        Assert.InRange(drive.WorstTilt, 0, 2);
        Assert.InRange(drive.Body.Position.Length(), 0, 5);
    }

    [Fact]
    public void A_truck_on_its_roof_is_put_back_where_it_last_drove()
    {
        using var drive = new TestDrive(Trailers.TrailerBox);
        drive.Truck.OnAccelerate(1);
        drive.RunUntil(() => drive.Body.Position.Z > 100, 60);
        drive.Truck.OnAccelerate(0);
        drive.Body.Place(new(30, 3, 110), Rotations.Euler(0, 70, 180));
        drive.Hitch!.StandBehindTruck();
        drive.Run(1.5f);
        Assert.InRange(drive.WorstTilt, 60, 180);
        drive.Run(6);
        Assert.InRange(drive.WorstTilt, 0, 1);
        Assert.InRange(drive.Bend, 0, 1);
        Assert.Equal(0, drive.Body.Position.X, 1f);
        Assert.InRange(drive.Body.Position.Z, 20, 90);
    }

    [Fact]
    public void A_truck_that_drives_into_water_stops_without_folding_and_is_put_on_land()
    {
        using var drive = new TestDrive(Trailers.TrailerBox);
        var rescue = drive.Truck.Object.Get<BackOnTheRoad>()!;
        drive.Truck.Object.Add<WaterStopsTruck>(w =>
        {
            w.body = drive.Body;
            w.rescue = rescue;
            w.isWater = static place => place.Z > 200;
        });
        drive.Truck.OnAccelerate(1);
        drive.RunUntil(() => drive.Body.Position.Z > 200, 60);
        drive.Run(1.8f);
        Assert.InRange(drive.Body.Position.Z, 200, 215);
        Assert.InRange(drive.Bend, 0, 5);
        drive.Run(1);
        Assert.InRange(drive.Body.Position.Z, 120, 195);
    }

    [Fact]
    public void A_truck_that_is_stuck_is_freed_once_it_has_tried_both_directions()
    {
        using var drive = new TestDrive(build: scene =>
        {
            foreach (var z in (float[])[96.6f, 105.6f])
            {
                var wall = scene.Create("Wall");
                wall.Transform.Position = new(50, 2, z);
                wall.Add<BoxCollider>(c => c.Size = new(30, 4, 1));
            }
        });
        drive.Truck.OnAccelerate(1);
        drive.RunUntil(() => drive.Body.Position.Z > 80, 60);
        drive.Body.Place(new(50, 0, 101), Quaternion.Identity);
        drive.Body.Velocity = Vector3.Zero;
        drive.Run(10);
        Assert.InRange(drive.Body.Position.X, 45, 55);
        drive.Truck.OnDownShift();
        drive.Truck.OnDownShift();
        drive.Run(5);
        Assert.Equal(0, drive.Body.Position.X, 1f);
    }
}
