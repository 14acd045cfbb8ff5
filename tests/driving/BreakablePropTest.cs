using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Features;
using Xunit;

namespace Streethaul.Tests;

public sealed class BreakablePropTest
{
    static readonly SpawnPositionFeature place = new(new Vector3(0, 0, 15), Quaternion.Identity, SpawnClass.Sidelamp, Vector3.Zero);

    /// <summary>Adds a lamp in the middle of the lane. The trees that belong to its template stand far to its sides.</summary>
    static BreakableProp PutLamp(Scene scene)
    {
        var o = scene.Create(CityRecords.Look.spawnTemplates[SpawnClass.Sidelamp]);
        o.Transform.Position = place.position;
        var lamp = o.GetInChildren<BreakableProp>().First();
        lamp.Bind(place);
        return lamp;
    }

    [Theory, InlineData(60, true), InlineData(4, false)]
    public void A_truck_knocks_over_a_lamp_that_is_restored_later(float speed, bool breaks)
    {
        BreakableProp lamp = null!;
        using var drive = new TestDrive(build: scene => lamp = PutLamp(scene));
        BreakablePropSettings.Active = Breakables.Settings;
        lamp.Arm();
        drive.Run(1);
        Assert.Equal(0, TestDrive.Tilt(lamp.Transform), 1);
        drive.Body.Velocity = new Vector3(0, 0, speed / 3.6f);
        drive.RunUntil(() => drive.Truck.Transform.Position.Z > 25 || lamp.IsBroken, 20, () =>
        {
            if (!lamp.IsBroken)
                drive.Body.Velocity = drive.Body.Velocity with { Z = speed / 3.6f };
        });
        Assert.Equal(breaks, lamp.IsBroken);
        drive.Run(3);
        Assert.InRange(TestDrive.Tilt(lamp.Transform), 45, 180);
        if (breaks)
            Assert.InRange(drive.Body.Velocity.Length() * 3.6f, 30, 60);
        lamp.Disarm();
        Assert.Equal((0f, false), (TestDrive.Tilt(lamp.Transform), lamp.IsArmed));
        Assert.Equal(15, lamp.Transform.Position.Z, 1f);
        lamp.ResetForPool();
        lamp.Arm();
        Assert.False(lamp.IsArmed, "A lamp away from all streets can be knocked over.");
    }

    /// <summary>A lamp post once leaned on the truck, and rode along at 39 km/h.</summary>
    [Fact]
    public void A_lamp_that_fell_onto_the_truck_does_not_ride_along()
    {
        BreakableProp lamp = null!;
        using var drive = new TestDrive(build: scene => lamp = PutLamp(scene));
        BreakablePropSettings.Active = Breakables.Settings;
        lamp.Arm();
        var speed = new Vector3(0, 0, 39 / 3.6f);
        var lying = Quaternion.CreateFromAxisAngle(Vector3.UnitX, -MathF.PI / 2);
        lamp.Transform.Place(drive.Truck.Transform.ToWorld(new(0, 1.6f, 0.6f)), lying);
        lamp.Get<Body>()!.Velocity = drive.Body.Velocity = speed;
        drive.Run(0.5f, () => drive.Body.Velocity = drive.Body.Velocity with { Z = speed.Z });
        Assert.InRange(lamp.Get<Body>()!.Velocity.Z, speed.Z - 1, speed.Z + 1);
        drive.Run(5, () => drive.Body.Velocity = drive.Body.Velocity with { Z = speed.Z });
        Assert.InRange(Vector3.Distance(lamp.Transform.Position, drive.Truck.Transform.Position), 15, 60);
    }
}
