namespace Streethaul.Engine;

public enum LogLevel
{
    Info,
    Warning,
    Error,
}

/// <summary>The game's log. The running host also keeps the last lines, so that a test can ask for errors.</summary>
public static class Log
{
    static readonly LogLines withoutHost = new();

    public static event Action<LogLevel, string>? Written;

    public static void Info(string message) => Write(LogLevel.Info, message);
    public static void Warning(string message) => Write(LogLevel.Warning, message);
    public static void Error(string message) => Write(LogLevel.Error, message);

    /// <summary>Logs a text once for each host. Use it for warnings that would otherwise appear in every frame.</summary>
    public static void WarnOnce(string message)
    {
        if ((Host.Current?.LogLines ?? withoutHost).AddOnce(message))
            Warning(message);
    }

    static void Write(LogLevel level, string message)
    {
        Host.Current?.LogLines.Add(level, message);
        if (Written is { } written)
            written(level, message);
        else if (level != LogLevel.Info)
            Console.Error.WriteLine($"{level}: {message}");
    }
}

/// <summary>The last lines that one host has logged, in its frames and on its worker tasks.</summary>
public sealed class LogLines
{
    const int MostLines = 1000;
    readonly Queue<(LogLevel Level, string Message)> lines = new();
    readonly HashSet<string> loggedOnce = [];

    /// <summary>Returns false if the message was logged before.</summary>
    internal bool AddOnce(string message)
    {
        lock (loggedOnce)
            return loggedOnce.Add(message);
    }

    internal void Add(LogLevel level, string message)
    {
        lock (lines)
        {
            if (lines.Count == MostLines)
                lines.Dequeue();
            lines.Enqueue((level, message));
        }
    }

    public string[] Errors => Of(LogLevel.Error);

    public string[] Of(LogLevel level)
    {
        lock (lines)
            return [.. lines.Where(l => l.Level == level).Select(l => l.Message)];
    }
}
