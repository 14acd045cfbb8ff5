using System.Globalization;
using System.Text;
using Streethaul.Engine;
using Streethaul.Shell;

namespace Streethaul.App;

/// <summary>
/// Everything the game reports, player events too, as lines of log.txt in the player's folder. It begins anew with each start;
/// what a player should know at once also appears in the terminal.
/// </summary>
sealed class GameLog : IAnalytics, IDisposable
{
    readonly Lock door = new();
    FileStream? file;

    public GameLog(string? folder)
    {
        Engine.Log.Written += Write;
        if (folder is null) return;
        Path = System.IO.Path.Combine(folder, "log.txt");
        try
        {
            file = new FileStream(Path, FileMode.Create, FileAccess.Write, FileShare.Read, bufferSize: 0);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Path = null;
            Engine.Log.Warning($"The game's log can't be written: {e.Message}");
        }
    }

    /// <summary>Null when there is none.</summary>
    public string? Path { get; }

    public void Log(string name, params (string Name, int Value)[] parameters) =>
        Engine.Log.Info($"event {name}{string.Concat(parameters.Select(p => string.Create(CultureInfo.InvariantCulture, $" {p.Name}={p.Value}")))}");

    void Write(LogLevel level, string message)
    {
        if (level != LogLevel.Info) Console.Error.WriteLine($"{level}: {message}");
        var line = Encoding.UTF8.GetBytes(string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:HH:mm:ss} {level}: {message}{Environment.NewLine}"));
        try
        {
            lock (door) file?.Write(line);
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
