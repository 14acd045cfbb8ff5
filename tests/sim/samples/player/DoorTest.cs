/*
 * Plays the walk through the arch between "on-foot" and "yard" with real input, and checks what
 * survives the change of scene. The properties look up the player, his character and the arch
 * again at each use, because a load replaces the objects behind them. GoThrough moves the player's
 * entity to the arch, presses the button offered there and waits for the new scene, while Press
 * sends a key or pointer press with time to act. A second test puts a car in the arch, where one
 * key could serve both.
 */
using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>The player goes through the arch into the yard, and back.</summary>
public sealed class DoorTest : IDisposable
{
    readonly Host host = new() { Random = new Random(3), IsRepeatable = true };

    EntityManager Entities => host.EntityWorld!.Entities;
    PlayerActorTracker Player => host.FindAll<PlayerActorTracker>().Single();
    NpcBehaviourBase Character => Player.Actor!.Get<NpcBehaviourBase>()!;

    /// <summary>
    /// Single needs exactly one gateway mesh among the loaded scenes, so read this when a change of
    /// scene is over.
    /// </summary>
    Vector3 Arch => host.FindAll<MeshRenderer>().Single(static shown => shown.Mesh == GatewayModel.Mesh).Transform.Position;

    public void Dispose() => host.Dispose();

    [Fact]
    public void The_player_keeps_his_health_and_rounds_and_finds_his_car_where_he_left_it()
    {
        VisibleWorld.Of(host).WindowSize = new(1280, 720);
        SampleScenes.Define(host);
        var start = GameplayRecords.Of(host)["on-foot"].Player;
        start.CurrentSpawnPlayerType = PlayerSpawnDataConfig.SpawnPlayerType.Car;
        host.Load("on-foot");
        host.StepFor(4);
        // The first load starts the player in a car, which he leaves below. The record is changed
        // before the trips so that the return to "on-foot" asks for a start on foot.
        start.CurrentSpawnPlayerType = PlayerSpawnDataConfig.SpawnPlayerType.Npc;
        var model = Entities.Read<CarModelComponent>(Player.PlayerEntity).Value;
        var parked = Player.Actor!.Transform.Position;
        Press(InputEvent.KeyDown(Key.E), InputEvent.KeyUp(Key.E), seconds: 3);

        Press(InputEvent.KeyDown(Key.Digit2), InputEvent.KeyUp(Key.Digit2), seconds: 0.5f);
        Press(InputEvent.PointerDown(new(640, 200)), InputEvent.PointerUp(new(640, 200)), seconds: 0.7f);
        Character.SetHealth(23);
        var rounds = Character.WeaponHolder.CurrentWeapon!.CurrentAmmo;
        // An empty weapon would make the later comparisons weak, so at least one round must be
        // left.
        Assert.InRange(rounds, 1, 5);

        foreach (var room in (string[])["yard", "on-foot"])
        {
            GoThrough(room);
            Assert.Equal(23, Character.CurrentHealth);
            Assert.Equal(rounds, Character.WeaponHolder.CurrentWeapon!.CurrentAmmo);
            Assert.InRange(Vector3.Distance(Player.Actor!.Transform.Position, Arch), 0, 4);
        }
        // The car is matched by model and by place, within 3 of where it was parked, because an
        // entity from before the reload can't be used to find it.
        Assert.Contains(
            Entities.Query().All<CarModelComponent, LocalTransform>().ToArray(),
            car =>
                Entities.Read<CarModelComponent>(car).Value == model
                    && Vector3.Distance(Entities.Read<LocalTransform>(car).Position, parked) < 3);
    }

    /// <summary>One press of the key used to do both.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Where_a_car_stands_in_the_arch_the_key_is_for_the_car(bool hidesPanels)
    {
        SampleScenes.Define(host);
        GameplayRecords.Of(host)["yard"].Settings.hideUI = hidesPanels;
        host.Load("yard");
        host.StepFor(3);
        var car = Entities.Query().All<CarModelComponent, HasDriverTag, LocalTransform>().ToArray()
            .MinBy(car => Vector3.Distance(Entities.Read<LocalTransform>(car).Position, Arch));
        // Car and player stand on opposite sides of the arch, 1.2 + 0.7 = 1.9 apart, so the door
        // and the car compete for the key.
        Entities.Write<LocalTransform>(car) = LocalTransform.At(Arch + new Vector3(1.2f, 0, 0), Quaternion.Identity);
        Entities.Write<LocalTransform>(Player.PlayerEntity).Position = Arch + new Vector3(-0.7f, 0, 0);
        host.StepFor(0.5f);
        Assert.Single(host.FindAll<WorldInteractView>(includeInactive: true), static view => view.Object.IsActive);
        Press(InputEvent.KeyDown(Key.E), InputEvent.KeyUp(Key.E), seconds: 3);
        // Still being in the yard shows that the door did not react, and CarSlots on the actor
        // shows that the player now controls a car.
        Assert.Equal("yard", host.ActiveScene!.Name);
        Assert.NotNull(Player.Actor!.Get<CarSlots>());
    }

    void GoThrough(string leadsTo)
    {
        var arch = Arch;
        // He is first put 8 to the side and given time there, so that he arrives in the arch from
        // outside.
        Entities.Write<LocalTransform>(Player.PlayerEntity).Position = arch + new Vector3(8, 0, 0);
        host.StepFor(0.2f);
        Entities.Write<LocalTransform>(Player.PlayerEntity).Position = arch;
        host.StepFor(0.2f);
        host.FindAll<WorldInteractView>().Single(static view => view.Object.IsActiveInHierarchy).worldButton.button.Press();
        // Waits at most 1500 × 0.02 = 30 seconds, until the wanted scene is there and no other
        // scene but "Lasting" remains beside it.
        for (var i = 0; i < 1500
            && (host.Scenes.All(scene => scene.Name != leadsTo) || host.Scenes.Count(static scene => scene.Name != "Lasting") > 1); i++)
            host.Step(0.02f);
        host.StepFor(4);
    }

    void Press(InputEvent down, InputEvent up, float seconds)
    {
        host.Input.Post(down);
        host.StepFor(0.1f);
        host.Input.Post(up);
        host.StepFor(seconds);
    }
}
