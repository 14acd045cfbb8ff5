using Streethaul.App;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Util;
using Xunit;

namespace Streethaul.Tests;

/// <summary>A system without its settings doesn't run: pedestrians would ignore cars, for example, or engines would not start.</summary>
public class CitySettingsTest
{
    /// <summary>One scene for each kind of city.</summary>
    [Theory]
    [InlineData("town")]
    [InlineData("town-entities")]
    [InlineData("road-files")]
    [InlineData("tile-editor")]
    [InlineData("custom-roads")]
    public void A_city_has_all_settings_that_its_systems_need(string scene)
    {
        using var host = new Host { Random = new SeededRandom(1), IsRepeatable = true };
        StartScenes.Define(host);
        Fonts.Load(host);
        host.Load(scene);
        host.StepUntil(() => host.FindAll<SimulationBootstrap>().Single().Progress == 1, 0.02f);
        Assert.Empty(host.LogLines.Of(LogLevel.Warning));
    }
}
