using System.Collections;

namespace Streethaul.Shell;

/// <summary>
/// Loads every tile of the job, several at once. If one is missing, the game returns to the garage, because
/// the truck would fall through the hole in the ground.
/// </summary>
public sealed class RequestAllMissionTilesConcurrently : PreSimulationBehavior
{
    public override void Run(Action onComplete) => StartRoutine(Get(onComplete));

    /// <summary>
    /// First waits while the validation of new jobs uses a tile, because the validation then removes that tile, even if the drive needs it.
    /// </summary>
    IEnumerator Get(Action onComplete)
    {
        while (Game.Instance.Player.playerCacheData.missionValidationHoldsTile)
            yield return null;
        var tiles = Game.Instance.Player.playerCacheData.allRouteTileIDs;
        ProcessQueueTileDataRequester.Instance.RequestTiles(tiles, eTileRoutine.HighlightedFeaturesVisualization, () =>
        {
            if (tiles.Length > 0 && Array.TrueForAll(tiles, static t => TileData.Instance.IsTileReady(t.GetIdentifier())))
                onComplete();
            else
                GiveUp();
        });
    }

    static void GiveUp()
    {
        TileData.Instance.ClearTileData();
        NoDrive.ReturnToGarage(NoDrive.NoMap);
    }
}

/// <summary>Shows every tile of the job in the scene.</summary>
public sealed class VisualizeAllMissionTiles : PreSimulationBehavior
{
    public override void Run(Action onComplete)
    {
        var tiles = Game.Instance.Player.playerCacheData.allRouteTileIDs;
        if (VisualizationManager.instance is { } picture)
            picture.Visualize(Array.ConvertAll(tiles, t => t.GetIdentifier()), eTileRoutine.HighlightedFeaturesVisualization, onComplete);
        else
            onComplete();
    }
}
