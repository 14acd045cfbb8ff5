using System.Collections;

namespace Streethaul.Tiles;

public delegate void OnTileDataParsed(string identifier);

/// <summary>
/// Loads single tiles with only their streets and land use, to look at a place without a mission. There is a cooldown between two requests.
/// </summary>
public sealed class SimpleTileDataRequester : Singleton<SimpleTileDataRequester>
{
    static readonly TileRoutine streetsAndLanduse = new(eTileRoutine.StandardVisualization,
        [
            new LineMapping(Line.RawSlot), new IndustrialLanduseMapping(IndustrialLandusePolygon.Slot),
            new ResidentialLanduseMapping(ResidentialLandusePolygon.Slot),
        ],
        new Dictionary<int, IProcessing[]> { [0] = [new TileRoadNames()] }, new Dictionary<int, IProcessing[]>());

    public TileConfiguration tileConfiguration = new();

    /// <summary>Whether worker tasks build the tile. Otherwise the main thread builds it in a single frame.</summary>
    public bool threadPerMapping;

    /// <summary>
    /// The tile for <see cref="RequestManualTile"/>: if <c>useLonLat</c> is true, by latitude and longitude, otherwise by column and row.
    /// </summary>
    public bool useLonLat = true;
    public float latitude = 51.172455f, longitude = 71.422119f;
    public int manualCanonicalTileId_X, manualCanonicalTileId_Y;

    /// <summary>Time between two requests in seconds of game time.</summary>
    public float fetchingCooldown = 1.5f;
    public bool onCooldown;

    public event OnTileDataParsed? TileDataParsed;
    public event OnTileDataFetched? TileDataFetched;
    public event OnTileDataFetchingFailed? TileDataFetchingFailed;

    protected override void Wake()
    {
        base.Wake();
        MainThreadDispatcher.Ensure(Object);
    }

    public void RequestTile(int column, int row)
    {
        if (onCooldown || TileData.Instance.HasTile(TileData.GetIdentifier(column, row)))
            return;
        StartRoutine(FetchingCooldown());
        StartRoutine(RequestTileRoutine(column, row));
        Log.Info($"[TileDataRequester] Requesting tile: {TileData.GetIdentifier(column, row)}");
    }

    public void RequestManualTile()
    {
        if (useLonLat)
            (manualCanonicalTileId_X, manualCanonicalTileId_Y) = VectorTiles.WebMercator.TileAt(latitude, longitude);
        StartRoutine(RequestTileRoutine(manualCanonicalTileId_X, manualCanonicalTileId_Y));
    }

    IEnumerator FetchingCooldown()
    {
        onCooldown = true;
        try
        {
            yield return new WaitSeconds(fetchingCooldown);
        }
        finally
        {
            // The routine is stopped when the requester is switched off.
            onCooldown = false;
        }
    }

    public IEnumerator RequestTileRoutine(int column, int row, Action<string>? onComplete = null)
    {
        var request = Request(column, row, threadPerMapping);
        yield return request.Run(bytes => TileDataFetched?.Invoke(bytes, column, row), () => TileDataParsed?.Invoke(request.Identifier));
        End(request, column, row, onComplete);
    }

    /// <summary>Builds a tile from map data that the caller has.</summary>
    public void TranslateTileData(byte[] bytes, int column, int row, bool useThreads, Action<string>? onComplete = null)
    {
        var request = Request(column, row, useThreads);
        StartRoutine(Translate());

        IEnumerator Translate()
        {
            yield return request.Translate(bytes, () => TileDataParsed?.Invoke(request.Identifier));
            End(request, column, row, onComplete);
        }
    }

    PlainTileRequest Request(int column, int row, bool usesWorkers) =>
        new(column, row, streetsAndLanduse, tileConfiguration) { UsesWorkers = usesWorkers, HasAllSlots = true };

    void End(PlainTileRequest request, int column, int row, Action<string>? onComplete)
    {
        if (request.Failure is null)
            onComplete?.Invoke(request.Identifier);
        else
            TileDataFetchingFailed?.Invoke(column, row);
    }
}
