using System.Collections;

namespace Streethaul.Visual;

/// <summary>Loads one tile at a time, with the features that are needed for a plan of the city.</summary>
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
        if (isBusy || TileData.Instance.HasTile(TileData.GetIdentifier(column, row)))
            return;
        Begin(column, row, static request => request.Run(), onComplete);
        Log.Info($"[TileDataRequester] Requesting tile: {TileData.GetIdentifier(column, row)}");
    }

    /// <summary>Builds a tile from map data that the caller has.</summary>
    public void TranslateTileData(byte[] bytes, int column, int row, Action<string>? onComplete) =>
        Begin(column, row, request => request.Translate(bytes), onComplete);

    void Begin(int column, int row, Func<PlainTileRequest, IEnumerator> run, Action<string>? onComplete)
    {
        isBusy = true;
        StartRoutine(Finish(new PlainTileRequest(column, row, plan, tileConfiguration) { HasAllSlots = true }, run, onComplete));
    }

    IEnumerator Finish(PlainTileRequest request, Func<PlainTileRequest, IEnumerator> run, Action<string>? onComplete)
    {
        try
        {
            yield return run(request);
        }
        finally
        {
            // The routine is stopped when the requester is switched off.
            isBusy = false;
        }
        if (request.Failure is null)
            onComplete?.Invoke(request.Identifier);
    }
}

/// <summary>
/// Distributes tile requests among several requesters, and shows the loaded tiles. If all requesters are busy, requests are queued.
/// </summary>
public sealed class ConcurrentTileDataRequester : Singleton<ConcurrentTileDataRequester>
{
    const float DrainPeriod = 0.1f;

    public TileDataRequesterInstance[] requesterInstances = [];

    // ---- the tile that RequestManualTile requests ----

    public int manualCanonicalTileId_X; // column
    public int manualCanonicalTileId_Y; // row

    readonly List<(int Column, int Row)> pendingTiles = [];
    float t; // seconds since the last look at the queue

    public event OnTileDataParsed? TileDataParsed;

    public void TryRequest(int column, int row)
    {
        if (!RequestTile(column, row))
            pendingTiles.Add((column, row));
    }

    /// <summary>Returns false if all requesters are busy.</summary>
    public bool RequestTile(int column, int row)
    {
        if (Array.Find(requesterInstances, static r => r is { isBusy: false }) is not { } free)
            return false;
        free.RequestTile(column, row, VisualizeTile);
        return true;
    }

    /// <summary>Does nothing if all requesters are busy.</summary>
    public void RequestManualTile() => RequestTile(manualCanonicalTileId_X, manualCanonicalTileId_Y);

    void VisualizeTile(string identifier)
    {
        TileListeners.Tell(TileDataParsed, listener => listener(identifier));
        VisualizationManager.instance?.Visualize([identifier], eTileRoutine.StandardVisualization, null);
    }

    protected override void EachFrame()
    {
        t += Host.Time.Delta;
        if (t < DrainPeriod)
            return;
        t = 0;
        if (pendingTiles is [var (column, row), ..] && RequestTile(column, row))
            pendingTiles.RemoveAt(0);
    }
}
