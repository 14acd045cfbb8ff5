/*
 * Builds a flat world in a repeatable host, places the truck on it, couples a trailer if a
 * template is given, and lets two seconds pass before the constructor returns. Callers then
 * advance time with Run or RunUntil, which step the host by one fixed frame and call back after
 * each step. Heading, bend and tilt are computed from the current transforms at each read, so they
 * can be sampled in those callbacks.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;

namespace Streethaul.Common;

/// <summary>The player's truck, with or without a trailer, on a wide plain.</summary>
sealed class TestDrive : IDisposable
{
    public readonly Host Host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    public readonly PalloweCarController Truck;
    public readonly TrailerHitch? Hitch;
    readonly float frame;

    public TestDrive(
        Template? trailer = null,
        int framesPerSecond = 60,
        Action<Scene>? build = null,
        Vector3 start = default,
        Vector3 heading = default)
    {
        frame = 1f / framesPerSecond;
        var scene = Host.Load("Test", s =>
        {
            var ground = s.Create("ground");
            ground.Layer = Layers.Ground;
            // The box is 2 metres high, so with its centre at -1 its top lies at height 0.
            ground.Transform.Position = new Vector3(0, -1, 0);
            ground.Add<BoxCollider>(c => c.Size = new Vector3(4000, 2, 4000));
            build?.Invoke(s);
        });
        Truck = scene.Create(PlayerTruck.Template).Get<PalloweCarController>()!;
        Truck.Transform.Place(start, Rotations.Look(heading));
        // The truck was just moved through its transform, so the physics is brought in line before
        // the trailer is attached to its body.
        PhysicsWorld.Of(Host).Sync();
        if (trailer is not null)
        {
            Hitch = scene.Create(trailer).Get<TrailerHitch>()!;
            Hitch.Attach(
                Body,
                Truck,
                Truck.Object.Child(PlayerTruck.FifthWheelName)!.Transform,
                [Truck.rearLeftWheelCollider, Truck.rearRightWheelCollider]);
        }
        Run(2);
    }

    public Body Body => Truck.vehicleRB!;
    public float Now => (float)Host.Time.Now;

    /// <summary>Degrees to the right of north.</summary>
    public float Heading => Rotations.Degrees(MathF.Atan2(Truck.Transform.Forward.X, Truck.Transform.Forward.Z));

    /// <summary>Degrees between truck and trailer.</summary>
    public float Bend =>
        Hitch is null ? 0 : Rotations.Degrees(MathF.Acos(Math.Clamp(Vector3.Dot(Hitch.Transform.Forward, Truck.Transform.Forward), -1, 1)));

    /// <summary>
    /// A missing trailer counts as 0, which can't win because a tilt is never negative.
    /// </summary>
    public float WorstTilt => MathF.Max(Tilt(Truck.Transform), Hitch is null ? 0 : Tilt(Hitch.Transform));

    /// <summary>Degrees by which the vehicle leans from upright.</summary>
    public static float Tilt(Transform t) => Rotations.Degrees(MathF.Acos(Math.Clamp(t.Up.Y, -1, 1)));

    public void Run(float seconds, Action? eachFrame = null)
    {
        // Whole frames are run, so the end can be overshot by a part of a frame. Zero seconds run
        // no step.
        for (var end = Host.Time.Now + seconds; Host.Time.Now < end;)
        {
            Host.Step(frame);
            eachFrame?.Invoke();
        }
    }

    /// <summary>Runs until the condition holds or the limit is reached. Returns the seconds that it took.</summary>
    public float RunUntil(Func<bool> condition, float limit, Action? eachFrame = null)
    {
        var start = Host.Time.Now;
        // The condition is tested before the first step, so one that already holds returns 0. At
        // the limit the loop ends without an error, and the result is then at least the limit.
        while (!condition() && Host.Time.Now - start < limit)
        {
            Host.Step(frame);
            eachFrame?.Invoke();
        }
        return (float)(Host.Time.Now - start);
    }

    public void Dispose() => Host.Dispose();
}
