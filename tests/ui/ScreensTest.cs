using System.Collections;
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Ui;
using Xunit;

namespace Streethaul.Tests;

public sealed class ScreensTest : IDisposable
{
    readonly PlayedGame game = new();

    static GameUIOperations Screens => PlayedGame.Screens;

    public void Dispose() => game.Dispose();

    /// <summary>The same way from the title to the road for a player who has only a mouse, only keys, or only a gamepad.</summary>
    [Theory]
    [InlineData(InputDeviceKind.Mouse)]
    [InlineData(InputDeviceKind.Keyboard)]
    [InlineData(InputDeviceKind.Gamepad)]
    public void A_job_can_be_started_with_one_device_alone(InputDeviceKind device)
    {
        var player = new OneDevice(game.Host, device);
        void Press(string name)
        {
            player.Press(name);
            game.Wait(1.2f);
        }
        Press("Settings");
        Assert.True(PlayedGame.IsOpen(eUIType.Settings));
        Press("Low");
        Assert.Equal(1, PlayedGame.Player.playerCoreData.qualityLevel);
        Press("Back");
        Press("Play");
        Assert.True(PlayedGame.IsOpen(eUIType.Main));
        Press("Jobs");
        Press("Job");
        Assert.Equal(0, PlayedGame.Player.missionData.activeMissionIndex);
        Press("Drive");
        Assert.True(PlayedGame.IsOpen(eUIType.JobDisclaimer));
        Press("Confirm");
        Assert.Equal("Vaduv", game.Host.ActiveScene!.Name);
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(2560, 1080)]
    [InlineData(1024, 768)]
    public void No_text_is_cut_and_no_button_covers_another_on_any_screen(int width, int height)
    {
        VisibleWorld.Of(game.Host).WindowSize = new Vector2(width, height);
        PlayedGame.Player.missionData.activeMissionIndex = 0;
        foreach (var type in Enum.GetValues<eUIType>())
        {
            if (UIData.UI_GetTemplate(type) is null || type is eUIType.TruckFront3D) continue;
            var cache = PlayedGame.Player.playerCacheData;
            (cache.overlayAlertMessage, cache.fadeToBlackAlertMessage) = ("Trailer attached! Now drive to the delivery point.", "Attaching trailer...");
            game.Show(type);
            Assert.True(Screens.GetElement(type)!.Object.IsActiveInHierarchy, $"{type} did not open.");
            foreach (var label in game.Host.FindAll<Label>()) Assert.False(label.IsCut, $"{type}: '{label.Text}' is cut.");
            Assert.Equal([], Overlaps().Select(names => $"{type}: {names}"));
            Screens.UI_CloseElement(type);
            game.Wait(0.7f);
        }
        Assert.Equal([], game.Host.LogLines.Errors);
    }

    IEnumerable<string> Overlaps()
    {
        var buttons = game.Host.FindAll<Selectable>()
            .Where(w => w is not Slider { IsReadOnly: true } && w.CanUse && w.Rect.ShownAlpha > 0 && w.Rect.Size.X < 1000).ToArray();
        for (var i = 0; i < buttons.Length; i++)
            for (var k = i + 1; k < buttons.Length; k++)
            {
                var (a, b) = (buttons[i].Rect, buttons[k].Rect);
                var apart = Vector2.Abs(a.Middle() - b.Middle()) - (a.Size + b.Size) / 2 * game.Host.Ui.Scale;
                if (apart is { X: < -1, Y: < -1 }) yield return $"{buttons[i].Object.Name} and {buttons[k].Object.Name}";
            }
    }

    [Fact]
    public void A_screen_that_fails_while_opening_does_not_lock_the_others()
    {
        Screens.GetElement(eUIType.MissionEnd)!.RefsValue = null;
        game.Show(eUIType.MissionEnd);
        Assert.NotEmpty(game.Host.LogLines.Errors);
        game.Show(eUIType.Settings);
        Assert.True(PlayedGame.IsOpen(eUIType.Settings));
    }

