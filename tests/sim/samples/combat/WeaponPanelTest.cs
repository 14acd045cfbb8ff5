/*
 * Checks that the weapon panel and the weapon in the player's hand stay in step, whichever input
 * makes the choice. The constructor builds a canvas with the panel, then spawns a gangster and
 * links him to the session's first character. The panel shows no buttons until the tracker gets an
 * actor, so the test sets one and steps a frame before it reads them. It then compares the held
 * weapon with the marked button after each kind of input.
 */
using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Sim.Samples;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class WeaponPanelTest : IDisposable
{
    readonly ArmedPeople people = new();
    readonly PlayerActorTracker tracker;
    readonly PlayerWeaponPresenter panel;
    readonly NpcBehaviourBase player;

    public WeaponPanelTest()
    {
        tracker = people.Services.Add<PlayerActorTracker>();
        var session = people.Services.Add<PlayerSession>();
        people.Services.Add<PlayerSessionListener>().Construct(session);
        var canvas = people.Services.Scene.Create("Canvas");
        canvas.Add<RectTransform>().Fill();
        panel = WeaponPanel.Add(canvas);
        panel.Construct(tracker, session);
        people.Step(0.1f);
        player = people.Gangster(Vector3.Zero);
        session.InitSpawnConfig(new PlayerSpawnDataConfig(), people.Services.Get<WeaponFactory>()!, force: false);
        session.LinkNpc(player, session.CurrentSessionData.TotalCharaterData[0]);
    }

    /// <summary>
    /// Null means that the hands are empty, which the panel shows as "Put away".
    /// </summary>
    WeaponType? Held => player.WeaponHolder.CurrentWeapon?.WeaponType;
    WeaponButton[] Buttons => [.. panel.playerSelectWeaponView.panel.Object.GetInChildren<WeaponButton>()];
    /// <summary>
    /// Fails unless exactly one button has an active overlay, so two marks at once are caught as
    /// well as none.
    /// </summary>
    string Marked => Assert.Single(Buttons, static button => button.overlay.Object.IsActive).Object.Name;

    [Fact]
    public void The_player_chooses_weapons_by_numbers_clicks_and_shoulder_buttons()
    {
        Assert.Empty(Buttons);
        tracker.Actor = player.Object;
        people.Step(0.1f);
        Assert.Equal(["1", "2", "3"], Buttons.Select(static button => button.Object.Child("Key")!.Get<Label>()!.Text));
        Assert.Equal((WeaponType.Revolver, "Revolver"), (Held, Marked));

        panel.TryToSelectWeapon(2);
        Assert.Equal((WeaponType.TommyGun, "TommyGun"), (Held, Marked));
        // With three buttons, index 5 is out of range and must leave the choice as it was.
        panel.TryToSelectWeapon(5);
        Assert.Equal((WeaponType.TommyGun, "TommyGun"), (Held, Marked));

        // The buttons run from "Put away" at 0 through the revolver at 1 to the Tommy gun at 2, so
        // the shoulder button below steps from 1 down to 0.
        Buttons[1].button.Press();
        Assert.Equal((WeaponType.Revolver, "Revolver"), (Held, Marked));

        people.Host.Input.Post(InputEvent.ButtonDown(0, GamepadButton.LeftShoulder));
        people.Step(0.02f);
        Assert.Equal((null, "Put away"), (Held, Marked));

        tracker.Actor = null;
        Assert.Empty(Buttons);
        tracker.Actor = player.Object;
        people.Step(0.1f);
        Assert.Equal(3, Buttons.Length);
        Assert.Equal("Put away", Marked);
        Assert.Empty(people.Host.LogLines.Errors);
    }

    public void Dispose() => people.Dispose();
}
