/*
 * Plays whole stretches of the game through a StartedGame and the input devices, from the title
 * screen to a reward and from the tutorial to a second city. Before each next input the tests wait
 * for a screen, a text or a widget, so they follow the game's own pace. Each test works in a
 * temporary folder of its own, because xUnit makes a new instance for each test. Both end by
 * checking that the game logged no error.
 */
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Tests.Shell;
using Xunit;

namespace Streethaul.Tests;

/// <summary>The longest sequences of the game, played with the devices of a player.</summary>
public sealed class WholeJobTest : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("streethaul-job").FullName;

    /// <summary>
    /// The using declaration in each test has disposed of the game by the time xUnit calls this, so
    /// the folder isn't deleted under a running game.
    /// </summary>
    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_job_is_played_from_the_title_screen_to_its_reward_with_keys_and_taps()
    {
        using var game = new StartedGame(folder);
        StreetLife.Of(game.Host).IsOn = false;
        // Waits until the expected screen is open, so that the next input meets the screen it is
        // meant for.
        void Hit(Key key, eUIType opens)
        {
            game.Host.Hit(key);
            game.Until(() => game.IsOpen(opens));
        }
        Hit(Key.Enter, eUIType.Main);
        Hit(Key.Digit3, eUIType.Jobs);
        game.Press("Depot Shuttle");
        game.Press("Drive");
        Hit(Key.Enter, eUIType.DriveHud);
        game.Until(() => game.Reads("Drive the truck to the pickup point by following the GPS"));

        var truck = game.Host.FindAll<PalloweCarController>().Single();
        var views = new HashSet<eTruckCameraMode>();
        foreach (var gear in (AutomaticGears[])[AutomaticGears.Reverse, AutomaticGears.Drive, AutomaticGears.Neutral, AutomaticGears.Drive])
        {
            game.Host.Hit(Key.C);
            // The button is found by the first letter of the gear, so Reverse is "Gear R".
            game.Press("Gear " + gear.ToString()[0]);
            views.Add(game.Player.playerCacheData.currentActiveCameraMode);
            Assert.Equal(gear, truck.currentGear);
        }
        // Four presses of C give three different views, so one of them has come round again.
        Assert.Equal(3, views.Count);

        // From here on the test sends no driving input itself and only waits for the texts of the
        // job.
        truck.Object.Add<JobPilot>(p => p.pilot = truck.Object.Add<Autopilot>(a => a.truck = truck));
        game.Until(() => game.Reads("Attaching trailer..."));
        game.Until(() => game.Reads("Trailer attached! Now drive to the delivery point."));
        Assert.True(game.Host.FindAll<TrailerHitch>().Single().IsAttached);
        Assert.True(game.Host.Input.LastUsed != InputDeviceKind.Gamepad, "The hints name buttons of the autopilot's gamepad.");

        game.Until(() => game.IsOpen(eUIType.MissionEnd));
        Assert.True(game.Reads("Job Complete"));
        game.Press("Continue");
        game.Until(() => game.IsOpen(eUIType.CompanyLevelUp));
        game.Press("Continue");
        game.Until(() => game.IsOpen(eUIType.Main));
        Assert.True(game.Reads("Level 2"));
        Assert.True(game.Reads("1000"), "The garage doesn't show the job's pay and the level's.");
        Assert.Equal([], game.Host.LogLines.Errors);
    }

    [Fact]
    public void A_gamepad_alone_washes_and_paints_the_truck_and_moves_to_the_second_city()
    {
        using var game = new StartedGame(folder);
        var player = new OneDevice(game.Host, InputDeviceKind.Gamepad);
        void Press(params string[] names)
        {
            foreach (var name in names)
            {
                game.Until(() => game.Find(name) is not null);
                game.Wait(1);
                player.Press(game.Find(name)!);
                game.Wait(1);
            }
        }
        void Hold(GamepadAxis axis, float value) => game.Host.Input.Post(InputEvent.Axis(1, axis, value));
        Press("Test mission", "Confirm");
        game.Until(() => game.Reads("Follow the blue line:\nhold RT to drive"));
        // The trigger stays at 1 until an event sets it back, which happens only after the wash.
        Hold(GamepadAxis.RightTrigger, 1);
        game.Wait(1);
        MissionVisualizationManager.instance!.CompleteMission();
        Press("Continue", "Continue", "Truck", "Wash");

        Hold(GamepadAxis.RightX, 0.5f);
        var seconds = 0;
        for (; seconds < 90 && !game.Reads("Clean enough: you are done"); seconds++)
            game.Wait(1);
        // The loop gives up after 90 seconds, which fails here just as a wash that ends in less
        // than 2 seconds does.
        Assert.InRange(seconds, 2, 40);
        Hold(GamepadAxis.RightX, 0);
        Hold(GamepadAxis.RightTrigger, 0);
        game.Host.Hit(GamepadButton.East);
        // Montevideo is chosen twice: the first question is answered with "Reject" and the second
        // with "Move", so both answers are played.
        Press("Paint", "Glossy Red", "Home", "Change location", "Montevideo", "Reject", "Montevideo", "Move", "Continue");
        Assert.True(game.Player.TutorialOperations.Tutorial_IsTutorialComplete());
        Assert.Equal([], game.Host.LogLines.Errors);
    }
}
