/*
 * Checks that the distance at which cars look for a new light grows at a low frame rate and
 * shrinks again afterwards.
 */
using Streethaul.App;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class SlowMachineTest
{
    const float Fast = 1 / 50f, Slow = 1 / 10f;

    [Fact]
    public void Cars_on_wheels_look_farther_ahead_at_a_low_frame_rate()
    {
        using var host = new Host { Random = new SeededRandom(1), IsRepeatable = true };
        StartScenes.Define(host);
        host.Load("cars-wheels");
        var usual = ToLight(host, Fast);

        var onSlowMachine = ToLight(host, Slow);

        Assert.True(onSlowMachine > 2 * usual, $"{onSlowMachine} m against {usual} m");
        // Back at the fast rate the distance must return to within 1 m, so it may not just grow.
        Assert.Equal(usual, ToLight(host, Fast), 1f);
    }

    /// <summary>
    /// Reads the distance after 100 frames, which are 2 s at the fast rate and 10 s at the slow
    /// one.
    /// </summary>
    static float ToLight(Host host, float frameTime)
    {
        for (var frame = 0; frame < 100; frame++)
            host.Step(frameTime);
        return host.EntityWorld!.Entities.Singleton<TrafficDestinationConfigReference>().Config.MinDistanceToNewLight;
    }
}
