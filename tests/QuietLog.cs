using System.Runtime.CompilerServices;
using Streethaul.Engine;

namespace Streethaul.Tests;

/// <summary>
/// Keeps the log's lines out of the console, where those of all tests would bury a failure: the log writes there only while nobody listens
/// to it. Tests read the lines from their host.
/// </summary>
static class QuietLog
{
    [ModuleInitializer]
    internal static void Begin() => Log.Written += static (_, _) => { };
}
