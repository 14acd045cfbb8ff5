/*
 * Plays the driving screen through posted pointer and key events and checks what the player would
 * see and feel in the controls. Each test gets a new PlayedGame with an active job and the HUD
 * already open, writes to the player's cached data or posts input, lets time pass, and then reads
 * the HUD's widgets or the drive actions. Time has to be stepped between a cause and its check,
 * since input, transitions and texts are handled in the frames.
 */
using System.Numerics;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Ui;
using Xunit;

namespace Streethaul.Tests;

public sealed class DriveHudTest : IDisposable
{
    readonly PlayedGame game = new();
    readonly UIDriveHudRefs hud;

    /// <summary>
    /// The active job and the camera mode are set before the HUD is shown, so that it opens with
    /// them. The references can be fetched only once the screen exists.
    /// </summary>
    public DriveHudTest()
    {
        PlayedGame.Player.missionData.activeMissionIndex = 0;
        PlayedGame.Player.playerCacheData.currentActiveCameraMode = eTruckCameraMode.Backview;
        game.Show(eUIType.DriveHud);
        hud = ((UIDriveHud)PlayedGame.Screens.GetElement(eUIType.DriveHud)!).References;
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_pedal_that_is_held_when_the_game_pauses_is_released()
    {
        // This pointer is never lifted, so the release checked below must come from the pause and
        // not from the finger.
        game.Host.Input.Post(InputEvent.PointerDown(hud.eventTriggerThrottle.Rect.Middle(), pointer: 1));
        game.Wait(1);
        Assert.Equal(1, game.Host.Input.Software.RightStick.Y, 0.01);
        Assert.Equal(1, DriveControls.Of(game.Host).Actions.Value(DriveAction.Accelerate), 0.01);
        game.Host.Hit(Key.Escape);
        game.Wait(1);
        Assert.True(PlayedGame.IsOpen(eUIType.DrivePause));
        Assert.Equal(0, game.Host.Time.Scale);
        game.Host.Hit(Key.Escape);
        game.Wait(1);
        Assert.True(PlayedGame.IsOpen(eUIType.DriveHud));
        // Time runs again, yet the stick stays at 0 although no PointerUp was posted.
        Assert.Equal((1, 0), (game.Host.Time.Scale, game.Host.Input.Software.RightStick.Y));
    }

    [Fact]
    public void A_mouse_alone_can_hold_the_throttle_and_steer()
    {
        var throttle = hud.eventTriggerThrottle.Rect.Middle();
        game.Host.Input.Post(InputEvent.PointerDown(throttle));
        // The same pointer holds the pedal and steers: dragged 120 to the left, it gives a partial
        // steer to the left, while the throttle stays at 1.
        game.Host.Input.Post(InputEvent.PointerMoved(throttle - new Vector2(120, 0), new Vector2(-120, 0)));
        game.Wait(1);
        var actions = DriveControls.Of(game.Host).Actions;
        Assert.Equal(1, actions.Value(DriveAction.Accelerate), 0.01);
        Assert.InRange(actions.Value(DriveAction.Steer), -0.9f, -0.3f);
        game.Host.Input.Post(InputEvent.PointerUp(throttle));
        game.Wait(1);
        // Lifting the one pointer must end both actions, as it was the source of both.
        Assert.Equal((0, 0), (actions.Value(DriveAction.Accelerate), actions.Value(DriveAction.Steer)));
    }

    [Fact]
    public void A_window_that_loses_the_focus_pauses_the_game_and_keeps_the_message_for_later()
    {
        PlayedGame.Player.playerCacheData.overlayAlertMessage = "Follow the GPS";
        game.Show(eUIType.OverlayAlert);
        game.Host.Pause(true);
        // The pause lasts ten seconds, long enough for a message that kept running to be over
        // before the player comes back.
        game.Wait(10);
        game.Host.Pause(false);
        // Regaining the focus doesn't resume the game. The message stays hidden until the Resume
        // button is tapped.
        Assert.False(PlayedGame.Screens.GetElement(eUIType.OverlayAlert)!.Object.IsActive);
        game.Host.Tap(game.Widget("Resume"));
        game.Wait(1);
        Assert.True(PlayedGame.Screens.GetElement(eUIType.OverlayAlert)!.Object.IsActive);
    }

    [Fact]
    public void A_window_that_loses_the_focus_while_a_trailer_is_attached_pauses_afterwards()
    {
        PlayedGame.Player.playerCacheData.fadeToBlackAlertMessage = "Attaching trailer...";
        PlayedGame.Screens.UI_ShowElement(eUIType.FadeToBlackAlert, false);
        // After 0.3 seconds the fade is still under way when the focus is lost, so the pause can't
        // be expected at once. The eight seconds below leave time for it to follow.
        game.Wait(0.3f);
        game.Host.Pause(true);
        game.Wait(8);
        Assert.Equal(0, game.Host.Time.Scale);
        game.Host.Pause(false);
        game.Host.Tap(game.Widget("Resume"));
        game.Wait(1);
        Assert.True(PlayedGame.IsOpen(eUIType.DriveHud));
    }

    [Fact]
    public void Only_a_hit_that_costs_money_shows_a_sum()
    {
        // The test starts from fresh statistics, so that no earlier hit counts towards the
        // penalties.
        PlayedGame.Player.Missions.Mission_GetActive()!.stats = new MissionStats();
        var handler = game.Host.ActiveScene!.Create("Truck").Add<CollisionPenaltyHandler>();
        handler.initialReward = 100;
        handler.cargoCollisionPenalty = 0.2f;
        var phone = game.Host.FindAll<PenaltyHUDController>().Single();
        phone.Object.SetActive(false);
        phone.Object.SetActive(true);
        // With a reward of 100 and a penalty of 0.2, the first hit costs 100 * 0.2 = 20. The
        // second costs just 5, and those in the loop below are free although the speed is the
        // same.
        foreach (var taken in (string[])["-$20</color>", "-$5</color>"])
        {
            handler.ApplyPenalty(speed: 100);
            Assert.EndsWith(taken, phone.messageText.Text);
        }
        for (var freeHit = 0; freeHit < 20; freeHit++)
        {
            handler.ApplyPenalty(speed: 100);
            Assert.DoesNotContain("$", phone.messageText.Text);
            Assert.DoesNotContain("cost", phone.messageText.Text);
        }
    }

    [Theory]
    [InlineData(1000, "1000<size=20>m</size>")]
    [InlineData(1000.2, "1.0<size=20>km</size>")]
    [InlineData(12345, "12.3<size=20>km</size>")]
    public void The_remaining_distance_is_shown_in_metres_up_to_a_kilometre(float metres, string text)
    {
        PlayedGame.Player.playerCacheData.remainingMeters = metres;
        // The wait is longer than a second because the text needn't change in the very next frame.
        game.Wait(1.2f);
        Assert.Equal(text, hud.tmp_textDistanceText.Text);
    }

    [Fact]
    public void Of_several_street_names_in_a_row_only_the_first_and_the_latest_are_shown()
    {
        var seen = new List<string>();
        // The names come 0.05 seconds apart, so the second and third arrive while the first is
        // still being dealt with.
        foreach (var name in new[] { "First Street", "Second Street", "Third Street" })
        {
            PlayedGame.Player.playerCacheData.newStreetName = name;
            PlayedGame.Player.playerCacheData.newUnannouncedStreetName = true;
            game.Host.Step(0.05f);
        }
        for (var i = 0; i < 90; i++)
        {
            // Ninety steps of 0.05 seconds watch the label for 4.5 seconds. Only changes are
            // noted; an empty text at the start is noted too, because LastOrDefault gives null for
            // the empty list and null differs from "".
            game.Host.Step(0.05f);
            if (seen.LastOrDefault() != hud.tmp_textStreetName.Text)
                seen.Add(hud.tmp_textStreetName.Text);
        }
        Assert.Equal(["", "Third Street"], seen);
    }

    [Fact]
    public void Mirrors_switch_from_none_to_left_right_and_both()
    {
        var shown = "";
        for (var i = 0; i < 4; i++)
        {
            game.Host.Hit(Key.V);
            // Each press adds its letters and a space, so the fourth press, with both mirrors off,
            // adds the space alone. That is why the expected text ends in two spaces.
            shown += (hud.rectTransformMirrorLeft.Object.IsActive ? "L" : "") + (hud.rectTransformMirrorRight.Object.IsActive ? "R" : "")
                + " ";
        }
        Assert.Equal("L R LR  ", shown);
        // A fifth press begins the cycle again with the left mirror, which must survive the pause.
        game.Host.Hit(Key.V);
        game.Host.Hit(Key.Escape);
        game.Wait(1);
        game.Host.Hit(Key.Escape);
        game.Wait(1);
        Assert.True(hud.rectTransformMirrorLeft.Object.IsActive, "The mirror is missing after the pause.");

        game.Host.Hit(Key.Escape);
        game.Wait(1);
        game.Host.Hit(Key.Escape);
        // The key comes 0.12 seconds after the resume, in short frames, to hit the time in which
        // the HUD is still coming back. From the left mirror, one press must lead to the right
        // one.
        game.Host.StepFor(0.12f, 1 / 60f);
        game.Host.Hit(Key.V);
        Assert.True(hud.rectTransformMirrorRight.Object.IsActive, "The first key after the pause has no effect.");
    }

    [Theory]
    [InlineData(-1)]
    [InlineData(1)]
    public void The_compass_a_mirror_and_a_touch_area_belong_to_the_side_on_which_they_are(int side)
    {
        var views = DriveViews.Of(game.Host);
        var (mirror, picture, area) = side < 0
            ? (hud.rectTransformMirrorLeft, views.MirrorLeft, hud.eventTriggerTurnLeft)
            : (hud.rectTransformMirrorRight, views.MirrorRight, hud.eventTriggerTurnRight);
        // From no mirrors, the left one takes one press and the right one two.
        while (!mirror.Object.IsActive)
            game.Host.Hit(Key.V);
        // The street name serves as the middle of the screen: a negative difference in X means
        // left, as side does.
        Assert.Equal(side, MathF.Sign(mirror.Middle().X - hud.tmp_textStreetName.Rect.Middle().X));
        Assert.Contains(mirror.Object.GetInChildren<Image>(), image => image.Sprite?.Texture == picture);

        game.Host.Input.Post(InputEvent.PointerDown(area.Rect.Middle(), pointer: 1));
        game.Wait(1);
        Assert.Equal(side, MathF.Sign(DriveControls.Of(game.Host).Actions.Value(DriveAction.Steer)));

        // The camera hangs 50 above the ground and looks straight down, and the destination lies
        // 100 to the tested side and 10 ahead.
        var map = game.Host.ActiveScene!.Create("Map").Add<Camera>(c => c.Transform.Place(new(0, 50, 0), Rotations.Euler(90, 0, 0)));
        var destination = new MinimapLocator(null, null, map);
        destination.Start(new(100 * side, 0, 10));
        destination.Update();
        game.Wait(1.2f);
        // Transforming the up vector as a normal ignores the image's position and leaves its
        // rotation, so the sign of X tells to which side the arrow leans.
        Assert.Equal(side, MathF.Sign(Vector2.TransformNormal(Vector2.UnitY, hud.rectTransformDirectionImageTransform.ToPixels).X));
    }

    [Fact]
    public void A_player_who_has_opened_the_chat_gets_no_more_hints_about_it()
    {
        var browser = new Browser();
        // This service notes the links instead of opening them. It has to be in place before the
        // chat button is tapped.
        game.Host.SetService<IBrowser>(browser);
        game.Host.SetService(new GameLinks("https://chat.example", FeedbackForm: ""));
        // The first Escape pauses and the second resumes, after which the hint about the chat is
        // visible.
        foreach (var key in (Key[])[Key.Escape, Key.Escape])
        {
            game.Host.Hit(key);
            game.Wait(1);
        }
        Assert.True(hud.rectTransformChatMessage.Object.IsActiveInHierarchy);
        game.Host.Tap(hud.buttonChat);
        Assert.Equal(["https://chat.example"], browser.Opened);
        Assert.False(hud.rectTransformChatMessage.Object.IsActive);
    }

    sealed class Browser : IBrowser
    {
        public readonly List<string> Opened = [];

        public void Open(string link) => Opened.Add(link);
    }
}
