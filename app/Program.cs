using System.Globalization;
using Streethaul.Desktop;
using Streethaul.Engine;

namespace Streethaul.App;

static class Program
{
    const int Played = 0, Failed = 1, NotUnderstood = 2, CouldNotStart = 3;

    static int Main(string[] words)
    {
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        try
        {
            var options = Options.Read(words);
            if (!options.WantsHelp)
                return Play(options);
            Console.Write(Options.Help);
            return Played;
        }
        catch (WrongOption e)
        {
            Console.Error.WriteLine($"{e.Message} ./play --help lists what there is.");
            return NotUnderstood;
        }
        catch (StartFailure e)
        {
            Console.Error.WriteLine(e.Message);
            return CouldNotStart;
        }
    }

    /// <summary>Null where the player's home can't be written: the game then forgets everything at its end.</summary>
    static string? PlayerFolder()
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        try
        {
            return Directory.CreateDirectory(Path.Combine(home, "Streethaul")).FullName;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"Your progress won't be kept, because '{home}' can't be written: {e.Message}");
            return null;
        }
    }

    static int Play(Options options)
    {
        // A picture shows the same each time, so it begins with a new player and leaves yours alone.
        var folder = options.Capture is null ? PlayerFolder() : null;
        using var log = new GameLog(folder);
        AppDomain.CurrentDomain.UnhandledException += (_, e) => Log.Error($"A worker task failed: {e.ExceptionObject}");
        try
        {
            using var run = new GameRun(
                options,
                log,
                folder is null ? null : new PersistentFolder(folder) { KeepsCompany = options.KeepsCompany });
            run.Play();
            return Played;
        }
        catch (Exception e) when (e is not (WrongOption or StartFailure))
        {
            Log.Error($"The game had to stop: {e}");
            if (log.Path is not null)
                Console.Error.WriteLine($"The game had to stop. {log.Path} says more.");
            return Failed;
        }
    }
}
