using System.Runtime.CompilerServices;

namespace Streethaul.Tests;

static class EnoughThreads
{
    /// <summary>Tests that run side by side keep the pool's threads busy; the game's own workers would then wait for seconds.</summary>
    [ModuleInitializer]
    internal static void Provide() => ThreadPool.SetMinThreads(64, 64);
}
