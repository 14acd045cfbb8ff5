using System.Collections;
using Streethaul.VectorTiles;

namespace Streethaul.Shell;

/// <summary>Shows a place of the map without a job. The objects below this one are switched on when the first tile is there.</summary>
public sealed class PlaceSimulation : SceneComponent
{
    /// <summary>Whether to show the tile that is set on the requester, instead of the player's location.</summary>
    public bool debug_runSimulation = true;

    public event Action? onSimulationStart, onFreeRoamStart;

    SimpleTileDataRequester? requester;

    protected override void TurnedOn()
    {
        requester = SimpleTileDataRequester.Instance;
        requester.TileDataParsed += Begin;
    }

    protected override void TurnedOff() => requester!.TileDataParsed -= Begin;

    protected override void FirstFrame()
    {
        if (debug_runSimulation)
            StartRoutine(RequestManualTile());
        else
        {
            onFreeRoamStart?.Invoke();
            StartWorldSimulation();
        }
    }

    IEnumerator RequestManualTile()
    {
        yield return null;
        requester!.RequestManualTile();
    }

    public void StartWorldSimulation()
    {
        var data = Game.Instance.Player.missionData;
        var (column, row) = WebMercator.TileAt(data.startingLatitude, data.startingLongitude);
        requester!.RequestTile(column, row);
    }

    void Begin(string identifier) => StartRoutine(Show(identifier));

    IEnumerator Show(string identifier)
    {
        VisualizationManager.instance?.Visualize([identifier], eTileRoutine.StandardVisualization, null);
        foreach (var child in Transform.Children)
            child.Object.SetActive(true);
        yield return null;
        onSimulationStart?.Invoke();
    }
}
