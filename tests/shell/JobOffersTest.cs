/*
 * Plays with the full content tables and real city roads to check that the offered jobs can be
 * driven. StartGame sets up a host with a fixed random seed, and the tests step it until the
 * routines that search for routes have ended. They then look at the number of jobs, their lengths,
 * time limits and starting points, and at the streets marked on the tiles. Since the searches run
 * over many frames, results may be read only after the matching flag or routine says that it is
 * done.
 */
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Maps;
using Streethaul.Shell;
using Streethaul.Tiles;
using Xunit;

namespace Streethaul.Tests.Shell;

public class JobOffersTest
{
    [Fact]
    public void A_new_player_finds_drivable_jobs_within_seconds()
    {
        using var host = StartGame();
        var player = Game.Instance.Player;
        host.StepUntil(() => !player.playerCacheData.missionValidationRunning);
        // This is the host's own time, which advances with the steps, so a slow machine doesn't
        // fail the test.
        Assert.InRange(host.Time.Now, 0, 5);
        Assert.Empty(host.LogLines.Errors);
        Assert.Equal(4, player.missionData.availableMissions.Count(player.Missions.Mission_CanPlay));
        // At 45 km/h, 3800 metres take five minutes.
        Assert.All(player.missionData.availableMissions, job => Assert.InRange(job.totalDistance, 100, 3800));
        Assert.All(player.missionData.availableMissions, AssertBeginsBetweenJunctions);

        // The route of the first job can be shown, with all its streets marked.
        TileData.Instance.ClearTileData();
        player.ServerOperations.Server_AssessMissionRoads();
        host.StepUntil(() => !player.playerCacheData.missionRoadValidationRunning);
        // One marked street wouldn't do: each tile that the route crosses needs at least one
        // highlighted line.
        Assert.All(player.missionData.availableMissions[0].allRouteTileIDs!, id =>
            Assert.NotEmpty(TileData.Instance.GetTileData(id.GetIdentifier())!.GetFeatures<Line>(Line.HighlightSlot)!));

        // The route of the fixed test job can be shown, too.
        TileData.Instance.ClearTileData();
        // Cleared again, as lines marked for the first job could otherwise make up the count
        // below.
        player.ServerOperations.Server_TestMissionHighlightRoutineTest();
        // Without this check, a search that never began would end the wait at once.
        Assert.True(player.playerCacheData.missionRoadValidationRunning);
        host.StepUntil(() => !player.playerCacheData.missionRoadValidationRunning);
        var marked = 0;
        TileData.ForAllTiles(tile => marked += tile.GetFeatures<Line>(Line.HighlightSlot)?.Count ?? 0);
        Assert.NotEqual(0, marked);
    }

    [Fact]
    public void Every_job_leaves_time_for_red_lights()
    {
        using var host = StartGame();
        var player = Game.Instance.Player;
        // The XP raise the company's level, so that jobs beyond the first level are examined too.
        player.GeneralOperations.Player_AddReward(eReward.XP, 350);
        for (var refresh = 0; refresh < 12; refresh++)
        {
            player.Missions.Mission_ForceRefresh();
            host.StepUntil(() => !player.playerCacheData.missionValidationRunning);
            var jobs = player.missionData.availableMissions.Where(player.Missions.Mission_CanPlay).ToArray();
            Assert.InRange(jobs.Length, 2, 10);
            // Two minutes are set aside for red lights, and the rest must suffice at 3.3 metres a
            // second. For 1800 metres, 720 seconds pass (1800 / 600 = 3) but 600 fail (1800 / 480
            // = 3.75). A limit below 120 seconds gives a negative value and fails as well.
            Assert.All(jobs, job => Assert.InRange(job.totalDistance / (job.Data!.secondsToComplete - 120), 0.1, 3.3));
        }
    }

    [Fact]
    public void Nearly_every_one_of_the_farthest_jobs_finds_a_route()
    {
        using var host = StartGame();
        var player = Game.Instance.Player;
        // Lets the search of the game's own offers finish before the location changes under it.
        host.StepUntil(() => !player.playerCacheData.missionValidationRunning);
        var farthest = Game.Instance.Assets.missionData.Items.MaxBy(kind => kind.maxDistance_KM)!;
        foreach (var place in Game.Instance.Assets.locationData.Items)
        {
            player.GeneralOperations.Player_UnlockLocation(place.location);
            player.GeneralOperations.Player_SetCurrentLocation(place.location);
            // Read after the change of location, because the jobs must start in the new city.
            var start = player.missionData.missionStartingTile;
            Mission[] jobs = [.. Enumerable.Range(0, 20).Select(_ => player.Missions.Mission_Create(start, farthest))];
            // The routine gets a list of its own, so the count below still covers all twenty jobs,
            // whatever happens to that list. One of them may fail.
            var search = host.StartRoutine(player.ServerOperations.ValidateMissionTiles([.. jobs], revalidateAll: false));
            host.StepUntil(() => search.IsDone);
            Assert.InRange(jobs.Count(job => job.IsValidated), 19, 20);
        }
    }

    static Host StartGame()
    {
        // The seed gives the same random draws in each run; the expected counts and ranges were
        // met with these draws.
        var host = new Host { Random = new SeededRandom(1), IsRepeatable = true };
        Servers.Connect(host);
        GameTables.AddTo(host);
        host.Load("Shell", s =>
        {
            s.Create("Game").Add<Game>();
            s.Create("Tiles").Add<TileDataRequester>();
        });
        host.Step(0.02f);
        return host;
    }

    /// <summary>At a junction, the truck and its trailer would stand in the way of the traffic.</summary>
    static void AssertBeginsBetweenJunctions(Mission job)
    {
        Assert.InRange(MetresToJunction(job.spawnToPickupRoute![0]), 25, 1000);
        Assert.InRange(MetresToJunction(job.pickupToDestinationRoute![0]), 25, 1000);
    }

    /// <summary>
    /// Finds the nearest road and measures along it to the closer end. On a road of 300 units, a
    /// spot at 40 is 40 units from a junction; at 0.6 metres a unit that is 24 metres, too near for
    /// the caller. The roads are those of Astana, so places in other cities can't be measured.
    /// </summary>
    static double MetresToJunction(Vector2d place)
    {
        var position = new Position(place.x, place.y);
        var city = new CityRoads(Path.Combine(AppContext.BaseDirectory, "cities"), Streethaul.Maps.MapCity.Astana);
        var spot = city.Nearest(position);
        return Math.Min(spot.Along, city.Network.Roads[spot.Road].Length - spot.Along) * position.MetresPerUnit;
    }
}
