/*
 * Requests a block of map tiles from a start coordinate and shows them once their data is
 * processed. StartWorldSimulation only sends the request; the TileDataProcessed event brings the
 * identifiers back, and the Begin routine then visualizes them, activates the child objects and
 * raises onSimulationStart a frame later. The component hears that event only while it is turned
 * on.
 */
using System.Collections;

namespace Streethaul.Driving;

/// <summary>Shows a rectangle of map tiles east and north of a place, for looking at a whole district.</summary>
public sealed class PlanningSimulation : SceneComponent
{
    /// <summary>Tiles.</summary>
    public int mapWidth = 20, mapHeight = 10;
    public float startLatitude, startLongitude;

    /// <summary>Waits for <see cref="StartWorldSimulation"/>.</summary>
    public bool debug_runSimulation = true;
    public event Action? onSimulationStart;

    protected override void FirstFrame()
    {
        if (!debug_runSimulation) StartWorldSimulation();
    }

    protected override void TurnedOn() => TileDataRequester.TileDataProcessed += OnTileDataParsed;
    protected override void TurnedOff() => TileDataRequester.TileDataProcessed -= OnTileDataParsed;

    public void StartWorldSimulation()
    {
        var (column, row) = Streethaul.VectorTiles.WebMercator.TileAt(startLatitude, startLongitude);
        var tiles = new List<GameTileID>();
        // Rows count from north to south, so subtracting goes north: 20 by 10 gives columns up to
        // column + 19 and rows down to row - 9, 200 tiles in all.
        for (var i = 0; i < mapWidth; i++)
            for (var j = 0; j < mapHeight; j++) tiles.Add(new(MappingConstants.ZOOM_LEVEL, column + i, row - j));
        TileDataRequester.Instance.RequestTiles([.. tiles], eTileRoutine.StandardVisualization);
    }

    void OnTileDataParsed(string[] tileIDs, eTileRoutine routine, Action? onComplete) => StartRoutine(Begin(tileIDs));

    IEnumerator Begin(string[] tileIDs)
    {
        VisualizationManager.instance?.Visualize(tileIDs, eTileRoutine.StandardVisualization, null);
        foreach (var child in Transform.Children) child.Object.SetActive(true);
        yield return null;
        onSimulationStart?.Invoke();
    }
}
