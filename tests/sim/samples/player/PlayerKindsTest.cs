/*
 * Starts sample scenes with different kinds of player and checks who appears and how he reacts to
 * keys. Each test edits the host's record for a scene and passes it to Start, which loads the
 * scene, steps it until its bootstrap has finished and returns the tracked actor. The record has
 * to be changed before Start, because the scene is loaded there.
 */
using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Sim.Samples;
using Xunit;
using SpawnPlayerType = Streethaul.Sim.Samples.PlayerSpawnDataConfig.SpawnPlayerType;

namespace Streethaul.Tests.Sim;

/// <summary>Every kind of player that a scene's settings can name is spawned, unless the scene brings its own.</summary>
public sealed class PlayerKindsTest : IDisposable
{
    readonly Host host = new() { Random = new Random(3), IsRepeatable = true };

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData("own-controller", WorldSimulationType.Kelvo, SpawnPlayerType.Npc, "Courier")]
    [InlineData("own-controller", WorldSimulationType.HybridScene, SpawnPlayerType.Npc, "Courier")]
    [InlineData("free-camera", WorldSimulationType.HybridScene, SpawnPlayerType.Npc, "Flight")]
    public void The_player_is_spawned_and_moves(string scene, WorldSimulationType form, SpawnPlayerType start, string name)
    {
        var record = GameplayRecords.Of(host)[scene];
        record.Player.CurrentSpawnPlayerType = start;
        var player = Start(scene, record, form)!;
        Assert.Equal(name, player.Name);
        var place = player.Transform.Position;
        // The key is never released, so the player keeps walking while the host steps. The lower
        // limit of 2 rules out one who stands still, the upper limit of 40 one who is flung away.
        host.Input.Post(InputEvent.KeyDown(Key.W));
        host.StepFor(1);
        Assert.InRange(Vector3.Distance(place, player.Transform.Position), 2, 40);
        Assert.Empty(host.LogLines.Errors);
    }

    [Theory]
    [InlineData(WorldSimulationType.Kelvo)]
    [InlineData(WorldSimulationType.HybridScene)]
    public void A_scene_can_bring_its_own_player(WorldSimulationType form)
    {
        var record = GameplayRecords.Of(host)["own-controller"];
        record.Settings.playerControllerType = PlayerControllerType.Custom;
        // With a custom controller the tracker still exists, but it has no actor.
        Assert.Null(Start("own-controller", record, form));
        Assert.Empty(host.LogLines.Errors);
    }

    [Theory]
    [InlineData(WorldSimulationType.Kelvo, SpawnPlayerType.Npc)]
    [InlineData(WorldSimulationType.HybridScene, SpawnPlayerType.Npc)]
    [InlineData(WorldSimulationType.Kelvo, SpawnPlayerType.Car)]
    [InlineData(WorldSimulationType.HybridScene, SpawnPlayerType.Car)]
    public void A_scene_can_handle_entering_cars_itself(WorldSimulationType form, SpawnPlayerType start)
    {
        var record = GameplayRecords.Of(host)["yard"];
        record.Settings.vehicleInteractionType = PlayerVehicleInteractionType.Custom;
        record.Player.CurrentSpawnPlayerType = start;
        var player = Start("yard", record, form);
        host.Input.Post(InputEvent.KeyDown(Key.E));
        host.StepFor(1);
        // The tracker must name the same actor after the key for entering cars as before it,
        // whether he started on foot or in a car.
        Assert.Equal(player, host.FindAll<PlayerActorTracker>().Single().Actor);
        Assert.Empty(host.LogLines.Errors);
    }

    SceneObject? Start(string scene, GameplayRecord record, WorldSimulationType form)
    {
        record.Settings.WorldSimulationType = form;
        host.Load(scene, SampleScenes.All[scene]);
        var start = host.FindAll<SimulationBootstrap>().Single();
        // Loading is spread over many steps. The limit of 1000 steps of 0.02, 20 in all, turns a
        // start that hangs into a failed assertion instead of an endless loop.
        for (var i = 0; i < 1000 && start.Progress < 1; i++)
            host.Step(0.02f);
        Assert.Equal(1, start.Progress);
        return host.FindAll<PlayerActorTracker>().Single().Actor;
    }
}
