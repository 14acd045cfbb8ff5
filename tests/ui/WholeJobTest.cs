using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Tests.Shell;
using Xunit;

namespace Streethaul.Tests;

/// <summary>Nothing here calls the game: it only gets keys, taps, and the autopilot's gamepad.</summary>
public sealed class WholeJobTest : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("streethaul-job").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_job_is_played_from_the_title_to_its_pay_with_keys_and_taps()
    {
        using var game = new StartedGame(folder);
        void Hit(Key key, eUIType opens)
        {
            game.Host.Hit(key);
            game.Until(() => game.IsOpen(opens));
        }
        Hit(Key.Enter, eUIType.Main);
        Hit(Key.Digit3, eUIType.Jobs);
        game.Press("First Delivery");
        game.Press("Drive");
        Hit(Key.Enter, eUIType.DriveHud);

        var truck = game.Host.FindAll<PalloweCarController>().Single();
        truck.Object.Add<JobPilot>(p => p.pilot = truck.Object.Add<Autopilot>(a => a.truck = truck));
        game.Until(() => game.Reads("Attaching trailer..."));
        game.Until(() => game.Reads("Trailer attached! Now drive to the delivery point."));
        Assert.True(game.Host.FindAll<TrailerHitch>().Single().IsAttached);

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
}
