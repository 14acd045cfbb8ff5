using System.Collections;

namespace Streethaul.Shell;

/// <summary>Gets every tile of the job, one after another.</summary>
public sealed class RequestAllMissionTilesSequentially : PreSimulationBehavior
{
    public override void Run(Action onComplete) =>
        TileDataRequester.Instance.RequestTiles(
            Game.Instance.Player.playerCacheData.allRouteTileIDs,
            eTileRoutine.HighlightedFeaturesVisualization,
            onComplete);
}

/// <summary>
/// Gets every tile of the job, several at once. The truck would fall through the hole that a missing one leaves: then it stays
/// in the garage.
/// </summary>
public sealed class RequestAllMissionTilesConcurrently : PreSimulationBehavior
{
    public override void Run(Action onComplete) => StartRoutine(Get(onComplete));

    /// <summary>New jobs may still be looking for their streets: they would throw away a tile that both want.</summary>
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
        NoDrive.GoBack(NoDrive.NoMap);
    }
}

/// <summary>Builds every tile of the job into the scene.</summary>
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
