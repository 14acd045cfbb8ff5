/*
 * Builds a street with ground, props and a truck that follows a closed line, lets it run in for
 * 3000 steps and then measures 10,000 steps in one go. The figures are means, so rare slow steps
 * count as well.
 */
using System.Diagnostics;
using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;

namespace Streethaul.Bench;

/// <summary>Measures truck and trailer in the physics, on a street with 500 props.</summary>
static class DriveCost
{
    const int Props = 500, WarmUp = 3000, Steps = 10000;
    static readonly Vector3[] block = [new(0, 0, 0), new(0, 0, 135), new(103, 0, 135), new(103, 0, 0)];

    public static void Run()
    {
        using var host = new Host();
        host.Load("Street", Fill);
        Step(host, WarmUp);
        // Read outside the stopwatch's span, so that reading it isn't timed.
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        var start = Stopwatch.GetTimestamp();
        Step(host, Steps);
        var milliseconds = Stopwatch.GetElapsedTime(start).TotalMilliseconds / Steps;
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        Figures.Show($"truck and trailer between {Props} colliders: a frame with one physics step", milliseconds, 0.3, "ms");
        Figures.Show("  bytes allocated", allocated / (double)Steps, 32, "B");
    }

    static void Fill(Scene scene)
    {
        var ground = scene.Create("Ground");
        ground.Layer = Layers.Ground;
        ground.Add<BoxCollider>(c =>
        {
            // A box 10 high around y = -5 has its top at y = 0, where the truck drives.
            c.Center = new(0, -5, 0);
            c.Size = new(1000, 10, 1000);
        });
        for (var i = 0; i < Props; i++)
        {
            var prop = scene.Create("Prop");
            // Integer division gives two props the same distance, one on each side: props 0 and 1
            // are at z = -60, props 498 and 499 at z = 189.
            var along = i / 2 * 1f;
            prop.Transform.Position = new Vector3(i % 2 == 0 ? 8 : 95, 1, along - 60);
            prop.Add<BoxCollider>(c => c.Size = new(0.3f, 2, 0.3f));
        }
        PilotSettings.Of(scene.Host).IsOn = true;
        ReadyTruck.Add(scene, new(3, 0, 20), heading: 0, new DrivingLine(block, 3, isLoop: true), Trailers.TrailerBox);
    }

    static void Step(Host host, int steps)
    {
        // Advancing by exactly the fixed delta gives each frame one physics step.
        for (var i = 0; i < steps; i++)
            host.Step(host.Time.FixedDelta);
    }
}
