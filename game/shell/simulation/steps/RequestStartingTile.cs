using System.Collections;
using Streethaul.VectorTiles;

namespace Streethaul.Shell;

/// <summary>Gets the tile on which the truck starts, whatever became of it before. Without it there is no drive: back to the garage.</summary>
public sealed class RequestStartingTile : PreSimulationBehavior
{
    const eTileRoutine Kind = eTileRoutine.StandardVisualization;

    bool failed;

    public override void Run(Action onComplete) => StartRoutine(Get(onComplete));

    IEnumerator Get(Action onComplete)
    {
        if (!Game.Instance.Player.Missions.Mission_HasActive())
        {
            GiveUp("There is no job to drive.");
            yield break;
        }
        while (Game.Instance.Player.playerCacheData.missionValidationHoldsTile) yield return null;
        var start = Game.Instance.Player.playerCacheData.spawnPoint;
        var (column, row) = WebMercator.TileAt(start.x, start.y);
        var identifier = TileData.GetIdentifier(column, row);
        var wasReady = TileData.Instance.IsTileReady(identifier);
        if (!wasReady) yield return WaitFor(column, row, identifier);
        // The drive begins when everything near the truck stands, and lamps and trees come last.
        while (TileData.Instance.GetTileData(identifier) is { IsFurnished: false }) yield return null;
        // What is ready already announces itself to nobody any more, so it is shown from here.
        if (wasReady) Show(identifier);
        if (failed) GiveUp("The map of this place could not be loaded.");
        else onComplete();
    }

    IEnumerator WaitFor(int column, int row, string identifier)
    {
        var requester = TileDataRequester.Instance;
        while (!TileData.Instance.IsTileReady(identifier) && !failed)
        {
            if (!requester.HasPendingRequest(identifier)) requester.RequestTile(column, row, Kind, null, _ => failed = true);
            yield return null;
        }
    }

    static void Show(string identifier)
    {
        VisualizationManager.instance?.Visualize([identifier], Kind, null);
        VisualizationManager.instance?.PostVisualize([identifier], Kind);
    }

    static void GiveUp(string reason)
    {
        Log.Error($"[Simulation] {reason}");
        Game.Instance.Player.playerCacheData.overlayAlertMessage = reason;
        Game.Instance.uiOperations.UI_ShowElement(eUIType.OverlayAlert, false);
        TruckSceneManager.Instance.FadeAndLoadScene(GameScene.Garage.ToString(), showLoadingHint: false);
    }
}
