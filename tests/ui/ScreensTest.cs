/*
 * Drives the user interface of a running game and checks which screens, pages, popups and overlays
 * are visible after they open, close, overlap or fail. A test opens elements with game.Show or
 * Screens.UI_ShowElement, or presses widgets and keys, and lets game time pass before it reads the
 * state, because transitions take time. Several short waits are there to place a second request in
 * the middle of the first transition, so lengthening them would change what is tested. The static
 * members of PlayedGame and the game field are used side by side as one game. Two iterators
 * compare the visible buttons and texts pairwise for the layout tests.
 */
using System.Collections;
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Ui;
using Xunit;

namespace Streethaul.Tests;

public sealed class ScreensTest : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so each case starts with its
    /// own PlayedGame, and Dispose ends it before the next one of this class.
    /// </summary>
    readonly PlayedGame game = new();

    /// <summary>
    /// A property instead of a field, so that PlayedGame.Screens is read anew at each use.
    /// </summary>
    static GameUIOperations Screens => PlayedGame.Screens;

    public void Dispose() => game.Dispose();

    /// <summary>The player gets from the title screen to the road with one device.</summary>
    [Theory]
    [InlineData(InputDeviceKind.Mouse)]
    [InlineData(InputDeviceKind.Keyboard)]
    [InlineData(InputDeviceKind.Gamepad)]
    public void A_job_can_be_started_with_one_device_alone(InputDeviceKind device)
    {
        var player = new OneDevice(game.Host, device);
        // The wait after the press lets the transition finish, so that the next name is looked up
        // on the page that the press has opened.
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
        // Index 0 is the first job; -1 stands for no chosen job, as the test of the title screen
        // shows.
        Assert.Equal(0, PlayedGame.Player.missionData.activeMissionIndex);
        Press("Drive");
        Assert.True(PlayedGame.IsOpen(eUIType.JobDisclaimer));
        Press("Confirm");
        // Confirming the notice loads the road as a scene of its own, so the name of the active
        // scene proves that the drive has begun.
        Assert.Equal("Vaduv", game.Host.ActiveScene!.Name);
    }

    /// <summary>
    /// The sizes cover a usual, a very wide and a nearly square screen, with ratios of about 1.78,
    /// 2.37 and 1.33.
    /// </summary>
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
            // Values of the enum without a template have nothing to open, and TruckFront3D is left
            // out by name.
            if (UIData.UI_GetTemplate(type) is null || type is eUIType.TruckFront3D)
                continue;
            var cache = PlayedGame.Player.playerCacheData;
            // Both messages are set again before each opening, so that an element that displays
            // one has a text to measure.
            cache.overlayAlertMessage = "Trailer attached! Now drive to the delivery point.";
            cache.fadeToBlackAlertMessage = "Attaching trailer...";
            game.Show(type);
            Assert.True(Screens.GetElement(type)!.Object.IsActiveInHierarchy, $"{type} did not open.");
            // This covers the labels of the whole host, so a screen that stays visible behind the
            // opened element is checked as well.
            foreach (var label in game.Host.FindAll<Label>())
                Assert.False(label.IsCut, $"{type}: '{label.Text}' is cut.");
            // Comparing a list of names with an empty one makes a failure print all the colliding
            // pairs of this element, not just the first.
            Assert.Equal([], Overlaps().Concat(TextOverlaps(type)).Select(names => $"{type}: {names}"));
            // The element is closed and given time to disappear before the next one opens;
            // otherwise its buttons would count as overlapping those of the next.
            Screens.UI_CloseElement(type);
            game.Wait(0.7f);
        }
        // Checked once after the loop, so an error that was logged while any of the elements
        // opened or closed fails the case.
        Assert.Equal([], game.Host.LogLines.Errors);
    }

    /// <summary>
    /// Yields the names of two usable buttons that cover each other, anywhere in the host. The
    /// inner loop starts behind the outer index, so a pair is reported once and a button is not
    /// compared with itself.
    /// </summary>
    IEnumerable<string> Overlaps()
    {
        // Read-only sliders, unusable or fully transparent widgets and those at least 1000 units
        // wide do not count, so a wide widget may lie behind others.
        var buttons = game.Host.FindAll<Selectable>()
            .Where(w => w is not Slider { IsReadOnly: true } && w.CanUse && w.Rect.ShownAlpha > 0 && w.Rect.Size.X < 1000).ToArray();
        for (var i = 0; i < buttons.Length; i++)
            for (var k = i + 1; k < buttons.Length; k++)
            {
                var a = buttons[i].Rect;
                var b = buttons[k].Rect;
                // Gap between the two rectangles in pixels on each axis: the distance of their
                // middles minus half of both sizes. Middle() gives pixels while Size is in layout
                // units, hence the scale. Two buttons of 100 x 40 at scale 1, 90 apart in a row,
                // give (-10, -40), so they overlap.
                var apart = Vector2.Abs(a.Middle() - b.Middle()) - (a.Size + b.Size) / 2 * game.Host.Ui.Scale;
                // Rectangles overlap if the gap is negative on both axes. One pixel is tolerated,
                // so neighbours that touch or are rounded into each other pass.
                if (apart is { X: < -1, Y: < -1 })
                    yield return $"{buttons[i].Object.Name} and {buttons[k].Object.Name}";
            }
    }

    /// <summary>
    /// Yields pairs of visible, non-empty texts of one element that cover each other. It measures
    /// the written text and not the label's rectangle, because a short text in a wide label leaves
    /// room for others.
    /// </summary>
    IEnumerable<string> TextOverlaps(eUIType type)
    {
        var texts = Screens.GetElement(type)!.Object.GetInChildren<Label>()
            .Where(label => label.Object.IsActiveInHierarchy && label.Rect.ShownAlpha > 0 && label.Text != "")
            .ToArray();
        for (var i = 0; i < texts.Length; i++)
            for (var k = i + 1; k < texts.Length; k++)
            {
                var (a, b) = (texts[i], texts[k]);
                // The distance of the middles is in pixels and is divided by the scale here, so
                // the gap is in layout units like TextSize and FontSize.
                var apart = Vector2.Abs(Middle(a) - Middle(b)) / game.Host.Ui.Scale - (a.TextSize + b.TextSize) / 2;
                // The height of a text includes a fifth of its font size as room to the next line.
                if (apart.X < -1 && apart.Y < -0.2f * MathF.Max(a.FontSize, b.FontSize))
                    yield return $"'{a.Text}' and '{b.Text}'";
            }

        // Middle of the written text in pixels. Align distributes the free space: in a label 200
        // wide with a text 80 wide, 0.5 puts the text's middle at 60 + 40 = 100, and 0 puts it at
        // 40.
        static Vector2 Middle(Label label) => Vector2.Transform(
            label.Rect.Corner + (label.Rect.Size - label.TextSize) * label.Align + label.TextSize / 2,
            label.Rect.ToPixels);
    }

    [Fact]
    public void The_name_of_a_city_does_not_cover_the_time_from_which_one_can_move_there()
    {
        var player = PlayedGame.Player.GeneralOperations;
        // A long name is put into the definition of a city the player is not in, so that its entry
        // in the list has the least room.
        LocationData.Location_GetDefinition(eLocation.Copenhagen)!.locationName = "Astana South-East";
        player.Player_UnlockLocation(eLocation.Aarhus);
        // The city has to be unlocked first; the assertion stops the test here if the move is
        // refused, since the list would then show another state.
        Assert.True(player.Player_ChangeLocation(eLocation.Aarhus));
        PlayedGame.Player.TutorialOperations.Tutorial_ForceCompleteUntilStep(eTutorialStep.LocationChange_4);
        // The move is followed by a validation of the missions that runs over several steps, so
        // the page is opened after it has ended.
        game.Host.StepUntil(() => !PlayedGame.Player.playerCacheData.missionValidationRunning, 0.02f);
        game.Show(eUIType.Main);
        game.Host.Tap(game.Widget("Change location"));
        game.Wait(0.5f);
        Assert.Equal([], TextOverlaps(eUIType.Main));
    }

    /// <summary>The drive button used to look enabled until the garage had faded in.</summary>
    [Fact]
    public void A_button_that_cannot_be_pressed_looks_disabled_from_the_first_picture_on()
    {
        // Collect the usable widgets of all four pages at two moments: in the first step in which
        // a page is active, and after its transition.
        List<string> first = [], later = [];
        foreach (var type in (eUIType[])[eUIType.Main, eUIType.Jobs, eUIType.Garage, eUIType.GarageHud])
        {
            Screens.UI_ShowElement(type, false);
            // Steps in small portions and stops as soon as the page is active. A fixed wait could
            // skip the short time in which a wrong state is visible.
            game.Host.StepUntil(() => Screens.GetElement(type) is { Object.IsActiveInHierarchy: true }, 0.02f);
            first.AddRange(Usable());
            game.Wait(1.5f);
            later.AddRange(Usable());

            // The query is lazy, but AddRange runs it at once, so each list holds the state at its
            // own moment. The page's type is part of the entry because names may repeat between
            // pages.
            IEnumerable<string> Usable() => Screens.GetElement(type)!.Object.GetInChildren<Selectable>()
                .Where(widget => widget.Interactable)
                .Select(widget => $"{type}: {widget.Object.Name}");
        }
        Assert.Equal(later, first);
    }

    [Fact]
    public void A_screen_that_fails_while_opening_does_not_lock_the_others()
    {
        // Without its references the screen fails while it opens. The test then requires a logged
        // error, to be sure that the failure has happened before it opens another screen.
        Screens.GetElement(eUIType.MissionEnd)!.RefsValue = null;
        game.Show(eUIType.MissionEnd);
        Assert.NotEmpty(game.Host.LogLines.Errors);
        game.Show(eUIType.Settings);
        Assert.True(PlayedGame.IsOpen(eUIType.Settings));
    }

    [Fact]
    public void An_overlay_that_fails_while_opening_gives_the_screen_back()
    {
        game.Show(eUIType.GarageHud);
        Screens.GetElement(eUIType.Settings)!.RefsValue = null;
        game.Show(eUIType.Settings);
        Assert.NotEmpty(game.Host.LogLines.Errors);
        // The failed overlay must not leave the screen hidden: the screen is opaque again and its
        // page active, the reverse of the state that a working overlay produces.
        Assert.Equal((1, true), (Screens.UI_ActiveScreen!.group!.Alpha, Screens.UI_ActiveSubscreen!.Object.IsActive));
    }

    [Fact]
    public void A_screen_that_is_being_replaced_does_not_return_when_the_overlay_closes()
    {
        game.Show(eUIType.GarageHud);
        game.Show(eUIType.Settings);
        // Starts to replace the garage while the settings still cover it. Closing the settings 0.2
        // seconds later normally brings back the screen below, which by then is on its way out.
        Screens.UI_ShowElement(eUIType.MissionEnd, false);
        game.Wait(0.2f);
        Screens.UI_CloseElement(eUIType.Settings);
        game.Wait(2);
        Assert.Equal((false, true), (Screens.GetElement(eUIType.GarageHud)!.Object.IsActive, PlayedGame.IsOpen(eUIType.MissionEnd)));
    }

    /// <summary>
    /// Runs the same order for two pages and for two popups, which are tracked separately as
    /// subscreens and popups.
    /// </summary>
    [Theory, InlineData(eUIType.Main, eUIType.Jobs), InlineData(eUIType.TestingOutro, eUIType.TestingIntro)]
    public void Of_two_stacked_elements_the_lower_one_can_be_closed_first(eUIType lower, eUIType upper)
    {
        game.Show(lower);
        Screens.UI_ShowElement(upper, true);
        game.Wait(1);
        // Closes the covered element first and then the one on top. The closing of the upper one
        // must not bring back the lower one, which has already been closed.
        foreach (var type in (eUIType[])[lower, upper])
        {
            Screens.UI_CloseElement(type);
            game.Wait(1);
        }
        Assert.False(Screens.GetElement(lower)!.Object.IsActive);
        // Opening the lower element again shows that its early closing left no entry behind that
        // would block it.
        game.Show(lower);
        Assert.True(PlayedGame.IsOpen(lower));
    }

    [Fact]
    public void Pages_below_a_stacked_one_do_not_return_when_another_page_opens()
    {
        game.Show(eUIType.Main);
        // Jobs is stacked on Main, and then Garage is opened without stacking. That replaces the
        // whole stack, so neither of the two may come back.
        foreach (var (type, stacked) in (ReadOnlySpan<(eUIType, bool)>)[(eUIType.Jobs, true), (eUIType.Garage, false)])
        {
            Screens.UI_ShowElement(type, stacked);
            game.Wait(1.5f);
        }
        Assert.Equal(
            (false, false, true),
            (PlayedGame.IsOpen(eUIType.Main), PlayedGame.IsOpen(eUIType.Jobs), PlayedGame.IsOpen(eUIType.Garage)));
        // Checks the object itself in addition to IsOpen, as Main was already hidden below Jobs
        // before Garage came.
        Assert.False(Screens.GetElement(eUIType.Main)!.Object.IsActive);
    }

    [Fact]
    public void A_page_that_opens_while_the_settings_close_covers_the_last_one()
    {
        game.Show(eUIType.Main);
        game.Show(eUIType.Settings);
        // Jobs is stacked on Main behind the open settings, and the settings close 0.1 seconds
        // later. Both transitions then decide about the same page, and the later request has to
        // win.
        Screens.UI_ShowElement(eUIType.Jobs, true);
        game.Wait(0.1f);
        Screens.UI_CloseElement(eUIType.Settings);
        game.Wait(1.5f);
        Assert.Equal([eUIType.Jobs], Screens.SubscreenTypes.Where(static type => Screens.GetElement(type) is { Object.IsActive: true }));
        // Main was covered and not dropped, so it returns as soon as Jobs is closed.
        Screens.UI_CloseElement(eUIType.Jobs);
        game.Wait(1);
        Assert.True(Screens.GetElement(eUIType.Main)!.Object.IsActive);
    }

    [Fact]
    public void A_page_whose_cover_is_closed_behind_the_settings_returns_after_them()
    {
        game.Show(eUIType.Main);
        Screens.UI_ShowElement(eUIType.Jobs, true);
        game.Wait(1);
        game.Show(eUIType.Settings);
        var wasVisible = new List<bool>();
        // After Jobs closes, Main is next in line but has to stay hidden, since the settings still
        // cover everything. It appears when they close too, hence false and then true.
        foreach (var type in (ReadOnlySpan<eUIType>)[eUIType.Jobs, eUIType.Settings])
        {
            Screens.UI_CloseElement(type);
            game.Wait(1);
            wasVisible.Add(Screens.GetElement(eUIType.Main)!.Object.IsActive);
        }
        Assert.Equal([false, true], wasVisible);
    }

    [Fact]
    public void Popups_that_waited_for_their_turn_cover_each_other()
    {
        PlayedGame.Player.playerCacheData.overlayAlertMessage = "Trailer attached!";
        // Keeps the alert open beyond the waits of this test; with a shorter time it could end by
        // itself before the last check.
        PlayedGame.Player.playerCacheData.alertWaitTime = 10;
        game.Show(eUIType.TestingOutro);
        // The three popups are requested while TestingOutro is open. When it closes, the waiting
        // ones open in turn, and each stacked one covers its predecessor, so the alert remains as
        // the one visible popup.
        foreach (var (type, stacked) in (ReadOnlySpan<(eUIType, bool)>)
            [(eUIType.TestingIntro, false), (eUIType.UnlockNew, true), (eUIType.OverlayAlert, true)])
        {
            Screens.UI_ShowElement(type, stacked);
            game.Wait(0.2f);
        }
        Screens.UI_CloseElement(eUIType.TestingOutro);
        game.Wait(3);
        Assert.Equal([eUIType.OverlayAlert], Screens.PopupTypes.Where(static type => Screens.GetElement(type)!.Object.IsActive));
    }

    [Fact]
    public void A_screen_that_cannot_be_refreshed_is_visible_again_when_the_settings_close()
    {
        game.Show(eUIType.IntroHud);
        game.Show(eUIType.Settings);
        var title = (UIIntroHud)Screens.UI_ActiveScreen!;
        // Takes away a label that the title screen needs when it is refreshed, so that its return
        // from below the settings fails. The error may be logged, but the screen must not stay
        // transparent.
        title.References.tmp_textPlay = null!;
        Screens.UI_CloseElement(eUIType.Settings);
        game.Wait(1);
        Assert.NotEmpty(game.Host.LogLines.Errors);
        Assert.Equal(1, title.group!.Alpha);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_popup_that_is_requested_twice_does_not_suppress_the_others(bool stacked)
    {
        game.Show(eUIType.TestingOutro);
        // Requests the same popup twice in a row while another one is open, before a step has
        // passed.
        for (var request = 0; request < 2; request++)
            Screens.UI_ShowElement(eUIType.TestingIntro, stacked);
        game.Wait(1);
        // Closes whatever is on top until no popup is left. The limit of three covers the first
        // popup and both requests, and keeps the test from running forever if one keeps coming
        // back.
        for (var closed = 0; closed < 3 && Screens.UI_ActivePopup is { } popup; closed++)
        {
            Screens.UI_CloseElement(popup.Type);
            game.Wait(1.5f);
        }
        // A leftover entry of the double request would keep this popup waiting, so its opening
        // shows that the queue is empty.
        game.Show(eUIType.TestingOutro);
        Assert.True(PlayedGame.IsOpen(eUIType.TestingOutro));
    }

    [Fact]
    public void A_loading_screen_that_is_shown_while_it_fades_out_keeps_its_hint_and_catches_clicks()
    {
        var cover = UILoadingScreen.Instance!;
        // The fade-out is interrupted after 0.15 seconds by a new request to show. The rest of the
        // old routine must not switch off the hint or the blocking of clicks that the new one has
        // switched on.
        cover.StartRoutine(cover.HideLoading());
        game.Wait(0.15f);
        cover.StartRoutine(cover.ShowLoading(showHint: true));
        game.Wait(1);
        Assert.Equal((true, true), (cover.loadingHint.Object.IsActive, cover.loadingUIContainerCanvasGroup.BlocksPointer));
    }

    /// <summary>When the settings were opened in a drive, after the garage, all levels looked as if one could choose them.</summary>
    [Fact]
    public void Graphics_levels_that_cannot_be_chosen_look_disabled_at_each_opening()
    {
        GraphicsSettings.Of(game.Host).IsFixed = true;
        // Opens the settings twice, because the look has to be right at a later opening as well as
        // at the first.
        for (var opening = 0; opening < 2; opening++)
        {
            game.Show(eUIType.Settings);
            var levels = ((UISettings)Screens.GetElement(eUIType.Settings)!).References;
            var disabled = new[] { levels.toggleLowest, levels.toggleLow, levels.toggleMedium, levels.toggleHigh }
                .Where(static level => !level.Interactable).ToArray();
            // One of the four levels stays usable. Both the flag and the label's colour are
            // checked, since a level could be locked and still look available.
            Assert.Equal(3, disabled.Length);
            Assert.All(disabled, static level => Assert.Equal(Content.Look.Quiet, level.Object.GetInChildren<Label>().First().Color));
            Screens.UI_CloseElement(eUIType.Settings);
            game.Wait(1);
        }
    }

    [Fact]
    public void An_overlay_hides_the_screen_below_until_it_is_closed()
    {
        game.Show(eUIType.GarageHud);
        var hud = Screens.UI_ActiveScreen!;
        var page = Screens.UI_ActiveSubscreen!;
        game.Show(eUIType.Settings);
        // The overlay makes the screen transparent but leaves its object active, while the page on
        // it is deactivated. Code that asks whether the screen is active therefore gets true here.
        Assert.Equal((0, true, false), (hud.group!.Alpha, hud.Object.IsActive, page.Object.IsActive));
        var closed = 0;
        // Two requests to close arrive before a step has passed. Just one of the two callbacks may
        // run, so the counter ends at 1.
        Screens.UI_CloseElement(eUIType.Settings, () => closed++);
        Screens.UI_CloseElement(eUIType.Settings, () => closed++);
        game.Wait(1);
        Assert.Equal((1, 1, true), (closed, hud.group.Alpha, page.Object.IsActive));
    }

    [Fact]
    public void A_page_that_is_requested_while_the_settings_open_does_not_appear_behind_them()
    {
        game.Show(eUIType.GarageHud);
        game.Wait(1);
        // Escape opens the settings and Digit3 asks for the jobs a moment later, while the
        // settings are still fading in. The later request for a page has to be dropped.
        game.Host.Hit(Key.Escape);
        game.Host.Hit(Key.Digit3);
        game.Wait(2);
        Assert.Equal((true, false), (PlayedGame.IsOpen(eUIType.Settings), PlayedGame.IsOpen(eUIType.Jobs)));
    }

    [Theory, InlineData("Drive"), InlineData("Wash")]
    public void A_button_that_is_pressed_while_the_page_changes_does_not_open_over_the_new_page(string button)
    {
        PlayedGame.Player.missionData.activeMissionIndex = 0;
        game.Show(eUIType.GarageHud);
        game.Host.Hit(Key.Digit2);
        game.Wait(1);
        // Enables the button by force, so that the tap reaches its action whatever the state of
        // the job or the level.
        game.Widget(button).Interactable = true;
        game.Host.Hit(Key.Digit3);
        // The tap comes two steps of 0.02 seconds after the key for Jobs, while the old page with
        // its button is still there. The new page must end up without an overlay on top.
        game.Host.Tap(game.Widget(button));
        game.Wait(2);
        Assert.Equal((eUIType.Jobs, null), (Screens.UI_ActiveSubscreen?.Type, Screens.UI_ActiveOverlay?.Type));
    }

    [Fact]
    public void The_focus_returns_to_the_button_that_opened_a_dialog()
    {
        new OneDevice(game.Host, InputDeviceKind.Gamepad).Press("Settings");
        game.Wait(1);
        // The east button closes the dialog, and the focus has to go back to the widget that had
        // opened it instead of the first one of the screen.
        game.Host.Hit(GamepadButton.East);
        game.Wait(1);
        Assert.Equal("Settings", game.Host.Ui.Focus.Current?.Object.Name);
    }

    /// <summary>On the notice before the drive, Esc used to start the drive. In the list of paints, it opened the settings.</summary>
    [Fact]
    public void Back_leaves_the_innermost_page()
    {
        PlayedGame.Player.missionData.activeMissionIndex = 0;
        game.Show(eUIType.IntroHud);
        game.Host.Tap(game.Widget("Play"));
        game.Wait(1.5f);
        game.Host.Hit(Key.Digit2);
        game.Wait(1);
        var paint = (Toggle)game.Widget("Paint");
        game.Host.Tap(paint);
        game.Wait(0.5f);
        Assert.True(paint.IsOn);
        // The first Back closes the list of paints, which is the innermost level here. The
        // settings must stay closed, as they are what Back opens when nothing else is left to
        // leave.
        game.Host.Hit(GamepadButton.East);
        game.Wait(1);
        Assert.Equal((false, false), (paint.IsOn, PlayedGame.IsOpen(eUIType.Settings)));

        game.Host.Tap(game.Widget("Drive"));
        game.Wait(1.5f);
        Assert.True(PlayedGame.IsOpen(eUIType.JobDisclaimer));
        game.Host.Hit(Key.Escape);
        game.Wait(1.5f);
        // Back closes the notice and does not confirm it, so the garage is still the active scene.
        Assert.Equal(("Garage", true), (game.Host.ActiveScene!.Name, PlayedGame.IsOpen(eUIType.GarageHud)));
    }

    [Fact]
    public void The_focus_stays_in_its_row_even_if_a_widget_above_is_nearer()
    {
        game.Show(eUIType.Settings);
        // The step to the right starts from the widget that has the focus when the settings open,
        // and Quit is in the same row.
        game.Host.Hit(GamepadButton.DpadRight);
        Assert.Equal("Quit", game.Host.Ui.Focus.Current?.Object.Name);
    }

    [Fact]
    public void An_alert_without_a_message_does_not_suppress_the_next_one()
    {
        // No message has been set yet. Such an alert must not occupy the place of the popup, or
        // the one with a text would wait behind it.
        game.Show(eUIType.OverlayAlert);
        PlayedGame.Player.playerCacheData.overlayAlertMessage = "Follow the GPS";
        game.Show(eUIType.OverlayAlert);
        Assert.Equal("Follow the GPS", ((UIOverlayAlert)Screens.UI_ActivePopup!).References.tmp_textAlert.Text);
        // Nothing closes the alert here, so it has to end by itself within this time.
        game.Wait(7);
        Assert.Null(Screens.UI_ActivePopup);
    }

    [Fact]
    public void Elements_of_a_sequence_are_shown_one_after_another()
    {
        var ended = false;
        // JobDisclaimer opens when Settings is closed, and the callback runs when the last element
        // is closed, not when it opens.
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

    [Fact]
    public void Rewards_of_a_new_level_are_shown_one_after_another()
    {
        LocationData.Location_GetDefinition(eLocation.Aarhus)!.locationName = "Aarhus";
        PlayedGame.Player.Levels.Player_LevelUp(2, 1);
        PlayedGame.Player.Levels.Player_LevelUp(3, 2);
        game.Show(eUIType.UnlockNew);
        var shown = ((UIUnlockedNew)Screens.UI_ActivePopup!).References;
        var titles = new List<string>();
        // Taps through the rewards until the popup closes. The limit of five titles ends the loop
        // if it never does, and the comparison below then fails.
        while (Screens.UI_ActivePopup is not null && titles.Count < 5)
        {
            // The button to continue fades in after the reward, so it is tapped once it is fully
            // visible.
            game.Wait(2.5f);
            Assert.Equal(1, shown.canvasGroupContinue.Alpha);
            titles.Add(shown.tmp_textUnlockedTitle.Text);
            game.Host.Tap(shown.buttonContinue);
            game.Wait(1.2f);
        }
        Assert.Equal(["Aarhus", GameLocalization.GetLocalization(eTruckPaint.Red)], titles);
    }

    [Fact]
    public void The_garage_tells_when_the_wash_opens_and_how_far_a_job_leads()
    {
        // Ties the wash to level 2, from which the label on the button takes its number.
        LevelData.Level_GetDefinition(2)!.Rewards = [new() { type = eReward.GarageOperationUnlock, value = (int)eGarageAction.PowerWash }];
        game.Show(eUIType.Garage);
        Assert.Contains(game.Widget("Wash").Object.GetInChildren<Label>(), label => label.Text == "from level 2");

        var job = PlayedGame.Player.missionData.availableMissions[0];
        job.Data!.maxDistance_KM = 2.4f;
        // The text has to come from the distance of this job, 5230 metres or 5.2 km when rounded,
        // and not from the limit of 2.4 km in its data.
        job.totalDistance = 5230;
        game.Show(eUIType.Jobs);
        game.Host.Tap(game.Widget("Job"));
        Assert.Contains(game.Host.FindAll<Label>(), label => label.Text.EndsWith(" for 5.2km", StringComparison.Ordinal));
    }

    [Fact]
    public void A_tester_is_greeted_with_two_pages_that_name_the_graphics_quality()
    {
        game.Show(eUIType.TestingIntro);
        var pages = ((UITestingIntro)Screens.UI_ActivePopup!).References;
        // The button of the second page is tapped while the first is still shown and must have no
        // effect; otherwise both pages would be gone after the next tap.
        game.Host.Tap(pages.buttonQualityConfirm);
        game.Host.Tap(pages.buttonIntroConfirm);
        game.Wait(1);
        Assert.Equal((0, 1), (pages.Intro.Alpha, pages.QualityMessage.Alpha));
        Assert.EndsWith(GraphicsSettings.LevelNames[GraphicsSettings.Of(game.Host).Quality], pages.qualityMessageLabel.Text);
        game.Host.Tap(pages.buttonQualityConfirm);
        game.Wait(1);
        Assert.Null(Screens.UI_ActivePopup);
        Assert.True(PlayedGame.Player.playerCoreData is { testingIntroSeen: true, qualityMessageSeen: true });
    }

    [Fact]
    public void A_player_can_return_from_the_garage_to_the_title_screen_and_abandons_the_job()
    {
        var player = new OneDevice(game.Host, InputDeviceKind.Mouse);
        var settings = MachineSettings.Of(game.Host);
        var gearbox = settings.HasAutomaticGearbox;
        var map = settings.PreparesRoute;
        PlayedGame.Player.missionData.missionUnderway = true;
        PlayedGame.Player.missionData.activeMissionIndex = 0;
        // On the way from the settings to the title, Gearbox and City switch the two machine
        // settings, which are compared with the values saved above.
        foreach (var name in (string[])["Play", "Settings", "Gearbox", "City", "Title"])
        {
            player.Press(name);
            game.Wait(1.2f);
        }
        Assert.Equal((!gearbox, !map), (settings.HasAutomaticGearbox, settings.PreparesRoute));
        game.Wait(1);
        Assert.True(PlayedGame.IsOpen(eUIType.IntroHud));

        player.Press("Exit mission");
        // The job is abandoned on the title screen: it is no longer under way and no job is
        // chosen, so the button has nothing left to do and is disabled.
        Assert.Equal((false, -1), (PlayedGame.Player.missionData.missionUnderway, PlayedGame.Player.missionData.activeMissionIndex));
        Assert.False(game.Widget("Exit mission").Interactable);
    }

    /// <summary>Two loaded scenes need the memory of both.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void The_garage_is_unloaded_for_the_drive_even_if_the_drive_was_preloaded(bool preloads)
    {
        var scenes = TruckSceneManager.Instance;
        var covered = 0;
        scenes.PreloadScenes = preloads;
        scenes.FadeAndLoadScene("Vaduv", showLoadingHint: false, () => covered++);
        // Requested while the first change of scene is still running. It has to be ignored, so the
        // drive stays active and one of the two callbacks runs.
        scenes.FadeAndLoadScene("Garage", showLoadingHint: false, () => covered++);
        game.Wait(3);
        Assert.Equal(("Vaduv", 1), (game.Host.ActiveScene!.Name, covered));
        Assert.DoesNotContain(game.Host.Scenes, scene => scene.Name == "Garage");
    }
}
