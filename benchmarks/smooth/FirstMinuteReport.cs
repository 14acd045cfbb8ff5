using System.Diagnostics;
using Streethaul.Shell;
using Streethaul.Ui;

namespace Streethaul.Bench;

/// <summary>
/// From the first command to the wheel of the truck, by the clock on the wall. The automatic player stands in for a new one and
/// looks at each screen for a second.
/// </summary>
static class FirstMinuteReport
{
    const double LongestWayToRoad = 6;

    public static void Run()
    {
        var playing = FirstJob();
        if (FreshBuild() is { } building)
        {
            Figures.Tell("building a fresh clone", building, "s");
            Figures.Show("from the first command to the wheel", building + playing, 60, "s");
        }
        using var game = new TimedGame();
        game.MoveTo(eLocation.Aarhus);
        Figures.Show("from \"Let's go\" to the uncovered road, in the second city", ToRoad(game), LongestWayToRoad, "s");
    }

    /// <summary>The seconds since this process began: nothing has been compiled or made before, as at the game's start.</summary>
    static double FirstJob()
    {
        static double Age() => (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalSeconds;
        using var game = new TimedGame();
        game.Frame();
        Figures.Tell("from the program's start to its first picture", Age(), "s");
        game.PlayUntil(static () => TimedGame.Shows(eUIType.IntroHud) && TimedGame.IsUncovered);
        Figures.Tell("  to the title", Age(), "s");
        game.PlayUntil(static () => TimedGame.Shows(eUIType.GarageHud) && !Game.Instance.Player.playerCacheData.missionValidationRunning);
        Figures.Tell("  to the garage with its jobs", Age(), "s");
        var toRoad = ToRoad(game);
        Figures.Tell("  to the wheel", Age(), "s");
        Figures.Show("from \"Let's go\" to the uncovered road", toRoad, LongestWayToRoad, "s");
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

    /// <summary>Seconds for what ./play does before it starts the game; null where there is nothing to clone.</summary>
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
