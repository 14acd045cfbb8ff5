using System.Collections;

namespace Streethaul.Shell;

/// <summary>Turns jobs that are only a kind and three tiles into playable ones, in the background of the garage.</summary>
public sealed class PlayerServerOperations(Player player)
{
    PlayerCacheData Cache => player.playerCacheData;
    static ServiceAnswers Answers => ServiceAnswers.Current;

    /// <summary>A call while it runs is remembered and served by one more run.</summary>
    public void Server_ValidateMissions(bool revalidateAll)
    {
        if (Cache.missionValidationRunning)
        {
            Cache.missionValidationRerunPending = true;
            return;
        }
        Cache.missionValidationRunning = true;
        Game.Instance.helperOperations.Run(ValidateMissionTiles(player.missionData.availableMissions, revalidateAll));
    }

    /// <summary>The list may change meanwhile: it is read as it stands.</summary>
    public IEnumerator ValidateMissionTiles(List<Mission> missions, bool revalidateAll)
    {
        try
        {
            Answers.Forget();
            TileDataRequester.Instance.useCooldown = false;
            for (var i = 0; i < missions.Count && !Answers.IsOneMissing; i++)
                if (revalidateAll || !missions[i].IsValidated)
                    yield return new MissionValidation(player, missions[i]).Run();
        }
        finally
        {
            TileDataRequester.Instance.useCooldown = true;
            Cache.missionValidationRunning = false;
        }
        if (Cache.missionValidationRerunPending)
        {
            Cache.missionValidationRerunPending = false;
            Server_ValidateMissions(false);
        }
        else
            Server_ExplainMissingJobs();
    }

    /// <summary>An empty list of jobs would leave the player guessing.</summary>
    public void Server_ExplainMissingJobs()
    {
        if (Cache.missionValidationRunning || player.Missions.Mission_CountValid() > 0)
            return;
        if (Answers.IsOneMissing)
            Game.Instance.Alert(NoDrive.NoService);
        else if (Answers.AreUseless)
            Game.Instance.Alert(NoDrive.UselessService);
    }

    /// <summary>For whoever opens the list of jobs: one lost answer isn't to cost him two hours.</summary>
    public void Server_ResumeSearch()
    {
        if (Answers.IsOneMissing && !Cache.missionValidationRunning)
            Server_ValidateMissions(false);
        else
            Server_ExplainMissingJobs();
    }

    // ---- a job's tiles with its streets highlighted, for looking at ----

    public const string HighlightedJob = "testMission-highlightcheck";

    public void Server_AssessMissionRoads()
    {
        if (!Cache.missionRoadValidationRunning)
            Highlight(player.missionData.availableMissions, overrideIndex: 0);
    }

    public void Server_TestMissionHighlightRoutineTest()
    {
        if (!Game.Instance.saveLoadOperations.LoadMissionFromResources(HighlightedJob, out var stored))
            return;
        stored!.Id = PlayerMissionOperations.TestMissionId;
        Highlight([stored], overrideIndex: -1);
    }

    void Highlight(List<Mission> missions, int overrideIndex)
    {
        Cache.missionRoadValidationRunning = true;
        TileDataRequester.Instance.useCooldown = false;
        Game.Instance.helperOperations.Run(ValidateMissionRoads(missions, overrideIndex));
    }

    /// <param name="overrideIndex">-1 for all of them.</param>
    public IEnumerator ValidateMissionRoads(List<Mission> missions, int overrideIndex)
    {
        try
        {
            for (var i = 0; i < missions.Count; i++)
                if (overrideIndex == -1 || overrideIndex == i)
                    yield return HighlightTilesOf(missions[i]);
        }
        finally
        {
            TileDataRequester.Instance.useCooldown = true;
            Cache.missionRoadValidationRunning = false;
        }
    }

    static IEnumerator HighlightTilesOf(Mission mission)
    {
        MissionPrepare.ShareRoutes(mission);
        foreach (var tile in mission.allRouteTileIDs ?? [])
        {
            var isOver = false;
            if (!TileDataRequester.Instance.RequestTile(
                    tile,
                    eTileRoutine.HighlightedFeaturesVisualization,
                    _ => isOver = true,
                    _ => isOver = true))
                continue;
            while (!isOver)
                yield return null;
        }
    }
}
