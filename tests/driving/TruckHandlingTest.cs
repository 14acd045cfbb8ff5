/*
 * Takes the truck through manoeuvres that need steering, suspension and hitch to work together, at
 * low and high frame rates. The tests steer from a callback that RunUntil or Run calls while time
 * passes, and the same callback records the worst tilt, bend or distance. The limits are checked
 * at the end, often with a lower bound too, which shows that the manoeuvre really strained the
 * truck.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

/// <summary>How the truck handles in a street: alone, with a medium trailer and with a heavy one.</summary>
public class TruckHandlingTest
{
    /// <summary>
    /// Drives gives nine combinations and Trips six. Trips leaves out "none" because its tests use
    /// the hitch, which is null without a trailer.
    /// </summary>
    public static readonly MatrixTheoryData<string, int> Drives = new(["none", "box", "tank"], [10, 60, 144]),
        Trips = new(["box", "tank"], [10, 60, 144]);

    static Template? Trailer(string name) => name switch
    {
        "none" => null,
        "box" => Trailers.TrailerBox,
        _ => Trailers.OilTanker,
    };

    [Theory, MemberData(nameof(Drives))]
    public void The_truck_stays_on_all_wheels_in_a_slalom_at_60(string trailer, int framesPerSecond)
    {
        using var drive = new TestDrive(Trailer(trailer), framesPerSecond);
        var w = new HeldKey(drive, Key.W);
        var swing = new[] { new HeldKey(drive, Key.D), new HeldKey(drive, Key.A) };
        w.IsDown = true;
        drive.RunUntil(() => drive.Truck.currentSpeed >= 60, 40);
        var tilt = 0f;
        var bend = 0f;
        var side = 0f;
        var begin = drive.Now;
        drive.Run(14, () =>
        {
            // Swings last 1.6 seconds, but the added half makes the first one end after 0.8. The
            // truck thus weaves about its first heading and does not drift to one side: D from 0
            // to 0.8, A until 2.4, then D again.
            var half = (int)((drive.Now - begin) / 1.6f + 0.5f) % 2;
            swing[half].IsDown = true;
            swing[1 - half].IsDown = false;
            // Keeps the speed near 60 by letting go of the throttle above it.
            w.IsDown = drive.Truck.currentSpeed < 60;
            tilt = MathF.Max(tilt, drive.WorstTilt);
            bend = MathF.Max(bend, drive.Bend);
            side = MathF.Max(side, MathF.Abs(drive.Heading));
        });
        Assert.InRange(side, 5, 30);
        Assert.InRange(tilt, 0.3f, 6);
        Assert.InRange(bend, 0, 15);
        Assert.InRange(drive.Truck.currentSpeed, 52, 62);
    }

    [Theory, MemberData(nameof(Drives))]
    public void The_truck_climbs_a_kerb_from_a_standstill(string trailer, int framesPerSecond)
    {
        const float height = 0.14f, edge = 4;
        using var drive = new TestDrive(Trailer(trailer), framesPerSecond, scene =>
        {
            var pavement = scene.Create("Pavement");
            pavement.Layer = Layers.Ground;
            pavement.Transform.Rotation = Rotations.Yaw(20);
            pavement.Add<BoxCollider>(c =>
            {
                // The box is 2 high, so its top lies at 0.14, and it begins 4 m ahead. The turn of
                // 20 degrees makes the left and right wheels meet the kerb one after the other.
                c.Center = new(0, height - 1, edge + 50);
                c.Size = new(200, 2, 100);
            });
        });
        drive.Truck.OnAccelerate(0.6f);
        var tilt = 0f;
        Assert.InRange(drive.RunUntil(() => drive.Body.Position.Z > edge + 25, 20, () => tilt = MathF.Max(tilt, drive.WorstTilt)), 2, 14);
        Assert.Equal(height, drive.Body.Position.Y, 0.03f);
        Assert.InRange(tilt, 1, 6);
    }

    [Theory, MemberData(nameof(Trips))]
    public void The_truck_reverses_its_trailer_round_a_corner_into_a_narrow_bay(string trailer, int framesPerSecond)
    {
        const float bay = -40, radius = 14, halfWidth = 1.75f;
        var touches = 0;
        using var drive = new TestDrive(Trailer(trailer), framesPerSecond, scene =>
        {
            foreach (var side in (float[])[-1, 1])
            {
                var wall = scene.Create("Wall");
                // The inner faces of the walls lie 1.75 m from the middle line, which leaves a bay
                // 3.5 m wide between X 22 and 38.
                wall.Transform.Position = new(30, 1.5f, bay + side * (halfWidth + 0.15f));
                wall.Add<BoxCollider>(c => c.Size = new(16, 3, 0.3f));
                wall.Add<TouchCounter>(c => c.Touched = () => touches++);
            }
        });
        var driver = new ReversingDriver(drive.Truck, drive.Hitch!, [.. Line()]);
        // Two shifts down lead from Drive to Reverse.
        drive.Truck.OnDownShift();
        drive.Truck.OnDownShift();
        Assert.InRange(drive.RunUntil(() => drive.Hitch!.Transform.ToWorld(new(0, 0, TrailerShape.Rear)).X > 36, 90, driver.Drive), 30, 60);
        Assert.InRange(driver.Farthest, 0, 0.5f);
        Assert.Equal(0, touches);

        static IEnumerable<Vector3> Line()
        {
            // The path runs straight back to Z -26, round a quarter circle about (14, -26) to (14,
            // -40), and along the middle of the bay. Points are 0.5 m apart, and the line goes on
            // to X 60 so that it does not end before the trailer's goal at 36.
            for (var z = 0f; z > bay + radius; z -= 0.5f)
                yield return new(0, 0, z);
            for (var turn = 0f; turn < MathF.PI / 2; turn += 0.5f / radius)
                yield return new(radius - radius * MathF.Cos(turn), 0, bay + radius - radius * MathF.Sin(turn));
            for (var x = radius; x < 60; x += 0.5f)
                yield return new(x, 0, bay);
        }
    }

    [Theory, MemberData(nameof(Trips))]
    public void The_truck_turns_round_where_two_streets_cross_without_touching_the_kerbs(string trailer, int framesPerSecond)
    {
        const float halfRoad = 7, lane = 3.5f;
        using var drive = new TestDrive(Trailer(trailer), framesPerSecond, start: new(lane + 1.5f, 0, -25));
        var nearest = float.MaxValue;
        void Drive(float steering)
        {
            drive.Truck.OnSteer(steering);
            drive.Truck.OnAccelerate(drive.Truck.currentSpeed < 9 ? 0.5f : 0);
            // A wheel is on a road if it is within 7 m of either axis, so the smaller coordinate
            // counts. At (5, -25) there are 2 m left to the kerb; at (9, 8) the result is -1, off
            // the road.
            foreach (var wheel in drive.Truck.wheels.Concat(drive.Hitch!.wheels))
                nearest = MathF.Min(
                    nearest,
                    halfRoad - MathF.Min(MathF.Abs(wheel.Transform.Position.X), MathF.Abs(wheel.Transform.Position.Z)));
        }
        drive.RunUntil(() => drive.Body.Position.Z > 0, 20, () => Drive(0));
        drive.RunUntil(() => drive.Heading is < -170 or > 170, 30, () => Drive(-1));
        drive.RunUntil(() => drive.Body.Position.Z < -40, 60, () =>
        {
            // Aims at a point 12 m ahead on the other lane, with both angles measured from -Z. At
            // X -2.5 and heading straight back, the angle is 0.083 and the steering 0.17, which
            // leads towards X -3.5.
            var ahead = MathF.Atan2(drive.Body.Position.X + lane, 12);
            var heading = MathF.Atan2(-drive.Truck.Transform.Forward.X, -drive.Truck.Transform.Forward.Z);
            Drive(Math.Clamp((ahead - heading) * 2, -1, 1));
        });
        Assert.Equal(-lane, drive.Body.Position.X, 0.5f);
        Assert.InRange(drive.Bend, 0, 5);
        Assert.InRange(nearest, 0, halfRoad);
    }

    sealed class TouchCounter : SceneComponent
    {
        public Action Touched = null!;
        protected override void CollisionBegan(Contact contact) => Touched();
    }
}
