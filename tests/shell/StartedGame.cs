using Streethaul.App;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Shell;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;
using Streethaul.Ui;

namespace Streethaul.Tests.Shell;

/// <summary>The game as ./play starts it, with all content and the built-in cities, but without a window.</summary>
sealed class StartedGame : IDisposable
{
    const float FrameSeconds = 1 / 30f;

    public readonly Host Host = new();

    public StartedGame(string saveFolder, bool playsByItself = false, eLocation firstCity = eLocation.Copenhagen)
    {
        PilotSettings.Of(Host).IsOn = playsByItself;
        // Jobs, cars and pedestrians are the same in every run.
        Host.Random = new Random(1);
        Host.IsRepeatable = true;
        Host.SetService(new PersistentFolder(saveFolder));
        Host.ServiceOrNew<GameAssets>().locationData.FirstLocation = firstCity;
        Scenes.Define(Host);
        Servers.Connect(Host);
        Host.Load(Scenes.Title);
        Until(() => IsOpen(eUIType.IntroHud));
    }

    public Player Player => Game.Instance.Player;

    public bool IsOpen(eUIType type) =>
        !Host.Ui.IsChanging && Game.Instance.uiOperations.GetElement(type) is { IsVisible: true, IsTransitioning: false };

    /// <summary>Whether this text is visible on the screen.</summary>
    public bool Reads(string text) => Host.FindAll<Label>().Any(label => label.Text == text && label.Object.IsActiveInHierarchy);

    public void Until(Func<bool> condition) => Host.StepUntil(condition, FrameSeconds, DescribeScreen);

    string DescribeScreen() => $"""
        The game stays in {Host.ActiveScene?.Name}.
        Buttons: {string.Join(", ", Host.FindAll<Selectable>().Where(w => w.CanUse).Select(w => w.Object.Name))}
        {string.Join('\n', Host.LogLines.Errors)}
        """;

    public void Wait(float seconds) => Host.StepFor(seconds, FrameSeconds);

    /// <summary>Presses a button, found by its name or text, as soon as a player could press it.</summary>
    public void Press(string name)
    {
        Until(() => Find(name) is not null);
        Wait(0.3f);
        // Before a screen fades in, it accepts presses for one frame, and then none until it is fully visible.
        Until(() => Find(name) is not null);
        Host.Tap(Find(name)!);
        Wait(0.7f);
    }

    /// <summary>Starts the fixed test job from the title screen, and waits until the truck can be driven.</summary>
    public void BeginTestMission()
    {
        Press("Test mission");
        Press("Confirm");
        Until(() => Reads("Drive the truck to the pickup point by following the GPS"));
    }

    /// <summary>Removes all cars and pedestrians except for <paramref name="kept"/>, so that nothing gets in front of the truck.</summary>
    public static void ClearStreets(Entity kept = default)
    {
        var entities = DefaultWorldUtils.EntityManager;
        foreach (var other in entities.Query()
            .All<TrafficTag>().ToArray()
            .Concat(entities.Query().All<PedestrianMovementSettings>().ToArray()))
            if (other != kept)
                PoolEntityUtils.DestroyEntity(entities, other);
    }

    public Selectable? Find(string name) =>
        Host.FindAll<Selectable>()
            .FirstOrDefault(w => w.CanUse && (w.Object.Name == name || w.Object.GetInChildren<Label>().Any(l => l.Text == name)));

    public void Dispose() => Host.Dispose();
}
