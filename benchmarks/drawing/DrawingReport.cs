/*
 * Times frames in a hidden window for two scenes: the street of the game, where the simulation
 * counts too, and a crowd of boxes, where only the drawing does. Drawer joins a host, a picture
 * taker and a renderer into actions without arguments, and Measure runs such an action many times
 * and returns medians. The crowd is also drawn by PlainCalls, to which the renderer's time is
 * compared.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Desktop;
using Streethaul.Driving;
using Streethaul.Engine;

namespace Streethaul.Bench;

/// <summary>
/// Measures what drawing costs the main thread. ./bench switches off the graphics driver's own work, which would hide the game's part on
/// a machine without a graphics card.
/// </summary>
static class DrawingReport
{
    const int Frames = 600;

    public static void Run()
    {
        if (Environment.GetEnvironmentVariable("GALLIUM_NOOP") != "1")
            Console.WriteLine("GALLIUM_NOOP=1 is not set, so the times include the work of the graphics driver.");
        using var window = new GameWindow("Benchmark", 1280, 720, isHidden: true);
        Street(window);
        Crowded(window);
    }

    static void Street(GameWindow window)
    {
        using var host = new Host();
        PilotSettings.Of(host).IsOn = true;
        Scenes.Define(host);
        Fonts.Load(host);
        host.Load("street");
        var drawer = new Drawer(window, host);
        var (milliseconds, bytes) = Measure(drawer.Frame);
        Figures.Show("a frame of the street: scene, physics, culling and all draw calls", milliseconds, 2, "ms");
        Figures.Show("bytes allocated in the median frame", bytes, 0, "B");
        Figures.Show("draw calls", drawer.Renderer.Figures.DrawCalls, 400, "");
    }

    /// <summary>Draws as many objects as a district of a city has, and compares this with one plain draw call for each of them.</summary>
    static void Crowded(GameWindow window)
    {
        const int buildings = 1500, props = 3000;
        using var host = new Host();
        host.Load("Crowd", scene => BuildingsAndProps.Fill(scene, buildings, props));
        // The only step of this host. Drawer.Draw doesn't advance it, so the simulation stays out
        // of the times below.
        host.Step(0.02f);
        var drawer = new Drawer(window, host);
        var (ours, _) = Measure(drawer.Draw);
        // Both sides draw 4500 objects. The constructor of PlainCalls runs before Measure begins,
        // so making its buffers isn't timed.
        var (plain, _) = Measure(new PlainCalls(window.Gl, buildings + props).Draw);
        Console.WriteLine(FormattableString.Invariant(
            $"    {buildings} buildings and {props} props: {ours:F3} ms in {drawer.Renderer.Figures.DrawCalls} calls; one call each: {plain:F3} ms"));
        Figures.Show("finding, sorting and drawing them, relative to one call each", ours / plain, 0.1, "");
    }

    static (double Milliseconds, double Bytes) Measure(Action frame)
    {
        // 300 frames run unmeasured, so that first-time compilation and buffers that grow to their
        // final size don't count.
        for (var i = 0; i < Frames / 2; i++)
            frame();
        var times = new double[Frames];
        var bytes = new double[Frames];
        for (var i = 0; i < Frames; i++)
        {
            // Counts the calling thread only. As the median is returned, an allocation in 10 of
            // the 600 frames wouldn't show.
            var before = GC.GetAllocatedBytesForCurrentThread();
            times[i] = Stopwatches.Once(frame);
            bytes[i] = GC.GetAllocatedBytesForCurrentThread() - before;
        }
        return (Figures.Median(times), Figures.Median(bytes));
    }

    sealed class Drawer(GameWindow window, Host host)
    {
        readonly PictureTaker taker = new();

        public Renderer Renderer { get; } = new(window.Gl, isSoftware: false);

        public void Frame()
        {
            host.Step(1 / 60f);
            Draw();
        }

        /// <summary>
        /// Takes a new picture of the host on each call, so the cost of collecting what is visible
        /// is part of the drawing time.
        /// </summary>
        public void Draw() => Renderer.Draw(taker.Take(host));
    }
}
