namespace Streethaul.Shell;

/// <summary>Loads every tile of the job, one after another.</summary>
public sealed class RequestAllMissionTilesSequentially : PreSimulationBehavior
{
    public override void Run(Action onComplete) =>
        TileDataRequester.Instance.RequestTiles(
            Game.Instance.Player.playerCacheData.allRouteTileIDs,
            eTileRoutine.HighlightedFeaturesVisualization,
            onComplete);
}
