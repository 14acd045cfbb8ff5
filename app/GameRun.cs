using System.Diagnostics;
using Streethaul.Content;
using Streethaul.Content.Samples;
using Streethaul.Desktop;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Ui;

namespace Streethaul.App;

/// <summary>The running game, from opening the window to the end.</summary>
sealed class GameRun : IDisposable
{
    /// <summary>The name of a frame's last stage for <see cref="IFrameWatch"/>.</summary>
    public const string Drawing = "drawing";

    const float CaptureFrame = 1 / 30f, CaptureAfter = 1;

    /// <summary>The longest time in seconds that --capture waits until the city is built. Without a map, it never is.</summary>
    const float MostBuilding = 120;

    readonly Options options;
    readonly Host host = new();
    readonly GameWindow window;
    readonly WindowDevices devices;
    readonly Renderer renderer;
    readonly SoundOutput sound = new(Sounds.All);
    readonly PictureTaker taker = new();
    readonly FrameMeter meter;
    readonly FiguresPanel figures;
    readonly StatsFile? stats;
    readonly MemoryCleaner cleaner = new();
    readonly Stopwatch sinceFrame = new();
    bool isPaused;

    /// <param name="playerFolder">The folder for saved files, or null to save nothing.</param>
    public GameRun(Options options, PersistentFolder? playerFolder)
    {
        this.options = options;
        Task.Run(Sounds.Prepare);
        if (options.Capture is null)
            EarlyCompiler.Start(beginsInSample: SampleScenes.All.ContainsKey(options.Scene ?? Scenes.Title));
        if (options.Seed is { } seed)
            host.Random = new SeededRandom(seed);
        if (playerFolder is not null)
            host.SetService(playerFolder);
        host.SetService<IAnalytics>(new LoggedEvents());
        meter = new FrameMeter(host);
        figures = new FiguresPanel(host);
        StartScenes.Define(host);
        Servers.Connect(host);
        host.SetService(SettingsFile.Read().Links);
        host.SetService<IBrowser>(new SystemBrowser());
        if (options.City is { } city)
            SetFirstCity(city);
        FixedHour.Of(host).Value = options.Hour;
        var scene = FindScene(options.Scene ?? Scenes.Title);
        if (options.Stats is { } file)
            stats = new StatsFile(file);
        if (options.Capture is { } picture)
            OutputFile.Check(picture);
        window = new GameWindow(
            "Streethaul",
            options.Window.Width,
            options.Window.Height,
            isHidden: options.Capture is not null || options.IsUnseen);
        host.Input.Devices = devices = new WindowDevices(window);
        renderer = new Renderer(window.Gl, window.IsSoftware && options.Capture is null);
        SetQuality();
        VisibleWorld.Of(host).WindowSize = window.Size;
        if (window.IsVisible)
            ShowCover();
        PilotSettings.Of(host).IsOn = options.Drives;
        PilotSettings.Of(host).JobEnded += Console.WriteLine;
        Fonts.Load(host);
        host.SetService<IPictureFiles>(new PictureFiles());
        host.SetService<IScreen>(new WindowScreen(window));
        new MachineSetup(host, window).Start(keeps: playerFolder is not null);
        MachineSettings.Of(host).PreparesRouteOnce = options.Preloads;
        figures.Listen();
        host.Load(scene);
    }

    public Host Host => host;

    public void Play()
    {
        if (options.Capture is { } file)
            Capture(file);
        else
        {
            if (!window.IsVisible)
                Console.Error.WriteLine(
                    "There is no display, so the game runs unseen until Ctrl+C. ./play --capture picture.png writes what it shows.");
            RunFrames();
        }
    }

    /// <summary>Building the first scene takes seconds, in which the window would otherwise stay black.</summary>
    void ShowCover()
    {
        host.Load("Cover", LoadingCoverTemplate.FillStart);
        host.Step(0);
        renderer.Draw(taker.Take(host));
        window.Present();
        renderer.Presented();
    }

    static string FindScene(string name) => StartScenes.All.ContainsKey(name)
        ? name
        : throw new WrongOption($"There is no scene '{name}'; there are: {string.Join(", ", StartScenes.All.Keys.Order())}.");

    void SetQuality()
    {
        var settings = GraphicsSettings.Of(host);
        if (renderer.IsSoftware)
            settings.Recommended = 0;
        settings.SupportsTessellation = window.Gl.IsExtensionPresent("GL_ARB_tessellation_shader");
        settings.Quality = options.Quality ?? settings.Recommended;
        settings.IsFixed = options.Quality is not null;
    }

