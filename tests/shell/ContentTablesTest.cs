/*
 * Checks the game's own tables of levels, jobs, trucks and cargoes for gaps and poor balance. The
 * constructor connects the servers, adds the tables to a fresh host and loads a scene with Game,
 * and the tests then read both the GameAssets service and static lookups such as
 * MissionData.LookupByLevel. Nothing is played: each test walks through the tables, and most
 * failure messages name the level, place or cargo that breaks a rule. Whoever adds a job, level or
 * trailer must keep these rules.
 */
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Shell;
using Xunit;

namespace Streethaul.Tests.Shell;

public sealed class ContentTablesTest : IDisposable
{
    /// <summary>
    /// xUnit creates the class anew for each test, so each one gets its own host, which Dispose
    /// ends.
    /// </summary>
    readonly Host host = new();
    readonly GameAssets assets;

    public ContentTablesTest()
    {
        App.Servers.Connect(host);
        GameTables.AddTo(host);
        // The service can be fetched only after AddTo; the static lookups are read later still,
        // once the scene with Game is loaded.
        assets = host.Service<GameAssets>()!;
        host.Load("Shell", static s => s.Create("Game").Add<Game>());
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void Every_garage_has_jobs_for_every_level_and_no_job_skips_a_level()
    {
        var levels = assets.levelData.Items;
        // Levels must run 1, 2, 3 and so on in table order. The code below relies on it when it
        // uses a level as a lookup key and the count as the highest level.
        Assert.Equal(Enumerable.Range(1, levels.Count), levels.Select(l => l.Level));
        foreach (var level in levels)
        {
            var open = MissionData.LookupByLevel[level.Level];
            foreach (var place in assets.locationData.Items.Select(l => l.location))
            {
                var offers = open.Where(m => PlayerMissionOperations.Mission_IsAvailableInLocation(m, place)).ToList();
                Assert.True(offers.Count >= 6, $"Level {level.Level} has only {offers.Count} jobs in {place}.");
                Assert.True(
                    offers.Select(m => m.cargoType).Distinct().Count() >= 3,
                    $"Level {level.Level} always has the same cargo in {place}.");
                for (var first = 0; first < offers.Count; first++)
                {
                    // Takes three neighbouring offers and wraps around at the end: with six
                    // offers, first = 5 looks at offers 5, 0 and 1. At level 7, each such group
                    // needs a job of level 5 or higher.
                    var best = offers.Concat(offers).Skip(first).Take(3).Max(m => m.playerLevelRequirement);
                    Assert.True(best >= level.Level - 2, $"Level {level.Level} may be offered nothing above level {best} in {place}.");
                }
                // Applies from level 6 on. At level 7 a job counts from requirement 4, since 2 * 4
                // >= 7, and of six offers at least four must count because half isn't enough.
                Assert.True(
                    level.Level < 6 || offers.Count(m => 2 * m.playerLevelRequirement >= level.Level) > offers.Count / 2,
                    $"Level {level.Level} is mostly offered jobs for beginners in {place}.");
                Assert.True(
                    offers.Exists(m => m.playerLevelRequirement == level.Level),
                    $"Level {level.Level} brings no new job in {place}.");
            }
            // The two highest levels have no level after the next, so nothing can be skipped
            // there.
            if (LevelData.Level_GetDefinition(level.Level + 2) is not { } afterNext)
                continue;
            // If one job brought two levels, the player would only get the reward for the second.
            foreach (var job in open)
                Assert.True(Xp(job) <= afterNext.RequiredXP, $"{job} skips a level.");
        }
    }

    [Fact]
    public void A_minute_of_the_later_jobs_pays_clearly_more()
    {
        // The time allowed for a job grows with the length of the drive, so it is used instead of the real duration.
        static float PerMinute(IEnumerable<MissionDefinition> jobs, eReward kind) =>
            60 * jobs.Average(m => m.Rewards.Single(r => r.type == kind).value / (float)m.secondsToComplete);
        // The rate is the mean of the single jobs' rates: 300 XP in 600 seconds count as 30 a
        // minute. Single throws if a job lacks this kind of reward or has it twice, and Average
        // throws if a level has no jobs.
        foreach (var kind in new[] { eReward.XP, eReward.Cash })
        {
            var first = PerMinute(MissionData.LookupByLevel[1], kind);
            var before = first;
            // Level 3 is compared with the jobs open at level 1, and each later level with the one
            // before it. Jobs that require level 2 get no comparison of their own.
            for (var level = 3; level <= assets.levelData.Items.Count; level++)
            {
                var now = PerMinute(assets.missionData.Items.Where(m => m.playerLevelRequirement == level), kind);
                Assert.True(now > before, $"The jobs of level {level} pay less {kind} than those before.");
                before = now;
            }
            // By now this holds the rate of the highest level, which must be two to four times
            // that of the start.
            Assert.InRange(before / first, 2, 4);
        }
    }

    [Fact]
    public void The_first_job_opens_the_wash_a_paint_and_another_city()
    {
        var second = LevelData.Level_GetDefinition(2)!;
        // The test job is looked up by its id and held to the same minimum, so whichever of these
        // jobs comes first reaches level 2.
        foreach (var job in MissionData.LookupByLevel[1].Append(MissionData.Mission_GetDefinition(PlayerMissionOperations.TestMissionId)!))
            Assert.True(Xp(job) >= second.RequiredXP, $"{job} gives too little XP.");
        foreach (var kind in new[] { eReward.GarageOperationUnlock, eReward.Paint, eReward.Location })
            Assert.Contains(second.Rewards, r => r.type == kind);
    }

    [Fact]
    public void All_parts_of_the_trucks_exist()
    {
        Assert.True(GameAssetsValidation.ValidateTrucks(assets.truckData.Items, assets.truckPartData.Items, out var error), error);
        Assert.NotNull(TruckData.Truck_GetDefinition(1));
    }

    [Fact]
    public void Every_cargo_has_a_trailer_a_picture_a_name_a_color_and_a_job()
    {
        // Collects the gaps of all cargoes before the assertion, so one run shows the whole list.
        // Count is left out because it is no cargo.
        var lacks = Enum.GetValues<eCargoType>().Where(c => c != eCargoType.Count).SelectMany(LacksOf).ToList();
        Assert.True(lacks.Count == 0, string.Join('\n', lacks));
    }

    /// <summary>Lists everything that a cargo lacks and where to add it, as a checklist for new trailers.</summary>
    IEnumerable<string> LacksOf(eCargoType cargo)
    {
        if (!Trailers.ByCargo.ContainsKey(cargo))
            yield return $"{cargo} has no trailer in Trailers.ByCargo; its model goes into TrailerModels.";
        if (TextureData.Texture_GetCargoSprite(cargo) is null)
            yield return $"{cargo} has no picture among the cargoIcons in ScreenRecords.";
        if (!GameLocalization.cargoTypeNameLookup.ContainsKey(cargo))
            yield return $"{cargo} has no name in GameLocalization.";
        if (!GameColorData.cargoTypeUILookup.ContainsKey(cargo))
            yield return $"{cargo} has no color in GameColorData.";
        if (!assets.missionData.Items.Any(job => job.cargoType == cargo))
            yield return $"{cargo} has no job in MissionTable.";
    }

    static int Xp(MissionDefinition job) => job.Rewards.Single(r => r.type == eReward.XP).value;
}
