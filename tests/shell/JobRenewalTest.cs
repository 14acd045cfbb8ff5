/*
 * Tests how jobs and their rewards carry on over time: when finished jobs are replaced, how fast a
 * closed city's timer runs, and what is paid if the player quits on the result screen. The first
 * test presses the buttons of a StartedGame, the others step the small game of Hubs.
 */
using Streethaul.Shell;
using Xunit;

namespace Streethaul.Tests.Shell;

public sealed class JobRenewalTest : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("streethaul-renewal").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void New_jobs_replace_finished_ones_and_the_current_job_stays()
    {
        using var game = new StartedGame(folder);
        var jobs = game.Player.Missions;
        var data = game.Player.missionData;
        game.Until(() => !game.Player.playerCacheData.missionValidationRunning);
        game.Press("Play");
        // Finishes the jobs at indexes 1 to 3 in the order activate, complete, collect. No update
        // may be pending before any of them.
        for (var job = 1; job <= 3; job++)
        {
            Assert.False(data.missionUpdatePending);
            jobs.Mission_ActivateMission(job);
            jobs.Mission_SetActiveComplete(new MissionStats());
            jobs.Mission_CollectActive();
        }
        jobs.Mission_CheckForRefresh();
        game.Until(() => !game.Player.playerCacheData.missionValidationRunning);
        Assert.Equal(4, data.availableMissions.Count(jobs.Mission_CanPlay));

        game.Press("Jobs");
        game.Press("Job");
        game.Press("Drive");
        var taken = jobs.Mission_GetActive();
        // The timer runs out within the three seconds while a job is active. The update must then
        // only be noted as pending, and the active job must stay the very same object.
        data.refreshTimer.Value = 1;
        game.Wait(3);
        Assert.True(data.missionUpdatePending);
        Assert.Same(taken, jobs.Mission_GetActive());
    }

    [Theory]
    [InlineData(60)]
    [InlineData(600)]
    public void A_city_opens_again_on_time_at_any_frame_rate(int framesASecond)
    {
        using var host = Hubs.Start();
        var timer = Game.Instance.Player.missionData.locationChangeTimer;
        timer.Start(Game_Static.LocationChangeCooldownSeconds);
        // Either rate adds up to 60 seconds: 3600 frames of 1/60 or 36000 of 1/600. A timer that
        // lost a little in each frame would drift out of the range at the higher rate.
        for (var frame = 0; frame < 60 * framesASecond; frame++)
            host.Step(1f / framesASecond);
        Assert.InRange(timer.StartingValue - timer.Value, 58.9f, 61.1f);
    }

    [Fact]
    public void Quitting_on_the_first_result_pays_once_less_the_damage_and_the_tutorial_continues()
    {
        using (Hubs.Start(folder))
        {
            var player = Game.Instance.Player;
            player.tutorialData.currentTutorialStep = eTutorialStep.FirstCompanyLevelUp;
            player.Missions.Mission_ActivateMission(0);
            player.Missions.Mission_GetActive()!.stats.cashRewardPenalty = 70;
            // The job is completed but not collected when the host is disposed. The penalty was
            // set on the job's earlier stats and must count although new ones are passed here.
            player.Missions.Mission_SetActiveComplete(new MissionStats());
        }
        for (var start = 0; start < 2; start++)
        {
            using var host = Hubs.Start(folder);
            var player = Game.Instance.Player;
            // 1430 is 1000 for the job, less 70 for damage, plus 500 for level 2. The second start
            // shows that loading doesn't pay again.
            Assert.Equal((1430, 2, eTutorialStep.PowerWashing_Garage_1),
                (player.resourceData[0], player.levelData.Level, player.tutorialData.currentTutorialStep));
        }
    }
}
