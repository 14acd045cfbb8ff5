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
    public void The_autopilot_fetches_the_trailer_and_delivers_it_without_a_scratch(bool onPreparedRoute)
    {
        using var game = new StartedGame(folder);
        MachineSettings.Of(game.Host).PreparesRouteOnce = onPreparedRoute;
        PilotOrder.Of(game.Host).IsOn = true;
        foreach (var button in (string[])["Play", "Jobs"]) game.Press(button);
        game.Until(() => !game.Player.playerCacheData.missionValidationRunning);
        foreach (var button in (string[])["Job", "Drive", "Confirm"]) game.Press(button);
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
        Assert.Empty(game.Host.LogLines.Errors);
    }
}
