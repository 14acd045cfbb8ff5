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

    /// <summary>The folder for the player's files. Null if it can't be written; then nothing is saved.</summary>
    static string? PlayerFolder()
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        var folder = Path.Combine(home, "Streethaul");
        try
        {
            Directory.CreateDirectory(folder);
            CheckOwner(folder);
            return folder;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"Your progress won't be kept, because '{folder}' can't be written: {e.Message}");
            return null;
        }
    }

    /// <exception cref="UnauthorizedAccessException">The folder belongs to another user.</exception>
    static void CheckOwner(string folder)
    {
        try
        {
            new FileStream(
                Path.Combine(folder, "check"),
                FileMode.Create,
                FileAccess.Write,
                FileShare.None,
                1,
                FileOptions.DeleteOnClose).Dispose();
        }
        catch (IOException)
        {
            // The disk is full. The folder can still be read, and the next save reports the problem.
        }
    }

    static int Play(Options options)
    {
        // A picture should be the same each time. So it starts with a new player, and doesn't touch the saved company.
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
        catch (Exception e)
        {
            // The error is logged with its stack trace. If there is no log file, the trace is printed below.
            Log.Info($"The game had to stop: {e}");
            if (e is WrongOption or StartFailure)
                throw;
            Console.Error.WriteLine($"The game had to stop. {(log.Path is { } path ? $"{path} says more." : e)}");
            return Failed;
        }
    }
}
