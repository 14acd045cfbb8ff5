using System.Collections;

namespace Streethaul.Driving;

/// <summary>Shows a whole district: a rectangle of map tiles that extends east and north of a start point.</summary>
public sealed class PlanningSimulation : SceneComponent
{
    public int mapWidth = 20, mapHeight = 10; // tiles
    public float startLatitude, startLongitude;

    /// <summary>If true, nothing is loaded until <see cref="StartWorldSimulation"/> is called.</summary>
    public bool debug_runSimulation = true;
    public event Action? onSimulationStart;

    ConcurrentTileDataRequester requester = null!;

    protected override void FirstFrame()
    {
        if (!debug_runSimulation)
            StartWorldSimulation();
    }

    protected override void TurnedOn()
    {
        requester = ConcurrentTileDataRequester.Instance;
        requester.TileDataParsed += OnTileDataParsed;
    }

    protected override void TurnedOff() => requester.TileDataParsed -= OnTileDataParsed;

    public void StartWorldSimulation()
    {
        var (column, row) = Streethaul.VectorTiles.WebMercator.TileAt(startLatitude, startLongitude);
        for (var i = 0; i < mapWidth; i++)
            for (var j = 0; j < mapHeight; j++)
                ConcurrentTileDataRequester.Instance.TryRequest(column + i, row - j);
    }

    /// <summary>The requester shows the tile. This method only activates the objects below this component's object.</summary>
    void OnTileDataParsed(string tileID) => StartRoutine(Begin());

    IEnumerator Begin()
    {
        foreach (var child in Transform.Children)
            child.Object.SetActive(true);
        yield return null;
        onSimulationStart?.Invoke();
    }
}
