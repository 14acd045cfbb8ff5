using System.Diagnostics;
using Streethaul.Content;
using Streethaul.Desktop;
using Streethaul.Driving;
using Streethaul.Engine;

namespace Streethaul.App;

/// <summary>One start of the game, from the open window to its end.</summary>
sealed class GameRun : IDisposable
{
    const float CaptureFrame = 1 / 30f;

    readonly Options options;
    readonly Host host = new();
    readonly GameWindow window;
    readonly WindowDevices devices;
    readonly Renderer renderer;
    readonly SoundOutput sound = new();
    readonly PictureTaker taker = new();
    bool isPaused;

    public GameRun(Options options)
    {
        this.options = options;
        Task.Run(Sounds.Prepare);
        Scenes.Define(host);
        Servers.Connect(host);
        var scene = options.Scene ?? Scenes.Title;
        if (!host.KnowsScene(scene))
            throw new WrongOption($"There is no scene '{scene}'; there are: {string.Join(", ", Scenes.All.Keys.Order())}.");
        window = new GameWindow("Streethaul", options.Window.Width, options.Window.Height, isHidden: options.Capture is not null);
        host.Input.Devices = devices = new WindowDevices(window);
        renderer = new Renderer(window.Gl, window.IsSoftware && options.Capture is null);
        var settings = GraphicsSettings.Of(host);
        settings.Quality = options.Quality ?? (renderer.IsSoftware ? 0 : settings.Quality);
        settings.IsFixed = options.Quality is not null;
        VisibleWorld.Of(host).WindowSize = window.Size;
        PilotOrder.Of(host).IsOn = options.Drives;
        Fonts.Load(host);
        new MachineSetup(host, window).Start(keeps: options.Capture is null);
        host.Load(scene);
    }

    public void Play()
    {
        if (options.Capture is { } file) Capture(file);
        else if (window.IsVisible) PlayInWindow();
        else throw new StartFailure("There is no display to open a window on. ./play --capture picture.png writes a picture instead.");
    }

    void PlayInWindow()
    {
        var clock = Stopwatch.StartNew();
        while (!host.HasQuit && !devices.IsClosed)
        {
            var seconds = (float)clock.Elapsed.TotalSeconds;
            clock.Restart();
            Step(seconds);
            sound.Play(SoundWorld.Of(host).Take());
            FollowWindow();
            Draw();
            window.Present();
        }
    }

    /// <summary>Behind another window or minimised the game saves and rests.</summary>
    void FollowWindow()
    {
        if (isPaused != devices.IsInFront) return;
        isPaused = !devices.IsInFront;
        host.Pause(isPaused);
    }

    /// <summary>
    /// Game time passes in even steps, so that a picture comes out the same each time, but no faster than real time: worker
    /// tasks that build the city get as long as they do in play.
    /// </summary>
    void Capture(string file)
    {
        var clock = Stopwatch.StartNew();
        for (var time = 0f; time < options.After; time += CaptureFrame)
        {
            Step(CaptureFrame);
            var ahead = time - clock.Elapsed.TotalSeconds;
            if (ahead > 0) Thread.Sleep(TimeSpan.FromSeconds(ahead));
        }
        Step(CaptureFrame);
        Draw();
        Screenshot.Save(window.Gl, (int)window.Size.X, (int)window.Size.Y, file);
    }

    void Step(float seconds)
    {
        VisibleWorld.Of(host).WindowSize = window.Size;
        host.Step(seconds);
    }

    void Draw() => renderer.Draw(taker.Take(host));

    public void Dispose()
    {
        host.Quit();
        sound.Dispose();
        devices.Dispose();
        window.Dispose();
    }
}
