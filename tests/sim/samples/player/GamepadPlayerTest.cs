/*
 * Plays the samples with gamepad events alone, then alternates between mouse and gamepad in the
 * middle of a fight. Walk steers the player by pushing the left stick towards a goal, Press taps a
 * button, Await steps until a scene stands alone, and AssertFires holds an input and expects the
 * rounds to fall. All of them act through the host's input queue and share gamepad number 1, so a
 * stick that was pushed has to be released by a later event.
 */
using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Samples.Level;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>A player uses nothing but a gamepad.</summary>
public sealed class GamepadPlayerTest : IDisposable
{
    /// <summary>
    /// These are relative to Town.UsualPlace, and the second number is the world's Z, not its
    /// height.
    /// </summary>
    static readonly Vector2 behindHouses = new(79.5f, 80), crate = new(97.5f, 70.5f), door = new(79.25f, 85.5f); // in the town's metres

    readonly Host host = new() { Random = new Random(3), IsRepeatable = true };

    PlayerActorTracker Player => host.FindAll<PlayerActorTracker>().Single();

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // he used to be able to do none of this then
    public void The_player_takes_a_crate_goes_through_the_door_shoots_and_returns_to_the_menu(bool hidesPanels)
    {
        VisibleWorld.Of(host).WindowSize = new(1280, 720);
        SampleScenes.Define(host);
        // Both sets of settings get the same value, so the result does not depend on which of them
        // is in use.
        foreach (var scene in (string[])["on-foot", "yard"])
            GameplayRecords.Of(host)[scene].SettingsForSticks.hideUI = GameplayRecords.Of(host)[scene].Settings.hideUI = hidesPanels;
        host.Input.Post(InputEvent.GamepadAdded(1));
        host.Step(0.02f);
        host.Load("on-foot");
        host.StepFor(4);
        var crates = host.EntityWorld!.Entities.Query().All<ItemComponent>();
        var count = crates.Count;
        Walk(crate);
        Press(GamepadButton.South);
        host.StepFor(0.2f);
        // The query is counted again here, so it sees that one crate has gone.
        Assert.Equal(count - 1, crates.Count);

        // Walk goes in a straight line without finding a way round anything, so this point in
        // between bends the route to the door.
        Walk(behindHouses);
        Walk(door);
        Press(GamepadButton.South);
        Await("yard");
        host.StepFor(4);
        Press(GamepadButton.RightShoulder);
        Assert.Equal(WeaponType.TommyGun, Gun.WeaponType);
        AssertFires(InputEvent.Axis(1, GamepadAxis.RightX, 1), InputEvent.Axis(1, GamepadAxis.RightX, 0));

        Press(GamepadButton.Menu);
        Await(SampleScenes.Menu);
        Assert.Empty(host.LogLines.Errors);
    }

    [Fact]
    public void The_player_changes_from_the_mouse_to_a_gamepad_and_back_while_he_shoots()
    {
        VisibleWorld.Of(host).WindowSize = new(1280, 720);
        SampleScenes.Define(host);
        host.Load("yard");
        host.StepFor(4);
        host.Input.Post(InputEvent.KeyDown(Key.Digit3));
        host.StepFor(0.1f);
        // Two rounds cover the change in both directions: mouse to gamepad within a round, and
        // gamepad to mouse between them.
        for (var i = 0; i < 2; i++)
        {
            AssertFires(InputEvent.PointerDown(new(300, 300)), InputEvent.PointerUp(new(300, 300)));
            AssertFires(InputEvent.Axis(1, GamepadAxis.RightX, 1), InputEvent.Axis(1, GamepadAxis.RightX, 0));
        }
        Assert.Empty(host.LogLines.Errors);
    }

    Weapon Gun => Player.Actor!.Get<NpcBehaviourBase>()!.WeaponHolder.CurrentWeapon!;

    void AssertFires(InputEvent begin, InputEvent end)
    {
        var rounds = Gun.CurrentAmmo;
        host.Input.Post(begin);
        host.StepFor(1);
        host.Input.Post(end);
        host.StepFor(0.1f);
        Assert.True(Gun.CurrentAmmo < rounds);
    }

    void Walk(Vector2 goal)
    {
        // Gives up after 750 × 0.02 = 15 seconds, and the check at the end then fails if the goal
        // is too far off.
        for (var i = 0; i < 750; i++)
        {
            var place = Player.Actor!.Transform.Position - Content.Town.UsualPlace;
            var offset = goal - new Vector2(place.X, place.Z);
            if (offset.Length() < 0.4f)
                break;
            // Dividing by the length gives a full push in the right direction: an offset of (3, 4)
            // becomes (0.6, 0.8). The break above keeps the length away from zero.
            Push(offset / offset.Length());
            host.Step(0.02f);
        }
        Push(Vector2.Zero);
        host.StepFor(0.2f);
        var reached = Player.Actor!.Transform.Position - Content.Town.UsualPlace;
        // The tolerance is wider than the 0.4 at which he stops, which leaves room for him to roll
        // on after the stick is released.
        Assert.InRange(Vector2.Distance(goal, new(reached.X, reached.Z)), 0, 1);
    }

    void Push(Vector2 stick)
    {
        host.Input.Post(InputEvent.Axis(1, GamepadAxis.LeftX, stick.X));
        host.Input.Post(InputEvent.Axis(1, GamepadAxis.LeftY, stick.Y));
    }

    void Press(GamepadButton button)
    {
        host.Input.Post(InputEvent.ButtonDown(1, button));
        host.StepFor(0.06f);
        host.Input.Post(InputEvent.ButtonUp(1, button));
        host.StepFor(0.06f);
    }

    void Await(string scene)
    {
        for (var i = 0; i < 1500 && !IsAlone(); i++)
            host.Step(0.02f);
        Assert.True(IsAlone());

        // "Lasting" is left out of the count, so the scene that was left must be gone before this
        // is true.
        bool IsAlone() => host.Scenes.Any(s => s.Name == scene) && host.Scenes.Count(static s => s.Name != "Lasting") == 1;
    }
}
