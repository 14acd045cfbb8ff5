using System.Collections;

namespace Streethaul.Shell;

/// <summary>Turns jobs that are only a kind and three tiles into playable ones, in the background of the garage.</summary>
public sealed class PlayerServerOperations(Player player)
{
    PlayerCacheData Cache => player.playerCacheData;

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
            TileDataRequester.Instance.useCooldown = false;
            for (var i = 0; i < missions.Count; i++)
                if (revalidateAll || !missions[i].IsValidated) yield return new MissionValidation(player, missions[i]).Run();
        }
        finally
        {
            TileDataRequester.Instance.useCooldown = true;
            Cache.missionValidationRunning = false;
        }
        if (!Cache.missionValidationRerunPending) yield break;
        Cache.missionValidationRerunPending = false;
        Server_ValidateMissions(false);
    }

    /// <summary>Gets a job's tiles with its streets highlighted, for looking at.</summary>
    public void Server_AssessMissionRoads()
    {
        if (Cache.missionRoadValidationRunning || player.missionData.availableMissions is not [var first, ..]) return;
        Cache.missionRoadValidationRunning = true;
        Game.Instance.helperOperations.Run(ValidateMissionRoads(first));
    }

    IEnumerator ValidateMissionRoads(Mission mission)
    {
        MissionPrepare.ShareRoutes(mission);
        foreach (var tile in mission.allRouteTileIDs ?? [])
        {
            var isOver = false;
            if (!TileDataRequester.Instance.RequestTile(tile, eTileRoutine.HighlightedFeaturesVisualization, _ => isOver = true, _ => isOver = true)) continue;
            while (!isOver) yield return null;
        }
        Cache.missionRoadValidationRunning = false;
    }
}
