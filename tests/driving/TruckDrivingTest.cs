using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

public class TruckDrivingTest
{
    static Template? Trailer(string name) => name switch
    {
        "none" => null,
        "box" => Trailers.TrailerBox,
        _ => Trailers.OilTanker,
    };

    [Theory]
    [InlineData("none", 60, 4.5), InlineData("box", 60, 10), InlineData("tank", 60, 11.5)]
    [InlineData("tank", 10, 11.5), InlineData("tank", 144, 11.5)]
    public void It_gathers_speed_stops_straight_and_then_stands_still(string trailer, int framesPerSecond, float seconds)
    {
        using var drive = new TestDrive(Trailer(trailer), framesPerSecond);
        drive.Truck.OnAccelerate(1);
        Assert.Equal(seconds, drive.RunUntil(() => drive.Truck.currentSpeed >= 50, 30), 0.8f);
        drive.RunUntil(() => drive.Truck.currentSpeed >= 100, 60);
        drive.Truck.OnAccelerate(0);
        drive.Truck.OnBrake(1);
        var from = drive.Body.Position;
        Assert.InRange(drive.RunUntil(() => drive.Truck.stationary, 20), 3, 6);
        Assert.InRange(Vector3.Distance(from, drive.Body.Position), 40, 80);
        Assert.Equal(0, drive.Heading, 0.5f);
        drive.Truck.OnBrake(0);
        drive.Run(1);
        var rest = drive.Body.Position;
        drive.Run(5);
        Assert.True(Vector3.Distance(rest, drive.Body.Position) < 0.002f, "a parked truck stands still");
    }
}
