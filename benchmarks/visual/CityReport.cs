using System.Diagnostics;
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Desktop;
using Streethaul.Driving;
using Streethaul.Engine;

namespace Streethaul.Bench;

/// <summary>What it costs the main thread to have a city built around somebody who stands still, and who rushes through it at 90 km/h.</summary>
static class CityReport
{
    const float FrameTime = 1 / 60f;
    const int Standing = 600, Rushing = 2400;

    public static void Run()
    {
        using var window = new GameWindow("Benchmark", 1280, 720, isHidden: true);
        foreach (var scene in (ReadOnlySpan<string>)["astana-centre", "montevideo-centre"]) Measure(window, scene);
    }

    static void Measure(GameWindow window, string scene)
    {
        using var host = new Host();
        Servers.Connect(host);
        Scenes.Define(host);
        Fonts.Load(host);
        host.Load(scene);
        var (renderer, taker) = (new Renderer(window.Gl, isSoftware: false), new PictureTaker());
        var frames = new Frames(host);
        frames.Run(Standing, Draw);

        frames.Run(Standing, static () => { });
        Figures.Show($"{scene}, standing: a frame of the scene", Figures.Median(frames.Milliseconds), 0.5, "ms");
        Figures.Show("bytes allocated in the median frame", Figures.Median(frames.Bytes), 0, "B");
        Draw();
        Figures.Show("draw calls", renderer.Figures.DrawCalls, 400, "");

        PilotOrder.Of(host).IsOn = true;
        frames.Run(Rushing, static () => { });
        Figures.Show($"{scene}, at 90 km/h: a frame of the scene", Figures.Median(frames.Milliseconds), 0.6, "ms");
        Figures.Show("the longest one of a hundred", frames.Longest(0.99), 4, "ms");
        Figures.Show("the longest of all", frames.Longest(1), 50, "ms");

        void Draw() => renderer.Draw(taker.Take(host));
    }

    /// <summary>Frames at their real pace, so that the workers which prepare tiles have as long as in play.</summary>
    sealed class Frames(Host host)
    {
        public double[] Milliseconds { get; private set; } = [];
        public double[] Bytes { get; private set; } = [];

        public void Run(int count, Action afterFrame)
        {
            (Milliseconds, Bytes) = (new double[count], new double[count]);
            var clock = Stopwatch.StartNew();
            for (var i = 0; i < count; i++)
            {
                var (before, start) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
                host.Step(FrameTime);
                Milliseconds[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
                Bytes[i] = GC.GetAllocatedBytesForCurrentThread() - before;
                afterFrame();
                var ahead = (i + 1) * FrameTime - clock.Elapsed.TotalSeconds;
                if (ahead > 0) Thread.Sleep(TimeSpan.FromSeconds(ahead));
            }
        }

        public double Longest(double share) => Milliseconds.Order().ElementAt((int)((Milliseconds.Length - 1) * share));
    }
}
