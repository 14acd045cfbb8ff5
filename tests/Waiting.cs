using System.Diagnostics;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

/// <summary>Waits for what worker tasks do in real time, however slow or busy the machine is.</summary>
static class Waiting
{
    /// <summary>Far longer than anything takes: only what hangs gets here.</summary>
    static readonly TimeSpan Hang = TimeSpan.FromMinutes(8);

    /// <summary>Workers get real time, the game gets its frames.</summary>
    public static void StepUntil(this Host host, Func<bool> done, float frame = 0.02f, Func<string>? situation = null)
    {
        for (var clock = Stopwatch.StartNew(); !done(); Thread.Sleep(1))
        {
            if (clock.Elapsed > Hang) Assert.Fail(situation?.Invoke() ?? "What the game was to do never happened.");
            host.Step(frame);
        }
    }
}
