using System.Numerics;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Sim.Vehicles;
using Streethaul.Tests.Sim;
using Xunit;

namespace Streethaul.Tests.Shell;

public sealed class AbandonedJobTest : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("streethaul-abandoned").FullName;
    readonly StartedGame game;

    public AbandonedJobTest() => game = new StartedGame(folder);

    public void Dispose()
    {
        game.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>The player drives to the road, opens the pause menu and returns to the garage, all without a mouse.</summary>
    [Theory]
    [InlineData(InputDeviceKind.Keyboard)]
    [InlineData(InputDeviceKind.Gamepad)]
    public void A_job_can_be_driven_and_given_up_without_a_mouse(InputDeviceKind device)
    {
        var player = new OneDevice(game.Host, device);
        OpenGarage(player);
        var dirt = game.Host.FindAll<PowerWashOperation>().Single().wearTexture!.Texture;
        TakeJob(player);
        PressThrottle(device);
        game.Until(() => game.Player.playerCacheData.overlayAlertMessage != "");
        game.Until(() => CitySoundsOfDrive.HeardIn(game.Host).Any());
        player.Hit(Key.Escape, GamepadButton.Menu);
        game.Until(() => game.IsOpen(eUIType.DrivePause));
        Assert.Empty(CitySoundsOfDrive.HeardIn(game.Host));
        Press(player, "Settings", eUIType.Settings);
        player.Hit(Key.Escape, GamepadButton.East);
        game.Until(() => !game.IsOpen(eUIType.Settings));
        game.Wait(0.5f);
        player.Press("Back to garage");
        game.Wait(0.1f);
        Assert.Equal("Reject", game.Host.Ui.Focus.Current!.Object.Name);
        Press(player, "Confirm", eUIType.MissionEnd);
        Press(player, "Continue", eUIType.Main);
        Assert.Equal(1, game.Player.missionData.totalNumberOfFailedMissions);
        Assert.True(dirt.IsDestroyed);
        Assert.Null(game.Host.EntityWorld);
        Assert.Empty(CitySoundsOfDrive.HeardIn(game.Host));
        Assert.Empty(game.Host.FindAll<CarEntityAdapter>(includeInactive: true));
        Assert.Equal([], game.Host.LogLines.Errors);
    }

    [Fact]
    public void A_truck_that_falls_below_the_ground_ends_the_job()
    {
        var player = new OneDevice(game.Host, InputDeviceKind.Keyboard);
        OpenGarage(player);
        TakeJob(player);
        var truck = game.Host.FindAll<PalloweCarController>().Single().Get<Body>()!;
        truck.MoveTo(truck.Position with { Y = -15 }, truck.Rotation);

        game.Until(() => game.IsOpen(eUIType.MissionEnd));
        Assert.Contains(game.Host.FindAll<Label>(), label => label.Text.StartsWith("The truck was lost.", StringComparison.Ordinal));
        Press(player, "Continue", eUIType.Main);
        Assert.Equal([], game.Host.LogLines.Errors);
    }

    /// <summary>
    /// The first job makes the truck look dirty, so that the garage can ask for a wash. Without its delivery there is no wash yet, and the
    /// truck used to stay brown.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_first_job_leaves_only_the_dirt_of_driving_until_it_is_delivered(bool isDelivered)
    {
        game.BeginTestMission();
        var truck = game.Host.FindAll<PalloweCarController>().Single().Get<Body>()!;
        truck.Place(game.Player.playerCacheData.routeWorld_spawnToPickup[^2] + Vector3.UnitY * 0.5f, truck.Rotation);
        PressThrottle(InputDeviceKind.Keyboard);
        game.Until(() => VisibleDirt > 0.3f);
        // This much would be saved if the game were closed now.
        Assert.InRange(game.Player.Trucks.Truck_GetActiveTruckWear(), 0, 0.05f);
        var job = MissionVisualizationManager.instance!;
        if (isDelivered)
            job.CompleteMission();
        else
            job.TerminateMission(eMissionTerminationTrigger.TimerEnd);
        game.Until(() => game.IsOpen(eUIType.MissionEnd));
        var (least, most) = isDelivered ? (1, 1) : (0, 0.05f);
        Assert.InRange(VisibleDirt, least, most);
        Assert.InRange(game.Player.Trucks.Truck_GetActiveTruckWear(), least, most);
    }

    /// <summary>The result used to lie behind the black picture of the trailer, for as long as that takes.</summary>
    [Fact]
    public void The_result_is_visible_if_the_time_ends_while_the_trailer_is_attached()
    {
        game.BeginTestMission();
        var job = MissionVisualizationManager.instance!;
        job.SwitchToDestination();
        game.Until(() => game.IsOpen(eUIType.FadeToBlackAlert));
        job.TerminateMission(eMissionTerminationTrigger.TimerEnd);
        game.Until(() => game.IsOpen(eUIType.MissionEnd));
        Assert.False(game.IsOpen(eUIType.FadeToBlackAlert));
    }

    float VisibleDirt =>
        game.Player.Trucks.Truck_GetActiveTruckMaterial(eTruckMaterialType.Wear)!.GetFloat(Game_Static.SHADER_PROPERTY_WEAR);

    void Press(OneDevice player, string name, eUIType opens)
    {
        player.Press(name);
        game.Until(() => game.IsOpen(opens));
    }

    void OpenGarage(OneDevice player)
    {
        Press(player, "Play", eUIType.Main);
        game.Until(() => !game.Player.playerCacheData.missionValidationRunning);
    }

    void TakeJob(OneDevice player)
    {
        Press(player, "Jobs", eUIType.Jobs);
        player.Press("Job");
        Press(player, "Drive", eUIType.JobDisclaimer);
        Press(player, "Confirm", eUIType.DriveHud);
    }

    void PressThrottle(InputDeviceKind device)
    {
        game.Host.Input.Post(
            device == InputDeviceKind.Gamepad ? InputEvent.Axis(1, GamepadAxis.RightTrigger, 1) : InputEvent.KeyDown(Key.W));
        var truck = game.Host.FindAll<PalloweCarController>().Single();
        game.Until(() => truck.CurrentSpeed > 20);
        game.Host.Input.Post(device == InputDeviceKind.Gamepad ? InputEvent.Axis(1, GamepadAxis.RightTrigger, 0) : InputEvent.KeyUp(Key.W));
    }
}
