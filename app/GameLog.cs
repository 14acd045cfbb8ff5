using System.Globalization;
using System.Text;
using Streethaul.Engine;
using Streethaul.Shell;

namespace Streethaul.App;

/// <summary>
/// Everything the game reports, player events too, as lines of log.txt in the player's folder. It begins anew with each start;
/// a game that starts beside a running one writes log2.txt. What a player should know at once also appears in the terminal.
/// </summary>
sealed class GameLog : IAnalytics, IDisposable
{
    const int MostGames = 9;

    /// <summary>
    /// Keeps a second game from writing the same file. On Windows that would also
    /// keep the player from reading it, and reading is enough there.
    /// </summary>
    static readonly FileShare alone = OperatingSystem.IsWindows() ? FileShare.Read : FileShare.None;

    readonly Lock door = new();
    FileStream? file;

    public GameLog(string? folder)
    {
        Engine.Log.Written += Write;
        if (folder is null)
            return;
        for (var game = 1; file is null && game <= MostGames; game++)
            Open(System.IO.Path.Combine(folder, game == 1 ? "log.txt" : $"log{game}.txt"), game == MostGames);
    }

    void Open(string path, bool isLastTry)
    {
        try
        {
            file = new FileStream(path, FileMode.Create, FileAccess.Write, alone, bufferSize: 0);
            Path = path;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            if (isLastTry)
                Engine.Log.Warning($"The game's log can't be written: {e.Message}");
        }
    }

    /// <summary>Null when there is none.</summary>
    public string? Path { get; private set; }

    public void Log(string name, params (string Name, int Value)[] parameters) =>
        Engine.Log.Info(
            $"event {name}{string.Concat(parameters.Select(p => string.Create(CultureInfo.InvariantCulture, $" {p.Name}={p.Value}")))}");

    void Write(LogLevel level, string message)
    {
        if (level != LogLevel.Info)
            Console.Error.WriteLine($"{level}: {message}");
        var line = Encoding.UTF8.GetBytes(
            string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:HH:mm:ss} {level}: {message}{Environment.NewLine}"));
        try
        {
            lock (door)
                file?.Write(line);
        }
        catch (IOException)
        {
            // A full disk costs the line, not the game.
        }
    }

    public void Dispose()
    {
        Engine.Log.Written -= Write;
        lock (door)
        {
            file?.Dispose();
            file = null;
        }
    }
}
