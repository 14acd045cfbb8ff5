namespace Streethaul.Util;

/// <summary>Writes to the log with a prefix.</summary>
public static class EditorHelpers
{
    public static void Log(object? message, string prefix) => Engine.Log.Info($"{prefix} {message}");
    public static void Error(object? message, string prefix) => Engine.Log.Error($"{prefix} {message}");

    /// <summary>Does nothing, whether the condition holds or not.</summary>
    public static void Check(bool condition, string message) { }
}
