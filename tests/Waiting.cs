using System.Diagnostics;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

/// <summary>Lets the game run for some time.</summary>
static class Waiting
{
    /// <summary>Far longer than any test needs, so only a test that hangs is stopped.</summary>
    static readonly TimeSpan Hang = TimeSpan.FromMinutes(8);

    public static void StepFor(this Host host, float seconds, float frame = 0.02f)
    {
        for (float time = 0; time < seconds; time += frame)
            host.Step(frame);
    }

    /// <summary>Fails if the condition takes longer than this many seconds of game time.</summary>
    public static void ExpectWithin(this Host host, int seconds, Func<bool> condition)
    {
        for (var i = 0; i < seconds * 50 && !condition(); i++)
            host.Step(0.02f);
        Assert.True(condition());
    }

    /// <summary>Waits in real time for worker tasks, on a slow or busy machine too, while the game's frames go on.</summary>
    public static void StepUntil(this Host host, Func<bool> done, float frame = 0.02f, Func<string>? situation = null)
    {
        for (var clock = Stopwatch.StartNew(); !done(); Thread.Sleep(1))
        {
            if (clock.Elapsed > Hang)
                Assert.Fail(situation?.Invoke() ?? "The game never reached the expected state.");
            host.Step(frame);
        }
    }
}
