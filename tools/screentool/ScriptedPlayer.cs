using System.Diagnostics;
using System.Numerics;
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Ui;

namespace Streethaul.ScreenTool;

/// <summary>Plays the game like a new player, with keys and taps, but as fast as the machine can.</summary>
sealed class ScriptedPlayer : IDisposable
{
    const float FrameSeconds = 1 / 30f;

    /// <summary>
    /// Waiting fails only after both this much game time and this much real time. On a busy machine a lot of game time can pass while the
    /// city is still being built.
    /// </summary>
    const float MostGameSeconds = 1200;
    static readonly TimeSpan mostTime = TimeSpan.FromMinutes(2);

    public ScriptedPlayer(Vector2 windowSize, string? playerFolder = null)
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
        for (var time = 0f; time < seconds; time += FrameSeconds)
            Step();
    }

    public static bool Shows(eUIType screen) =>
        Game.Instance?.uiOperations?.GetElement(screen) is { IsVisible: true, IsTransitioning: false };

    public void Until(eUIType screen) => Until(() => Shows(screen));

    public void Until(Func<bool> isThere)
    {
        var clock = Stopwatch.StartNew();
        for (var time = 0f; !isThere(); time += FrameSeconds)
        {
            if (time > MostGameSeconds && clock.Elapsed > mostTime)
                throw new TimeoutException($"The game stays in {Host.ActiveScene?.Name}.");
            Step();
        }
    }

    /// <summary>Waits a millisecond after each frame, because worker tasks build the city and need real time for it.</summary>
    void Step()
    {
        Host.Step(FrameSeconds);
        Thread.Sleep(1);
    }

    /// <summary>Waits until a widget with this name or text can be used, and presses it.</summary>
    public void Press(string name)
    {
        Until(() => Find(name) is not null);
        Wait(0.3f);
        // Before a screen fades in, it accepts input for one frame, and then none until it is completely visible. So the button may be
        // disabled again.
        Until(() => Find(name) is not null);
        var rect = Find(name)!.Rect;
        var middle = Vector2.Transform(rect.Corner + rect.Size / 2, rect.ToPixels);
        Send(
            InputEvent.PointerMoved(middle, default),
            InputEvent.PointerDown(middle),
            InputEvent.PointerUp(middle),
            InputEvent.PointerGone());
        Wait(0.7f);
    }

    public Selectable? Find(string name) =>
        Host.FindAll<Selectable>()
            .FirstOrDefault(w => w.CanUse && (w.Object.Name == name || w.Object.GetInChildren<Label>().Any(l => l.Text == name)));

    public void PressKey(Key key) => Send(InputEvent.KeyDown(key), InputEvent.KeyUp(key));

    /// <summary>Sends one event in each frame.</summary>
    public void Send(params InputEvent[] events)
    {
        foreach (var one in events)
        {
            Host.Input.Post(one);
            Step();
        }
    }

    public void StartAutopilot()
    {
        var truck = Host.FindAll<PalloweCarController>().Single();
        truck.Object.Add<JobPilot>(p => p.pilot = truck.Object.Add<Autopilot>(a => a.truck = truck));
    }

    public void Dispose() => Host.Dispose();
}
