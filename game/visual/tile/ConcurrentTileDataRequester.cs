/*
 * Loads map tiles through a fixed set of requesters, each handling one tile at a time.
 * ConcurrentTileDataRequester gives a request to the first free requester or queues it, and looks
 * at the queue every 0.1 seconds. When a tile has loaded without failure, the requester calls back
 * to VisualizeTile, which tells the listeners and then has the tile shown. The isBusy flags link
 * both classes: they decide who gets the next tile.
 */
using System.Collections;

namespace Streethaul.Visual;

/// <summary>Gets one tile at a time with what a plan of the city needs.</summary>
public sealed class TileDataRequesterInstance : SceneComponent
{
    static readonly TileRoutine plan = new(eTileRoutine.StandardVisualization,
        [
            new LineMapping(Line.RawSlot),
            new GrassLandcoverMapping(GrassPolygon.Slot),
            new ForestLandcoverMapping(ForestPolygon.Slot),
            new FarmlandLandcoverMapping(FarmlandPolygon.Slot),
            new IndustrialLanduseMapping(IndustrialLandusePolygon.Slot),
            new ResidentialLanduseMapping(ResidentialLandusePolygon.Slot),
            new LakeMapping(LakePolygon.Slot),
            new RiverMapping(RiverPolygon.Slot),
        ],
        new Dictionary<int, IProcessing[]> { [0] = [new TileRoadNames()] }, new Dictionary<int, IProcessing[]>());

    public TileConfiguration tileConfiguration = new();
    public bool isBusy;

    protected override void Wake() => MainThreadDispatcher.Ensure(Object);

    public void RequestTile(int column, int row, Action<string>? onComplete)
    {
        // Returns without calling onComplete, also when the tile is already there.
        if (isBusy || TileData.Instance.HasTile(TileData.GetIdentifier(column, row)))
            return;
        // Set before the routine starts, so another request in the same frame goes to a different
        // requester.
        isBusy = true;
        StartRoutine(RequestTileRoutine(column, row, onComplete));
    }

    IEnumerator RequestTileRoutine(int column, int row, Action<string>? onComplete)
    {
        var request = new PlainTileRequest(column, row, plan, tileConfiguration);
        yield return request.Run();
        // Freed before the callback, so a listener that asks for another tile can get this
        // requester.
        isBusy = false;
        if (request.Failure is null)
            onComplete?.Invoke(request.Identifier);
    }
}

/// <summary>Spreads requests over several requesters and has their tiles shown. Requests that find none free wait in a row.</summary>
public sealed class ConcurrentTileDataRequester : Singleton<ConcurrentTileDataRequester>
{
    const float DrainPeriod = 0.1f;

    public TileDataRequesterInstance[] requesterInstances = [];

    /// <summary>Column and row for <see cref="RequestManualTile"/>.</summary>
    public int manualCanonicalTileId_X, manualCanonicalTileId_Y;
    readonly List<(int Column, int Row)> pendingTiles = [];
    float t;

    public event OnTileDataParsed? TileDataParsed;

    /// <summary>
    /// Tries at once even if others wait, so a new request can overtake the queue.
    /// </summary>
    public void TryRequest(int column, int row)
    {
        if (!RequestTile(column, row))
            pendingTiles.Add((column, row));
    }

    /// <summary>False when all are busy.</summary>
    public bool RequestTile(int column, int row)
    {
        if (Array.Find(requesterInstances, static r => !r.isBusy) is not { } free)
            return false;
        // A tile that is already loaded counts as accepted too: the requester stays free and
        // nothing is shown again.
        free.RequestTile(column, row, VisualizeTile);
        return true;
    }

    /// <summary>Does nothing when all are busy.</summary>
    public void RequestManualTile() => RequestTile(manualCanonicalTileId_X, manualCanonicalTileId_Y);

    void VisualizeTile(string identifier)
    {
        TileDataParsed?.Invoke(identifier);
        VisualizationManager.instance?.Visualize([identifier], eTileRoutine.StandardVisualization, null);
    }

    protected override void EachFrame()
    {
        t += Host.Time.Delta;
        if (t < DrainPeriod)
            return;
        // Starts from zero again, so one long frame leads to one look at the queue, not several.
        t = 0;
        // The oldest entry leaves the queue only once a requester has accepted it, at most one per
        // look.
        if (pendingTiles is [var (column, row), ..] && RequestTile(column, row))
            pendingTiles.RemoveAt(0);
    }
}
