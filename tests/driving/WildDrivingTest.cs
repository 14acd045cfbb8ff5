/*
 * Puts the truck into rough situations and checks that it neither sticks, tips over nor breaks
 * through. One test steers it at a shallow angle into a railing; the other presses keys at random
 * in a street scene for a simulated minute. The random keys come from a fixed seed, so a failing
 * drive can be repeated.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

public class WildDrivingTest
{
    /// <summary>
    /// Shares its order with habits and with the array down, so a new key needs an entry in habits
    /// at the same index.
    /// </summary>
    static readonly Key[] keys = [Key.W, Key.A, Key.D, Key.Space, Key.S];

    /// <summary>The probability that each key is down.</summary>
    static readonly double[] habits = [0.9, 0.3, 0.3, 0.05, 0.04];

    [Theory, InlineData(4), InlineData(9), InlineData(15)]
    public void A_truck_that_grazes_a_railing_slides_along_it(float degrees)
    {
        var railing = new Prop(BridgeModels.Railing, BridgeModels.Solid);
        // The start is chosen so that the truck would cross X 0 at Z 80: at 9 degrees it begins at
        // X -12.7. The railing stands just beyond, at X 2.
        using var drive = new TestDrive(Trailers.TrailerBox, start: new(-80 * MathF.Tan(Rotations.Radians(degrees)), 0, 0),
            heading: Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(degrees)), build: scene =>
            {
                for (var z = 0f; z < 240; z += BridgeModels.Solid.X)
                    railing.Place(scene, new(2 + z % 18 * 0.005f, 0, z), -90); // the pieces are never quite in line
            });
        drive.Truck.OnAccelerate(1);
        drive.RunUntil(() => drive.Body.Position.Z > 70, 30);
        drive.Run(5);
        Assert.InRange(drive.Body.Position.X, -40, 1);
        // From Z 70 to at least 125 in 5 seconds means 11 m/s or more, so the railing has not
        // caught the truck.
        Assert.InRange(drive.Body.Position.Z, 125, 200);
    }

    [Theory, InlineData(5), InlineData(12)]
    public void A_truck_that_is_driven_wildly_through_the_streets_stays_on_its_wheels(int seed)
    {
        using var host = new Host();
        host.Load("Street", StreetScene.Fill);
        host.Step(1 / 30f);
        var truck = host.FindAll<PalloweCarController>().Single();
        var random = new Random(seed);
        var down = new bool[keys.Length];
        var halted = 0f;
        var distance = 0f;
        for (var frame = 0; frame < 30 * 60; frame++)
        {
            // New keys are drawn every 20 frames, or two thirds of a second.
            for (var i = 0; i < keys.Length && frame % 20 == 0; i++)
                Hold(i, random.NextDouble() < habits[i]);
            // After 2.5 seconds below 1 km/h the truck changes between forward and reverse to get
            // free, and the count starts again.
            if (halted > 2.5f)
                halted = Turn(truck);
            var from = truck.Transform.Position;
            host.Step(1 / 30f);
            distance += Vector3.Distance(from, truck.Transform.Position);
            halted = MathF.Abs(truck.currentSpeed) < 1 ? halted + 1 / 30f : 0;
            Assert.InRange(TestDrive.Tilt(truck.Transform), 0, 20);
        }
        // Adds up the path driven, not the distance from the start. The lower limit fails a truck
        // that stays stuck.
        Assert.InRange(distance, 80, 1000);

        static float Turn(PalloweCarController truck)
        {
            Action shift = truck.currentGear == AutomaticGears.Drive ? truck.OnDownShift : truck.OnUpShift;
            shift();
            shift();
            return 0;
        }

        void Hold(int i, bool isDown)
        {
            // Posts an event only when the state changes, so a key held over several draws goes
            // down once.
            if (down[i] == isDown)
                return;
            down[i] = isDown;
            host.Input.Post(isDown ? InputEvent.KeyDown(keys[i]) : InputEvent.KeyUp(keys[i]));
        }
    }
}
