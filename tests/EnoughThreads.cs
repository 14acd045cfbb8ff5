using System.Runtime.CompilerServices;

namespace Streethaul.Tests;

static class EnoughThreads
{
    /// <summary>Parallel tests keep the threads of the pool busy, and the game's own worker tasks would have to wait for seconds.</summary>
    [ModuleInitializer]
    internal static void Provide() => ThreadPool.SetMinThreads(64, 64);
}
