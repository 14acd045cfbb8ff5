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
            Console.Error.WriteLine($"{e.Message} ./play --help lists all options.");
            return NotUnderstood;
        }
        catch (StartFailure e)
        {
            Console.Error.WriteLine(e.Message);
            return CouldNotStart;
        }
    }

    static PersistentFolder PlayerFolder(Options options)
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        return new(Path.Combine(home, "Streethaul")) { KeepsCompany = options.KeepsCompany };
    }

    static int Play(Options options)
    {
        // A picture should be the same each time. So the game starts with a new player, and doesn't touch the saved company.
        var folder = options.Capture is null ? PlayerFolder(options) : null;
        Console.SetOut(new LossyWriter(Console.Out));
        Console.SetError(new LossyWriter(Console.Error));
        using var log = new GameLog(folder?.Path);
        AppDomain.CurrentDomain.UnhandledException += (_, e) => Log.Error($"A worker task failed: {e.ExceptionObject}");
        try
        {
            using var run = new GameRun(options, folder);
            run.Play();
            return Played;
        }
        catch (Exception e)
        {
            // As an error, the trace would also be printed in the terminal. That is done below, and only if there is no log file.
            Log.Info($"The game had to stop: {e}");
            if (e is WrongOption or StartFailure)
                throw;
            Console.Error.WriteLine($"The game had to stop. {(log.Path is { } path ? $"{path} says more." : e)}");
            return Failed;
        }
    }
}
