using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Sim.Samples;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Settings that no scene uses by default.</summary>
public sealed class RareSettingsTest
{
    [Theory]
    [InlineData("on-foot", PhysicsSimulationType.EntityPhysics, EntityBakingType.EditorSubscene)]
    [InlineData("free-camera", PhysicsSimulationType.None, EntityBakingType.Runtime)]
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

    /// <summary>He used to be unable to take a step without physics, and to drive his van without traffic.</summary>
    [Theory]
    [InlineData("yard", PhysicsSimulationType.None, true)]
    [InlineData("own-controller", PhysicsSimulationType.None, true)]
    [InlineData("own-controller", PhysicsSimulationType.EntityPhysics, false)]
    public void The_player_can_move_whatever_the_menu_leaves_out(string scene, PhysicsSimulationType physics, bool hasTraffic)
    {
        using var host = new Host { Random = new Random(5), IsRepeatable = true };
        var settings = GameplayRecords.Of(host)[scene].Settings;
        settings.SimulationType = physics;
        settings.HasTraffic = hasTraffic;
        host.Load(scene, SampleScenes.All[scene]);
        host.StepFor(3);
        var player = host.FindAll<PlayerActorTracker>().Single().Actor!;
        var start = player.Transform.Position;
        host.Input.Post(InputEvent.KeyDown(Key.W));
        host.StepFor(1.5f);
        Assert.True(Vector3.Distance(start, player.Transform.Position) > 2);
    }
}
