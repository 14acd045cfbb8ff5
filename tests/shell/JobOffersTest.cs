using Streethaul.App;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Tiles;
using Xunit;

namespace Streethaul.Tests.Shell;

public class JobOffersTest
{
    [Fact]
    public void A_new_player_finds_drivable_jobs_within_seconds()
    {
        using var host = new Host { Random = new SeededRandom(1), IsRepeatable = true };
        Servers.Connect(host);
        GameTables.AddTo(host);
        host.Load("Shell", s =>
        {
            s.Create("Game").Add<Game>();
            s.Create("Tiles").Add<TileDataRequester>();
        });
        host.Step(0.02f);
        var player = Game.Instance.Player;
        host.StepUntil(() => !player.playerCacheData.missionValidationRunning);
        Assert.Empty(host.LogLines.Errors);
        Assert.Equal(4, player.missionData.availableMissions.Count(player.Missions.Mission_CanPlay));
        // Five minutes at 45 km/h.
        Assert.All(player.missionData.availableMissions, job => Assert.InRange(job.totalDistance, 100, 3800));
    }
}
