using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Ui;
using Streethaul.Util;
using Xunit;

namespace Streethaul.Tests.Shell;

public sealed class NoMapTest : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("streethaul-nomap").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory, InlineData(false), InlineData(true)]
    public void A_drive_without_a_map_ends_in_the_garage_with_its_menu_and_one_sentence(bool onPreparedRoute)
    {
        using var game = new StartedGame(folder);
        MachineSettings.Of(game.Host).PreparesRouteOnce = onPreparedRoute;
        foreach (var button in (string[])["Play", "Jobs"])
            game.Press(button);
        game.Until(() => !game.Player.playerCacheData.missionValidationRunning);
        foreach (var button in (string[])["Job", "Drive"])
            game.Press(button);
        game.Host.Web.AnswerInside(ServerSettings.BuiltIn, _ => new WebAnswer(500, [], []));
        game.Press("Confirm");
        game.Until(() => game.Host.LogLines.Errors.Any());
        game.Press("Jobs");
        game.Wait(2);
        Assert.False(game.Player.missionData.missionUnderway);
        Assert.Equal(["[Simulation] The map of this place could not be loaded."], game.Host.LogLines.Errors);
    }

    [Fact]
    public void Whoever_finds_no_jobs_because_the_map_service_is_silent_reads_why()
    {
        using var game = new StartedGame(folder);
        game.Until(() => !game.Player.playerCacheData.missionValidationRunning);
        game.Host.Web.AnswerInside(ServerSettings.BuiltIn, _ => throw new IOException("Connection refused"));
        game.Player.Missions.Mission_ForceRefresh();
        game.Player.missionData.availableMissions.RemoveAll(job => job.Id == PlayerMissionOperations.TestMissionId);
        game.Until(() => !game.Player.playerCacheData.missionValidationRunning);
        foreach (var button in (string[])["Play", "Jobs"])
            game.Press(button);
        game.Until(() => game.Reads("The map service can't be reached."));
    }
}
