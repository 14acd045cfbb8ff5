using System.Runtime.CompilerServices;
using Streethaul.Engine;

namespace Streethaul.Tests;

/// <summary>Keeps log lines off the console, where those of all tests would bury a failure. Tests read the lines from their host.</summary>
static class QuietLog
{
    [ModuleInitializer]
    internal static void Begin() => Log.Written += static (_, _) => { };
}
