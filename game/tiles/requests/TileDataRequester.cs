using System.Collections;

namespace Streethaul.Tiles;

public delegate void OnTileDataFetched(byte[] bytes, int column, int row);
public delegate void OnTileDataProcessed(string[] tileIDs, eTileRoutine routine, Action? onComplete);
public delegate void OnAllTileDataProcessed(GameTileID[] tileIDs, eTileRoutine routine);
public delegate void OnTileDataPostProcessed(string[] tileIDs, eTileRoutine routine);
public delegate void OnTileDataFetchingFailed(int column, int row);

/// <summary>
/// Loads map tiles by their column and row: fetches their map data, builds them, and stores them in <see cref="TileData"/>.
/// </summary>
public sealed class TileDataRequester : Singleton<TileDataRequester>
{
    readonly HashSet<string> pendingTileRequests = [];

    public TileConfiguration tileConfiguration = new();

    /// <summary>
    /// The tile for <see cref="RequestManualTile"/>: if <c>useLonLat</c> is true, by latitude and longitude, otherwise by column and row.
    /// </summary>
    public bool useLonLat = true;
    public float latitude = 51.172455f, longitude = 71.422119f;
    public int manualCanonicalTileId_X, manualCanonicalTileId_Y;

    public bool useCooldown, onCooldown;

    /// <summary>Time between two requests in seconds of game time.</summary>
    public float fetchingCooldown = 1.5f;

    public TileDataRequester() => dontDestroy = true;

    protected override void Wake()
    {
        base.Wake();
        MainThreadDispatcher.Ensure(Object);
    }

    // ---- events ----

    public event OnTileDataFetched? TileDataFetched;
    public event OnTileDataFetchingFailed? TileDataFetchingFailed;

    /// <summary>Raised when tiles are ready to be shown.</summary>
    public static event OnTileDataProcessed TileDataProcessed
    {
        add => TileListeners.Current.Processed += value;
        remove => TileListeners.Current.Processed -= value;
    }

    public static event OnAllTileDataProcessed allTileDataProcessed
    {
        add => TileListeners.Current.AllProcessed += value;
        remove => TileListeners.Current.AllProcessed -= value;
    }

    /// <summary>Raised when the objects beside roads and on walls have been added to tiles.</summary>
    public static event OnTileDataPostProcessed TileDataPostProcessed
    {
        add => TileListeners.Current.PostProcessed += value;
        remove => TileListeners.Current.PostProcessed -= value;
    }

    /// <summary>If a listener fails, the tile fails with it. A failure of those below is only logged.</summary>
    internal void RaiseFetched(byte[] bytes, int column, int row) => TileDataFetched?.Invoke(bytes, column, row);

    internal void RaiseFailed(int column, int row) => TileListeners.Tell(TileDataFetchingFailed, listener => listener(column, row));
    internal void RaiseProcessed(string identifier, eTileRoutine routine) =>
        TileListeners.Tell(TileListeners.Current.Processed, listener => listener([identifier], routine, null));

    internal void RaisePostProcessed(string identifier, eTileRoutine routine) =>
        TileListeners.Tell(TileListeners.Current.PostProcessed, listener => listener([identifier], routine));

    // ---- one tile ----

    public bool RequestTile(GameTileID id, eTileRoutine routine, Action<string>? onComplete = null, Action<string>? onFailed = null) =>
        RequestTile(id.X, id.Y, routine, onComplete, onFailed);

    /// <summary>
    /// Returns false without a request if the tile is already stored or requested, or during the cooldown. To find out whether the tile was
    /// loaded, look it up in <see cref="TileData"/>: after some failures, both callbacks are called.
    /// </summary>
    public bool RequestTile(
        int column,
        int row,
        eTileRoutine routine,
        Action<string>? onComplete = null,
        Action<string>? onFailed = null) =>
        !(useCooldown && onCooldown) && RequestTileAtOnce(column, row, routine, onComplete, onFailed);

    /// <summary>
    /// Like <see cref="RequestTile(int, int, eTileRoutine, Action{string}?, Action{string}?)"/>, but also works during the cooldown. A new
    /// cooldown begins.
    /// </summary>
    public bool RequestTileAtOnce(
        int column,
        int row,
        eTileRoutine routine,
        Action<string>? onComplete = null,
        Action<string>? onFailed = null)
    {
        var identifier = TileData.GetIdentifier(column, row);
        if (TileData.Instance.HasTile(identifier))
            return false;
        lock (pendingTileRequests)
            if (!pendingTileRequests.Add(identifier))
                return false;
        if (useCooldown)
        {
            StopRoutine(coolDown);
            coolDown = StartRoutine(CoolDown());
        }
        StartRoutine(new TileRequest(this, column, row, routine, onComplete, onFailed).Run());
        return true;
    }

    Routine? coolDown;

    IEnumerator CoolDown()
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

    public bool HasPendingRequests
    {
        get
        {
            lock (pendingTileRequests)
                return pendingTileRequests.Count > 0;
        }
    }

    public bool HasPendingRequest(string identifier)
    {
        lock (pendingTileRequests)
            return pendingTileRequests.Contains(identifier);
    }

    internal void NoLongerPending(string identifier)
    {
        lock (pendingTileRequests)
            pendingTileRequests.Remove(identifier);
    }

    /// <summary>Requests the tile that is set in the fields, even if it is already stored.</summary>
    public void RequestManualTile(eTileRoutine routine)
    {
        if (useLonLat)
            (manualCanonicalTileId_X, manualCanonicalTileId_Y) = VectorTiles.WebMercator.TileAt(latitude, longitude);
        StartRoutine(new TileRequest(this, manualCanonicalTileId_X, manualCanonicalTileId_Y, routine, null, null).Run());
    }

    // ---- many tiles, one after another ----

    public void RequestTiles(GameTileID[] tileIDs, eTileRoutine routine, Action? onComplete = null) =>
        StartRoutine(RequestAll(tileIDs, routine, onComplete));

    IEnumerator RequestAll(GameTileID[] tileIDs, eTileRoutine routine, Action? onComplete)
    {
        var timesCleared = TileData.Instance.TimesCleared;
        foreach (var id in tileIDs)
            if (TileData.Instance.TimesCleared == timesCleared && !TileData.Instance.HasTile(id))
                yield return new PlainTileRequest(id.X, id.Y, TileRoutineOperations.GetRoutineData(routine), tileConfiguration).Run();
        TileListeners.Tell(TileListeners.Current.AllProcessed, listener => listener(tileIDs, routine));
        onComplete?.Invoke();
    }
}
