using System.Runtime.CompilerServices;
using Streethaul.Engine;

namespace Streethaul.Tests;

/// <summary>
/// The log writes to the console only while nobody else listens. There the lines of all tests would bury a failure. Tests read them from
/// their host.
/// </summary>
static class QuietLog
{
    [ModuleInitializer]
    internal static void Begin() => Log.Written += static (_, _) => { };
}
