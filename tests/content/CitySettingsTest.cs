using Streethaul.App;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Util;
using Xunit;

namespace Streethaul.Tests;

/// <summary>A system whose settings a city lacks just doesn't run: nobody would look out for cars, or start an engine.</summary>
public class CitySettingsTest
{
    /// <summary>One scene for each way in which a city is put together.</summary>
    [Theory]
    [InlineData("town")]
    [InlineData("town-entities")]
    [InlineData("road-files")]
    [InlineData("tile-editor")]
    [InlineData("custom-roads")]
    public void A_city_has_all_the_settings_that_its_systems_ask_for(string scene)
    {
        using var host = new Host { Random = new SeededRandom(1), IsRepeatable = true };
        StartScenes.Define(host);
        Fonts.Load(host);
        host.Load(scene);
        host.StepUntil(() => host.FindAll<SimulationBootstrap>().Single().Progress == 1, 0.02f);
        Assert.Empty(host.LogLines.Of(LogLevel.Warning));
    }
}
