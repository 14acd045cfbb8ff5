using System.Diagnostics;
using System.Globalization;

namespace Streethaul.Sim;

/// <summary>Log lines for whoever examines the simulation. Only a build that defines DEBUG_TARGET contains the calls.</summary>
public static class CustomDebug
{
    public const string DEFINE_DEBUG = "DEBUG_TARGET";

    [Conditional(DEFINE_DEBUG)]
    public static void Log(string message) => Engine.Log.Info(message);

    [Conditional(DEFINE_DEBUG)]
    public static void LogFormat(string format, params object?[] values) =>
        Log(string.Format(CultureInfo.InvariantCulture, format, values));

    [Conditional(DEFINE_DEBUG)]
    public static void LogWarning(string message) => Engine.Log.Warning(message);

    [Conditional(DEFINE_DEBUG)]
    public static void LogError(string message) => Engine.Log.Error(message);
}
