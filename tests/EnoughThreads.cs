using System.Runtime.CompilerServices;

namespace Streethaul.Tests;

static class EnoughThreads
{
    /// <summary>
    /// Without this, the game's own worker tasks would have to wait for seconds, because parallel tests keep the threads of the pool busy.
    /// </summary>
    [ModuleInitializer]
    internal static void Provide() => ThreadPool.SetMinThreads(64, 64);
}
