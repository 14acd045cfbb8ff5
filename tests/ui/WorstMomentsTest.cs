/*
 * Brings a drive to an awkward moment and checks that the job still goes on or ends properly. The
 * constructor starts the test mission, and UntilRoad waits until the truck can be driven, except
 * where the loading itself is tested. The tests then set the timer, move the truck's body or
 * complete the mission directly, which reaches such a moment without a long drive. GoOnUntil
 * resumes a paused game as often as needed while it waits for the result.
 */
using System.Numerics;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Tests.Shell;
using Streethaul.Ui;
using Xunit;

namespace Streethaul.Tests;

/// <summary>
/// The player pauses, loses the window or runs out of time at the worst moment. A pause stops the game's time, and with it every fade to
/// black, so a fade that covers the pause menu would never end.
/// </summary>
public sealed class WorstMomentsTest : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("streethaul-moments").FullName;
    readonly StartedGame game;

    public WorstMomentsTest()
    {
        // The mission is only started here and not awaited, because one test loses the window
        // while it is still loading.
        game = new StartedGame(folder);
        game.Press("Test mission");
        game.Press("Confirm");
    }

    public void Dispose()
    {
        // The game goes first, so that it can still use its folder while it shuts down.
        game.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    PlayerCacheData Cache => game.Player.playerCacheData;
    /// <summary>
    /// Looks the truck up anew at each use. Single throws if there is none, so this works only
    /// while a truck is in the scene.
    /// </summary>
    PalloweCarController Truck => game.Host.FindAll<PalloweCarController>().Single();

    /// <summary>
    /// Escape comes 0, 0.02 or 0.04 seconds of game time after the truck is put at its goal, so the
    /// pause meets the arrival at different stages.
    /// </summary>
    [Theory, InlineData(0), InlineData(1), InlineData(2)]
    public void A_job_continues_after_a_pause_at_the_moment_of_arrival(int framesLater)
    {
        UntilRoad();
        PauseOnArrival(Cache.routeWorld_spawnToPickup[^1], framesLater);
        // The HUD must be open as well, because the next Escape is meant for the drive and not for
        // another screen.
        GoOnUntil(() => game.Reads("Trailer attached! Now drive to the delivery point.") && game.IsOpen(eUIType.DriveHud));
        PauseOnArrival(Cache.routeWorld_pickupToDestination[^1], framesLater);
        GoOnUntil(() => game.Reads("Job Complete"));
        Assert.Equal(1, game.Host.Time.Scale);
        Assert.Equal([], game.Host.LogLines.Errors);
    }

    [Fact]
    public void The_game_survives_a_lost_window_while_loading_a_lost_gamepad_at_full_throttle_and_a_lost_window_when_leaving()
    {
        LoseWindow();
        // The pause menu must open while the host is still paused. The window only comes back
        // after that, and GoOnUntil taps "Resume".
        game.Until(() => game.IsOpen(eUIType.DrivePause));
        game.Host.Pause(false);
        GoOnUntil(() => game.IsOpen(eUIType.DriveHud));

        game.Host.Input.Post(InputEvent.Axis(1, GamepadAxis.RightTrigger, 1));
        game.Host.Input.Post(InputEvent.Axis(1, GamepadAxis.LeftX, 0.2f));
        game.Until(() => Truck.CurrentSpeed > 10);
        // No event sets the axes back to 0. The removal itself must clear throttle and steering,
        // or the truck would drive on.
        game.Host.Input.Post(InputEvent.GamepadRemoved(1));
        // There is no input any more, so the truck rolls to a stop.
        game.Wait(7);
        Assert.Equal((0, 0, true), (Truck.currentAccelerationValue, Truck.targetSteerAngle, Truck.stationary));

        // Input for the menu must not reach the truck.
        game.Host.Hit(Key.Escape);
        game.Wait(0.5f);
        game.Host.Hit(GamepadButton.DpadLeft);
        game.Host.Hit(GamepadButton.LeftShoulder);
        Assert.Equal((false, AutomaticGears.Drive), (Truck.palloweLightController!.leftTurnActive, Truck.currentGear));

        game.Press("Back to garage");
        // The tap goes straight to the host and the window is lost right after it, so the loss
        // falls into the beginning of the leaving.
        game.Host.Tap(game.Find("Yes, leave")!);
        LoseWindow();
        GoOnUntil(() => game.Reads("Job Failed"));
        Assert.Equal([], game.Host.LogLines.Errors);
    }

    [Fact]
    public void The_deadline_can_pass_when_the_game_resumes_and_the_window_is_lost()
    {
        UntilRoad();
        game.Host.Hit(Key.Escape);
        game.Until(() => game.IsOpen(eUIType.DrivePause));
        // The timer is set while the game's time stands still. The second Escape lets it run
        // again, and the window is lost right after that.
        MissionVisualizationManager.instance!.SetMissionTimer(0);
        game.Host.Hit(Key.Escape);
        LoseWindow();
        game.Wait(1);
        game.Host.Pause(false);
        GoOnUntil(() => game.Reads("Job Failed"));
        Assert.Equal([], game.Host.LogLines.Errors);
    }

    [Fact]
    public void The_timer_is_red_in_the_last_minute_and_not_in_the_next_attempt()
    {
        // The limit on green matters: white has full red too, but its green of 1 is above 0.5.
        bool IsRed() => DriveViews.Of(game.Host).TimerText!.Color is { R: > 0.9f, G: < 0.5f };
        UntilRoad();
        // Two seconds are left, so the timer must be red at once. Then the job runs out of time,
        // and the buttons below lead from its result to the next attempt.
        MissionVisualizationManager.instance!.SetMissionTimer(2);
        Assert.True(IsRed());
        foreach (var button in (string[])["Continue", "Drive", "Confirm"])
            game.Press(button);
        // Waits until no mission is ending any more, so that the timer of the new attempt is
        // checked and not that of the old one.
        game.Until(() => game.IsOpen(eUIType.DriveHud) && !MissionVisualizationManager.instance!.terminating);
        game.Wait(2);
        Assert.False(IsRed());
    }

    [Fact]
    public void A_player_who_holds_the_brake_to_reverse_gets_a_hint_until_he_changes_the_gear()
    {
        const string hint = "To back out: Q until R, then hold W";
        UntilRoad();
        game.Host.Input.Post(InputEvent.KeyDown(Key.W));
        game.Wait(2);
        game.Host.Input.Post(InputEvent.KeyUp(Key.W));
        game.Host.Input.Post(InputEvent.KeyDown(Key.S));
        // S was pressed while the truck was still rolling, so holding it on after the stop is
        // plain braking and must bring no hint. Only a new press at a standstill shows that the
        // player wants to go backwards.
        game.Until(() => Truck.stationary);
        game.Wait(3);
        Assert.False(game.Reads(hint), "The hint appears although the player only waits with the brake on.");
        game.Host.Input.Post(InputEvent.KeyUp(Key.S));
        game.Wait(0.2f);
        game.Host.Input.Post(InputEvent.KeyDown(Key.S));
        game.Wait(3);
        Assert.True(game.Reads(hint));
        game.Host.Input.Post(InputEvent.KeyUp(Key.S));
        game.Host.Hit(Key.Q);
        game.Host.Hit(Key.Q);
        game.Wait(0.2f);
        Assert.False(game.Reads(hint));

        // The truck hangs on an obstacle, with its wheels in the air.
        game.Host.Hit(Key.E);
        game.Host.Hit(Key.E);
        var place = Truck.vehicleRB!.Position;
        var heading = Truck.vehicleRB.Rotation;
        var rubble = game.Host.ActiveScene!.Create("Rubble");
        rubble.Transform.Place(place + Vector3.UnitY, heading);
        // The box is 2 high and its middle is 1 above the truck's old place, so its top is 2 above
        // it. The truck is put at 1.8 with its old heading.
        rubble.Add<BoxCollider>(c => c.Size = new(1, 2, 4));
        Truck.vehicleRB.Place(place + Vector3.UnitY * 1.8f, heading);
        game.Host.Input.Post(InputEvent.KeyDown(Key.W));
        game.Wait(4);
        Assert.True(game.Reads(hint), $"{Truck.currentSpeed} km/h, standing: {Truck.stationary}");
        // The truck doesn't count as standing here, so the hint must not depend on that flag
        // alone.
        Assert.False(Truck.stationary);
    }

    [Fact]
    public void A_truck_that_reaches_the_pickup_just_after_the_deadline_gets_no_trailer()
    {
        UntilRoad();
        MissionVisualizationManager.instance!.SetMissionTimer(0);
        // Steps single frames, at most 100 or 2 seconds, and stops at the first one in which the
        // mission is ending. The truck therefore reaches the pickup after the deadline but before
        // the result appears.
        for (var i = 0; i < 100 && !MissionVisualizationManager.instance.terminating; i++)
            game.Host.Step(0.02f);
        Truck.vehicleRB!.Place(Cache.routeWorld_spawnToPickup[^1] + Vector3.UnitY * 0.3f, Truck.vehicleRB.Rotation);
        game.Wait(0.2f);
        Assert.Equal(eMissionState.SpawnToPickup, Cache.currentMissionState);
        game.Until(() => game.Reads("Job Failed"));
    }

    [Fact]
    public void The_tutorial_continues_for_a_player_who_leaves_the_wash_too_early()
    {
        UntilRoad();
        game.Host.Hit(Key.W);
        MissionVisualizationManager.instance!.CompleteMission();
        // "Done" is pressed without any washing, so the tutorial must still ask for it.
        foreach (var button in (string[])["Continue", "Continue", "Truck", "Wash", "Done"])
            game.Press(button);
        Assert.True(game.Reads("Wash the dirt off"));
    }

    [Fact]
    public void The_city_stays_until_the_screen_has_faded_and_is_removed_in_the_garage()
    {
        // A house whose mesh has been taken away counts as removed, even if its object still
        // exists.
        int Houses() => game.Host.FindAll<MeshRenderer>().Count(r => r is { Object.Name: "Building", Mesh: not null });
        UntilRoad();
        var standing = Houses();
        MissionVisualizationManager.instance!.CompleteMission();
        game.Wait(0.3f);
        // At least 90% of the houses must stand 0.3 seconds later, so 90 of 100. The lower limit
        // of 20 makes the test fail if there was hardly a city to begin with.
        Assert.InRange(Houses(), Math.Max(20, standing * 0.9), int.MaxValue);
        game.Until(() => game.IsOpen(eUIType.MissionEnd));
        Assert.Equal(0, Streethaul.Tiles.TileData.ReadyTiles.Length);
    }

    [Fact]
    public void Hits_while_the_screen_fades_cost_nothing()
    {
        UntilRoad();
        // The stats are fetched before the mission is completed, because it need not be the active
        // one afterwards.
        var stats = game.Player.Missions.Mission_GetActive()!.stats;
        CollisionPenaltyHandler.Instance!.ApplyPenalty(20);
        MissionVisualizationManager.instance!.CompleteMission();
        CollisionPenaltyHandler.Instance.ApplyPenalty(20);
        // Only the hit before the completion counts, which makes 1 and not 2.
        Assert.Equal(1, stats.collisionCount);
    }

    [Fact]
    public void Jobs_that_waited_for_the_end_of_a_drive_all_get_their_streets()
    {
        UntilRoad();
        var jobs = game.Player.missionData.availableMissions;
        // The test mission is left out because it is being driven. The other jobs are made to look
        // as if their streets had never been checked.
        foreach (var job in jobs.Where(job => job.Id != PlayerMissionOperations.TestMissionId))
        {
            job.pointOfInterest_spawnTileValidated = false;
            job.spawnToPickupRouteValidated = false;
        }
        // The check is requested during the drive, but the test expects its result only in the
        // garage, once no validation is running any more.
        game.Player.ServerOperations.Server_ValidateMissions(false);
        game.Wait(0.2f);
        MissionVisualizationManager.instance!.CompleteMission();
        game.Until(() => game.IsOpen(eUIType.MissionEnd) && !Cache.missionValidationRunning);
        Assert.All(jobs, job => Assert.True(job.IsValidated, job.ToString()));
    }

    void UntilRoad() => game.Until(() => game.Reads("Drive the truck to the pickup point by following the GPS"));

    /// <summary>
    /// Leaves the host paused. A test that wants the window back calls Host.Pause(false) itself.
    /// </summary>
    void LoseWindow()
    {
        game.Host.Input.Post(InputEvent.FocusLost());
        game.Host.Pause(true);
    }

    void PauseOnArrival(Vector3 place, int framesLater)
    {
        // The truck is put 0.3 above the point and keeps its heading. Trailers are moved along, so
        // that an attached one doesn't stay behind at the old place. The loop does nothing if
        // there is none.
        Truck.vehicleRB!.Place(place + Vector3.UnitY * 0.3f, Truck.vehicleRB.Rotation);
        foreach (var trailer in game.Host.FindAll<TrailerHitch>())
            trailer.StandBehindTruck();
        for (var i = 0; i < framesLater; i++)
            game.Host.Step(0.02f);
        game.Host.Hit(Key.Escape);
        game.Wait(1);
    }

    /// <summary>Taps "Resume" whenever the game is paused. Time stands still then, so the tap must work at once.</summary>
    void GoOnUntil(Func<bool> isThere) => game.Until(() =>
    {
        // The condition is asked only while time runs, so a text that is visible during a pause
        // doesn't end the wait.
        if (game.Host.Time.Scale > 0)
            return isThere();
        game.Wait(1);
        if (game.Find("Resume") is { } resume)
            game.Host.Tap(resume);
        // One tap must be enough. If something lies over the button or there is no "Resume" at
        // all, time still stands and the test fails here instead of waiting on.
        Assert.True(game.Host.Time.Scale > 0, "The game is paused, and something covers its menu.");
        return false;
    });
}
