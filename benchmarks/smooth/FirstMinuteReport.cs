using System.Diagnostics;
using Streethaul.Shell;
using Streethaul.Ui;

namespace Streethaul.Bench;

/// <summary>
/// Measures the real time from the first command until the truck can be driven. The autopilot takes the place of a new player, and
/// spends a second on each screen.
/// </summary>
static class FirstMinuteReport
{
    const double MostSecondsToRoad = 6;

    public static void Run()
    {
        var playing = FirstJob();
        if (FreshBuild() is { } building)
        {
            Figures.Tell("building a fresh clone", building, "s");
            Figures.Show("from the first command until the truck can be driven", building + playing, 60, "s");
        }
        using var game = new TimedGame();
        game.MoveTo(eLocation.Aarhus);
        Figures.Show("from \"Let's go\" until the road is visible, in the second city", ToRoad(game), MostSecondsToRoad, "s");
    }

    /// <summary>
    /// Plays until the truck can be driven, and returns the seconds since this process began. Nothing was compiled before, as at the start
    /// of the game.
    /// </summary>
    static double FirstJob()
    {
        static double Age() => (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalSeconds;
        using var game = new TimedGame();
        game.Frame();
        Figures.Tell("from the program's start to its first picture", Age(), "s");
        game.PlayUntil(static () => TimedGame.Shows(eUIType.IntroHud) && TimedGame.IsUncovered);
        Figures.Tell("  to the title screen", Age(), "s");
        game.PlayUntil(static () => TimedGame.Shows(eUIType.GarageHud) && !Game.Instance.Player.playerCacheData.missionValidationRunning);
        Figures.Tell("  to the garage with its jobs", Age(), "s");
        var toRoad = ToRoad(game);
        Figures.Tell("  until the truck can be driven", Age(), "s");
        Figures.Show("from \"Let's go\" until the road is visible", toRoad, MostSecondsToRoad, "s");
        return Age();
    }

    static double ToRoad(TimedGame game)
    {
        game.PlayUntil(static () => TimedGame.Shows(eUIType.JobDisclaimer));
        var isPressed = false;
        ((UIJobDisclaimer)Game.Instance.uiOperations.GetElement(eUIType.JobDisclaimer)!).References.buttonConfirm.Clicked += () =>
            isPressed = true;
        game.PlayUntil(() => isPressed);
        return game.PlayUntil(static () => TimedGame.IsOnRoad);
    }

    /// <summary>Seconds that ./play needs before it starts the game. Null if this folder can't be cloned.</summary>
    static double? FreshBuild()
    {
        if (!Path.Exists(".git"))
        {
            Figures.Note("The build isn't measured: this folder is no git repository.");
            return null;
        }
        var clone = Directory.CreateTempSubdirectory("streethaul-clone");
        try
        {
            Call("git", "clone", "--quiet", ".", clone.FullName);
            return Stopwatches.Once(() => Call("bash", Path.Combine(clone.FullName, "play"), "--help")) / 1000;
        }
        finally
        {
            clone.Delete(recursive: true);
        }
    }

    static void Call(string program, params string[] words)
    {
        using var process = Process.Start(new ProcessStartInfo(program, words) { RedirectStandardOutput = true })!;
        process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        if (process.ExitCode != 0)
            throw new InvalidOperationException($"{program} {string.Join(' ', words)} failed.");
    }
}
