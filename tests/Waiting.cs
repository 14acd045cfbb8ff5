using System.Diagnostics;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

/// <summary>Lets a game's time pass.</summary>
static class Waiting
{
    /// <summary>Far longer than anything takes: only what hangs gets here.</summary>
    static readonly TimeSpan Hang = TimeSpan.FromMinutes(8);

    public static void StepFor(this Host host, float seconds, float frame = 0.02f)
    {
        for (float time = 0; time < seconds; time += frame)
            host.Step(frame);
    }

    /// <summary>Fails if it takes longer than so many seconds of the game.</summary>
    public static void ExpectWithin(this Host host, int seconds, Func<bool> condition)
    {
        for (int i = 0; i < seconds * 50 && !condition(); i++)
            host.Step(0.02f);
        Assert.True(condition());
    }

    /// <summary>Waits for what worker tasks do in real time, however slow or busy the machine is, while the game gets its frames.</summary>
    public static void StepUntil(this Host host, Func<bool> done, float frame = 0.02f, Func<string>? situation = null)
    {
        for (var clock = Stopwatch.StartNew(); !done(); Thread.Sleep(1))
        {
            if (clock.Elapsed > Hang)
                Assert.Fail(situation?.Invoke() ?? "What the game was to do never happened.");
            host.Step(frame);
        }
    }
}