    [Fact]
    public void An_overlay_hides_the_screen_below_and_gives_it_back()
    {
        game.Show(eUIType.GarageHud);
        var (hud, page) = (Screens.UI_ActiveScreen!, Screens.UI_ActiveSubscreen!);
        game.Show(eUIType.Settings);
        Assert.Equal((0, true, false), (hud.group!.Alpha, hud.Object.IsActive, page.Object.IsActive));
        var closed = 0;
        Screens.UI_CloseElement(eUIType.Settings, () => closed++);
        Screens.UI_CloseElement(eUIType.Settings, () => closed++);
        game.Wait(1);
        Assert.Equal((1, 1, true), (closed, hud.group.Alpha, page.Object.IsActive));
    }

    [Fact]
    public void A_page_asked_for_while_the_settings_open_does_not_come_up_behind_them()
    {
        game.Show(eUIType.GarageHud);
        game.Wait(1);
        game.Host.Hit(Key.Escape);
        game.Host.Hit(Key.Digit3);
        game.Wait(2);
        Assert.Equal((true, false), (PlayedGame.IsOpen(eUIType.Settings), PlayedGame.IsOpen(eUIType.Jobs)));
    }

    [Theory, InlineData("Drive"), InlineData("Wash")]
    public void What_is_pressed_while_the_page_changes_does_not_open_over_the_new_page(string button)
    {
        PlayedGame.Player.missionData.activeMissionIndex = 0;
        game.Show(eUIType.GarageHud);
        game.Host.Hit(Key.Digit2);
        game.Wait(1);
        game.Widget(button).Interactable = true;
        game.Host.Hit(Key.Digit3);
        game.Host.Tap(game.Widget(button));
        game.Wait(2);
        Assert.Equal((eUIType.Jobs, null), (Screens.UI_ActiveSubscreen?.Type, Screens.UI_ActiveOverlay?.Type));
    }

    [Fact]
    public void The_focus_returns_to_the_button_that_opened_a_dialog()
    {
        new OneDevice(game.Host, InputDeviceKind.Gamepad).Press("Settings");
        game.Wait(1);
        game.Host.Hit(GamepadButton.East);
        game.Wait(1);
        Assert.Equal("Settings", game.Host.Ui.Focus.Current?.Object.Name);
    }

    [Fact]
    public void The_focus_stays_in_its_row_although_something_above_is_nearer()
    {
        game.Show(eUIType.Settings);
        game.Host.Hit(GamepadButton.DpadRight);
        Assert.Equal("Quit", game.Host.Ui.Focus.Current?.Object.Name);
    }

    [Fact]
    public void An_alert_without_a_message_does_not_swallow_the_next_one()
    {
        game.Show(eUIType.OverlayAlert);
        PlayedGame.Player.playerCacheData.overlayAlertMessage = "Follow the GPS";
        game.Show(eUIType.OverlayAlert);
        Assert.Equal("Follow the GPS", ((UIOverlayAlert)Screens.UI_ActivePopup!).References.tmp_textAlert.Text);
        game.Wait(7);
        Assert.Null(Screens.UI_ActivePopup);
    }

    [Fact]
    public void Elements_shown_in_sequence_wait_for_each_other()
    {
        var ended = false;
        Screens.UI_ShowElementsInSequence(() => ended = true, eUIType.Settings, eUIType.JobDisclaimer);
        game.Wait(1);
        Assert.False(PlayedGame.IsOpen(eUIType.JobDisclaimer));
        Screens.UI_CloseElement(eUIType.Settings);
        game.Wait(1.5f);
        Assert.Equal((true, false), (PlayedGame.IsOpen(eUIType.JobDisclaimer), ended));
        Screens.UI_CloseElement(eUIType.JobDisclaimer);
        game.Wait(1);
        Assert.True(ended);
    }
}