    void SetFirstCity(string city)
    {
        var places = host.ServiceOrNew<GameAssets>().locationData;
        var place = places.Items.Find(p => p.locationName.Equals(city, StringComparison.OrdinalIgnoreCase))
            ?? throw new WrongOption(
                $"There is no city '{city}'; there are: {string.Join(", ", places.Items.Select(p => p.locationName))}.");
        places.FirstLocation = place.location;
    }

    void RunFrames()
    {
        using var end = new EndBySystem(host);
        sinceFrame.Restart();
        var total = 0f;
        while (!host.HasQuit && !devices.IsClosed && total < (options.After ?? float.PositiveInfinity))
        {
            var seconds = (float)sinceFrame.Elapsed.TotalSeconds;
            sinceFrame.Restart();
            total += seconds;
            PlayFrame(seconds);
            window.HasVerticalSync = GraphicsSettings.Of(host).HasVerticalSync;
            window.KeepPace(GraphicsSettings.Of(host).TargetFrameRate);
            meter.EndWaiting();
        }
        // Saves the game before `end` is disposed: when the user logs off, the system ends the program right after that.
        host.Quit();
    }

    /// <summary>Runs one frame, without waiting for the next one.</summary>
    public void PlayFrame(float seconds)
    {
        BeginFrame();
        figures.Show(meter.Last);
        Step(seconds);
        sound.Play(SoundWorld.Of(host).Take());
        FollowWindow();
        // Cleaning memory takes long. The clock starts again after it, so that the game doesn't jump ahead.
        if (cleaner.Clean(VisibleWorld.Of(host).IsCovered))
            sinceFrame.Restart();
        host.Watch?.Done("sound");
        meter.EndGame();
        Draw();
        window.Present();
        renderer.Presented();
        host.Watch?.Done(Drawing);
    }

    /// <summary>Pauses and saves the game while the window is minimised or without focus. A game that plays by itself goes on.</summary>
    void FollowWindow()
    {
        window.LetsScreenSleep = devices.SecondsUnused > GraphicsSettings.Of(host).ScreenSleepTimeout;
        var shouldPause = !devices.IsInFront;
        if (options.Drives || isPaused == shouldPause)
            return;
        isPaused = shouldPause;
        host.Pause(isPaused);
    }

    /// <summary>
    /// Runs the game until its city is built, and for a while after that, and saves a picture. Game time advances in equal steps, so that
    /// the picture is the same each time. It isn't faster than real time, since the worker tasks that build the city need as long as in an
    /// ordinary game.
    /// </summary>
    void Capture(string file)
    {
        var clock = Stopwatch.StartNew();
        var shown = 0f;
        for (var time = 0f; shown < (options.After ?? CaptureAfter); time += CaptureFrame)
        {
            if (time > MostBuilding || !IsBeingBuilt)
                shown += CaptureFrame;
            BeginFrame();
            Step(CaptureFrame);
            meter.EndGame();
            var ahead = time - clock.Elapsed.TotalSeconds;
            if (ahead > 0)
                Thread.Sleep(TimeSpan.FromSeconds(ahead));
            meter.EndWaiting();
        }
        BeginFrame();
        Step(CaptureFrame);
        meter.EndGame();
        Draw();
        BeginFrame();
        OutputFile.Write(file, () => Screenshot.Save(window.Gl, (int)window.Size.X, (int)window.Size.Y, file));
    }

    bool IsBeingBuilt =>
        VisibleWorld.Of(host).IsCovered
        || host.Service<TilesAround>() is { IsBuilt: false }
        || host.Service<GameOpening>() is { IsOver: false };

    /// <summary>Begins a frame, and writes the figures of the last one, which are complete only now.</summary>
    void BeginFrame()
    {
        meter.Begin();
        if (meter.Last.Whole > 0)
            stats?.Write(meter.Last);
    }

    void Step(float seconds)
    {
        VisibleWorld.Of(host).WindowSize = window.Size;
        host.Step(seconds);
    }

    void Draw()
    {
        var picture = taker.Take(host);
        meter.EndPicture();
        host.Watch?.Done("picture taking");
        renderer.Draw(picture);
        meter.EndDrawing(renderer.Figures);
    }

    public void Dispose()
    {
        host.Quit();
        stats?.Dispose();
        sound.Dispose();
        devices.Dispose();
        window.Dispose();
    }
}
