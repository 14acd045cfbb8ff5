using Streethaul.Driving;
using Streethaul.Shell;
using Streethaul.Tests.Shell;
using Streethaul.Ui;
using Xunit;

namespace Streethaul.Tests;

public sealed class JobDriveTest : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("streethaul-drive").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory, InlineData(false), InlineData(true)]
    public void The_game_delivers_a_trailer_by_itself_without_a_scratch_and_goes_on_to_the_next_job(bool onPreparedRoute)
    {
        using var game = new StartedGame(folder, playsByItself: true);
        MachineSettings.Of(game.Host).PreparesRouteOnce = onPreparedRoute;
        game.Until(() => game.IsOpen(eUIType.DriveHud));
        var mission = game.Player.Missions.Mission_GetActive()!;
        var (truck, tilt) = (game.Host.FindAll<PalloweCarController>().Single(), 0f);
        game.Until(() =>
        {
            if (!truck.IsDestroyed) tilt = MathF.Max(tilt, TestDrive.Tilt(truck.Transform));
            return game.IsOpen(eUIType.MissionEnd);
        });
        Assert.True(mission.isCompleted);
        Assert.Equal(0, mission.stats.collisionCount);
        Assert.InRange(tilt, 0.5f, 8);
        game.Until(() => game.IsOpen(eUIType.DriveHud));
        Assert.NotEqual(mission.Id, game.Player.Missions.Mission_GetActive()!.Id);
        Assert.Empty(game.Host.LogLines.Errors);
    }
}
