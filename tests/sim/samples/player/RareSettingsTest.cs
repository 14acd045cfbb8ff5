using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Sim;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Settings that no scene uses by default.</summary>
public sealed class RareSettingsTest
{
    [Theory]
    [InlineData("on-foot", PhysicsSimulationType.EntityPhysics, EntityBakingType.EditorSubscene)]
    [InlineData("own-controller", PhysicsSimulationType.None, EntityBakingType.Runtime)]
    public void The_city_also_runs_with_rare_settings(string scene, PhysicsSimulationType physics, EntityBakingType cars)
    {
        using var host = new Host { Random = new Random(5), IsRepeatable = true };
        var settings = GameplayRecords.Of(host)[scene].Settings;
        settings.SimulationType = physics;
        settings.TrafficBakingType = cars;
        host.Load(scene, SampleScenes.All[scene]);
        for (var i = 0; i < 500; i++)
            host.Step(0.02f);
        Assert.Empty(host.LogLines.Errors);
    }
}
