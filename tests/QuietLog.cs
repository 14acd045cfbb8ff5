using System.Runtime.CompilerServices;
using Streethaul.Engine;

namespace Streethaul.Tests;

/// <summary>Tests ask a host for its lines; printing those of all tests would bury a failure.</summary>
static class QuietLog
{
    [ModuleInitializer]
    internal static void Begin() => Log.Written += static (_, _) => { };
}
