using System.Diagnostics;
using System.Numerics;
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Ui;

namespace Streethaul.ScreenTool;

/// <summary>Plays the game as a new player does, by keys and taps, and as fast as the machine can.</summary>
sealed class Visitor : IDisposable
{
    const float Frame = 1 / 30f;

    /// <summary>Nothing takes longer. On a busy machine the game itself is slow, so both must have passed.</summary>
    const float MostGameSeconds = 1200;
    static readonly TimeSpan mostTime = TimeSpan.FromMinutes(2);

    public Visitor(Vector2 windowSize, string? playerFolder = null)
    {
        Host.Random = new SeededRandom(1);
        if (playerFolder is not null)
            Host.SetService(new PersistentFolder(playerFolder));
        VisibleWorld.Of(Host).WindowSize = windowSize;
        GraphicsSettings.Of(Host).Quality = 3;
        GraphicsSettings.Of(Host).IsFixed = true;
        Scenes.Define(Host);
        Servers.Connect(Host);
        Fonts.Load(Host);
        Host.Load(Scenes.Title);
        Until(eUIType.IntroHud);
    }

    public Host Host { get; } = new();
    public static PlayerCacheData Cache => Game.Instance.Player.playerCacheData;

    public void Wait(float seconds)
    {
        for (var time = 0f; time < seconds; time += Frame)
            Step();
    }

    public static bool Shows(eUIType screen) =>
        Game.Instance?.uiOperations?.GetElement(screen) is { IsVisible: true, IsTransitioning: false };

    public void Until(eUIType screen) => Until(() => Shows(screen));

    public void Until(Func<bool> isThere)
    {
        var clock = Stopwatch.StartNew();
        for (var time = 0f; !isThere(); time += Frame)
        {
            if (time > MostGameSeconds && clock.Elapsed > mostTime)
                throw new TimeoutException($"The game stays in {Host.ActiveScene?.Name}.");
            Step();
        }
    }

    /// <summary>Worker tasks build the city in real time, so they get some.</summary>
    void Step()
    {
        Host.Step(Frame);
        Thread.Sleep(1);
    }

    /// <summary>By its name or what is written on it, as soon as it can be pressed.</summary>
    public void Press(string name)
    {
        Until(() => Find(name) is not null);
        Wait(0.3f);
        // A screen takes presses for a frame before it fades in, and then no more until it stands.
        Until(() => Find(name) is not null);
        var rect = Find(name)!.Rect;
        var middle = Vector2.Transform(rect.Corner + rect.Size / 2, rect.ToPixels);
        Do(
            InputEvent.PointerMoved(middle, default),
            InputEvent.PointerDown(middle),
            InputEvent.PointerUp(middle),
            InputEvent.PointerGone());
        Wait(0.7f);
    }

    public Selectable? Find(string name) =>
        Host.FindAll<Selectable>()
            .FirstOrDefault(w => w.CanUse && (w.Object.Name == name || w.Object.GetInChildren<Label>().Any(l => l.Text == name)));

    public void Hit(Key key) => Do(InputEvent.KeyDown(key), InputEvent.KeyUp(key));

    /// <summary>One in each frame.</summary>
    public void Do(params InputEvent[] events)
    {
        foreach (var one in events)
        {
            Host.Input.Post(one);
            Step();
        }
    }

    public void HandOverTheWheel()
    {
        var truck = Host.FindAll<PalloweCarController>().Single();
        truck.Object.Add<JobPilot>(p => p.pilot = truck.Object.Add<Autopilot>(a => a.truck = truck));
    }

    public void Dispose() => Host.Dispose();
}
