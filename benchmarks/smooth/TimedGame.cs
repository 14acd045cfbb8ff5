using System.Diagnostics;
using Streethaul.App;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Ui;

namespace Streethaul.Bench;

/// <summary>The whole program as <c>./play --drive</c> starts it for a new player, at 60 frames a second.</summary>
sealed class TimedGame : IDisposable
{
    public const float FrameSeconds = 1 / 60f;

    /// <summary>If the game hasn't reached a state after this many seconds, it never will.</summary>
    const float Timeout = 300;

    readonly string folder = Directory.CreateTempSubdirectory("streethaul-bench").FullName;
    readonly FrameCosts costs = new();
    readonly GameLog log;
    readonly GameRun run;

    public TimedGame(params string[] options)
    {
        log = new GameLog(folder);
        run = new GameRun(Options.Read(["--drive", "--seed", "1", .. options]) with { IsUnseen = true }, new PersistentFolder(folder));
        Host.Watch = costs;
    }

    public Host Host => run.Host;
    public FrameCosts Costs => costs;

    /// <summary>Whether the player sees the road and can drive.</summary>
    public static bool IsOnRoad => Shows(eUIType.DriveHud) && IsUncovered && !TruckSceneManager.Instance.loading;

    public static bool IsUncovered =>
        UILoadingScreen.Instance is { CurrentState: UILoadingScreen.State.Hidden, loadingUIContainerCanvasGroup.Alpha: 0 };

    public static bool Shows(eUIType screen) =>
        Game.Instance is { initialized: true } game && game.uiOperations.GetElement(screen) is { IsVisible: true };

    static bool AreWorkersBusy
    {
        get
        {
            ThreadPool.GetMaxThreads(out var all, out _);
            ThreadPool.GetAvailableThreads(out var idle, out _);
            return idle < all || ThreadPool.PendingWorkItemCount > 0;
        }
    }

    /// <param name="hurries">If true, the next frame begins at once, unless worker tasks are busy.</param>
    public FrameCost Frame(float seconds = FrameSeconds, bool hurries = false)
    {
        costs.Begin();
        run.PlayFrame(seconds);
        var cost = costs.End();
        if (hurries && !AreWorkersBusy)
            return cost;

        // If garbage collection stops this thread during the wait, only what exceeds the wait delays the next frame.
        var start = Stopwatch.GetTimestamp();
        var rest = (int)(1000 * FrameSeconds - cost.Elapsed);
        if (rest <= 0)
            return cost;
        Thread.Sleep(rest);
        return cost with { Late = new Piece(null, start + rest * (Stopwatch.Frequency / 1000), Stopwatch.GetTimestamp(), 0, 0, 0) };
    }

    /// <summary>Plays in real time, and returns how many seconds it took.</summary>
    public double PlayUntil(Func<bool> isThere)
    {
        var clock = Stopwatch.StartNew();
        var last = 0.0;
        while (!isThere())
        {
            var now = clock.Elapsed.TotalSeconds;
            if (now > Timeout)
                throw new TimeoutException("The game didn't reach the expected state.");
            Frame((float)(now - last));
            last = now;
        }
        return clock.Elapsed.TotalSeconds;
    }

    /// <summary>Plays until the player can drive, and lets the truck stand there.</summary>
    public void StopOnRoad()
    {
        PlayUntil(static () => IsOnRoad);
        Host.FindAll<Autopilot>().Single().Enabled = false;
        var truck = Host.FindAll<PalloweCarController>().Single();
        truck.OnAccelerate(0);
        truck.OnHandbrake(1);
    }

    /// <summary>Call it before the autopilot has left the title screen.</summary>
    public void MoveTo(eLocation city)
    {
        PlayUntil(static () => Game.Instance is { initialized: true });
        var player = Game.Instance.Player;
        if (player.GeneralOperations.Player_GetCurrentLocation() == city)
            return;
        Host.Find("Company pilot")!.SetActive(false);
        PlayUntil(() => !player.playerCacheData.missionValidationRunning);
        player.GeneralOperations.Player_UnlockLocation(city);
        player.GeneralOperations.Player_ChangeLocation(city);
        Host.Find("Company pilot", includeInactive: true)!.SetActive(true);
    }

    public void Dispose()
    {
        run.Dispose();
        log.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
