using System.Globalization;
using System.Text;
using Streethaul.Engine;

namespace Streethaul.App;

/// <summary>
/// Writes all log lines to log.txt in the player's folder. Each start renames the old file to log.last.txt, because it may tell why the
/// last game ended. A second game that runs at the same time writes log2.txt. Warnings and errors also appear in the terminal.
/// </summary>
sealed class GameLog : IDisposable
{
    const int MostGames = 9;

    /// <summary>
    /// Keeps a second game from writing the same file. On Windows, None would also keep the player from
    /// reading the log; there Read is enough.
    /// </summary>
    static readonly FileShare sharing = OperatingSystem.IsWindows() ? FileShare.Read : FileShare.None;

    readonly Lock gate = new();
    FileStream? file;

    public GameLog(string? folder)
    {
        Log.Written += Write;
        if (folder is null)
            return;
        for (var game = 1; file is null && game <= MostGames; game++)
            Open(System.IO.Path.Combine(folder, game == 1 ? "log.txt" : $"log{game}.txt"), game == MostGames);
    }

    void Open(string path, bool isLastTry)
    {
        try
        {
            Directory.CreateDirectory(System.IO.Path.GetDirectoryName(path)!);
            if (File.Exists(path))
                KeepLast(path);
            file = new FileStream(path, FileMode.Create, FileAccess.Write, sharing, bufferSize: 0);
            Path = path;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            if (isLastTry)
                Log.Warning($"The game's log can't be written: {e.Message}");
        }
    }

    static void KeepLast(string path)
    {
        // While another game writes the file, it can't be opened, and mustn't be renamed either.
        new FileStream(path, FileMode.Open, FileAccess.Write, sharing).Dispose();
        File.Move(path, System.IO.Path.ChangeExtension(path, ".last.txt"), overwrite: true);
    }

    /// <summary>The path of the log file. Null if there is none, or if lines are missing in it because the disk was full.</summary>
    public string? Path { get; private set; }

    void Write(LogLevel level, string message)
    {
        if (level != LogLevel.Info)
            Console.Error.WriteLine($"{level}: {message}");
        var line = Encoding.UTF8.GetBytes(
            string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:HH:mm:ss} {level}: {message}{Environment.NewLine}"));
        try
        {
            lock (gate)
                file?.Write(line);
        }
        catch (IOException)
        {
            Path = null; // The line is lost, but the game goes on.
        }
    }

    public void Dispose()
    {
        Log.Written -= Write;
        lock (gate)
        {
            file?.Dispose();
            file = null;
        }
    }
}
