/*
 * Fixes the hour at 23 before each of three samples is loaded and checks that its only sun reports
 * night almost at once, which shows that the sample keeps the chosen hour.
 */
using Streethaul.Content;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class SampleLightTest
{
    [Theory, InlineData("custom-roads"), InlineData("road-editor"), InlineData("tile-editor")]
    public void It_is_night_in_a_sample_if_the_player_asks_for_it(string sample)
    {
        using var host = new Host { Random = new SeededRandom(3), IsRepeatable = true };
        FixedHour.Of(host).Value = 23;
        host.Load(sample, SampleScenes.All[sample]);
        host.StepFor(0.1f);
        Assert.InRange(host.FindAll<Sun>().Single().Night, 0.9f, 1);
    }
}
