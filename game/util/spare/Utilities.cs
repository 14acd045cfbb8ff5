using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Text;

namespace Streethaul.Util;

/// <summary>Joins values into one line, and writes it to the log.</summary>
public static class Utilities
{
    public enum DebugColor
    {
        WHITE,
        GREEN,
        RED,
        BLUE,
        CYAN,
        YELLOW,
        ORANGE,
        PURPLE,
        FLUORESCENT_YELLOW,
    }

    /// <summary>
    /// If true, each line begins with the class that writes it. That class is found two calls up the stack, so the compiler must not inline
    /// any of the methods below.
    /// </summary>
    public static bool DebugShowCaller { get; set; }

    [MethodImpl(MethodImplOptions.NoInlining)]
    public static void Log(params object?[] values) => Engine.Log.Info(GetLogString(values));

    [MethodImpl(MethodImplOptions.NoInlining)]
    public static void LogWarning(params object?[] values) => Engine.Log.Warning(GetLogString(values));

    [MethodImpl(MethodImplOptions.NoInlining)]
    public static void LogError(params object?[] values) => Engine.Log.Error(GetLogString(values));

    [MethodImpl(MethodImplOptions.NoInlining)]
    public static void LogWithColor(DebugColor color, params object?[] values) =>
        Engine.Log.Info($"<color={NameOf(color)}>{GetLogString(values)}</color>");

    [MethodImpl(MethodImplOptions.NoInlining)]
    public static string GetLogString(params object?[] values)
    {
        var line = new StringBuilder();
        if (DebugShowCaller)
            line.Append("<b>").Append(new StackFrame(2).GetMethod()?.DeclaringType?.FullName).Append(":</b> ");
        foreach (var value in values)
            line.Append(TextOf(value)).Append(' ');
        return line.ToString();
    }

    /// <summary>A value whose text can't be had is named by its type, so that the line still has all others.</summary>
    static string? TextOf(object? value)
    {
        try
        {
            return value is null ? "null" : value.ToString();
        }
        catch (Exception)
        {
            return value!.GetType().ToString();
        }
    }

    static string NameOf(DebugColor color) => color switch
    {
        DebugColor.GREEN => "green",
        DebugColor.RED => "red",
        DebugColor.BLUE => "blue",
        DebugColor.CYAN => "cyan",
        DebugColor.YELLOW => "yellow",
        DebugColor.ORANGE => "orange",
        DebugColor.PURPLE => "#ff00ff",
        DebugColor.FLUORESCENT_YELLOW => "#ccff00 ",
        _ => "white",
    };
}
