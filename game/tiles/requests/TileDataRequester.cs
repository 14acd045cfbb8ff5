using System.Collections;

namespace Streethaul.Tiles;

public delegate void OnTileDataFetched(byte[] bytes, int column, int row);
public delegate void OnTileDataProcessed(string[] tileIDs, eTileRoutine routine, Action? onComplete);
public delegate void OnAllTileDataProcessed(GameTileID[] tileIDs, eTileRoutine routine);
public delegate void OnTileDataPostProcessed(string[] tileIDs, eTileRoutine routine);
public delegate void OnTileDataFetchingFailed(int column, int row);

/// <summary>Gets map tiles by their id: fetched, turned into features, refined and filed in the tile store.</summary>
public sealed class TileDataRequester : Singleton<TileDataRequester>
{
    readonly HashSet<string> pendingTileRequests = [];
    OnTileDataProcessed? processed;
    OnAllTileDataProcessed? allProcessed;
    OnTileDataPostProcessed? postProcessed;

    public TileConfiguration tileConfiguration = new();

    /// <summary>For the tile that is requested by hand: by place, or else by column and row.</summary>
    public bool useLonLat = true;
    public float latitude = 51.172455f, longitude = 71.422119f;
    public int manualCanonicalTileId_X, manualCanonicalTileId_Y;

    public bool useCooldown, onCooldown;

    /// <summary>Seconds of game time.</summary>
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

    /// <summary>Tiles are ready to be shown.</summary>
    public static event OnTileDataProcessed TileDataProcessed
    {
        add => Instance.processed += value;
        remove => Instance.processed -= value;
    }

    public static event OnAllTileDataProcessed allTileDataProcessed
    {
        add => Instance.allProcessed += value;
        remove => Instance.allProcessed -= value;
    }

    /// <summary>Tiles have got what stands beside their roads and on their walls.</summary>
    public static event OnTileDataPostProcessed TileDataPostProcessed
    {
        add => Instance.postProcessed += value;
        remove => Instance.postProcessed -= value;
    }

    internal void RaiseFetched(byte[] bytes, int column, int row) => TileDataFetched?.Invoke(bytes, column, row);
    internal void RaiseFailed(int column, int row) => TileDataFetchingFailed?.Invoke(column, row);
    internal void RaiseProcessed(string identifier, eTileRoutine routine) => processed?.Invoke([identifier], routine, null);
    internal void RaisePostProcessed(string identifier, eTileRoutine routine) => postProcessed?.Invoke([identifier], routine);

    // ---- one tile ----

    public bool RequestTile(GameTileID id, eTileRoutine routine, Action<string>? onComplete = null, Action<string>? onFailed = null) =>
        RequestTile(id.X, id.Y, routine, onComplete, onFailed);

    /// <summary>
    /// False, and nothing happens, for a tile that is there or on its way, and during a cooldown. Look at the store, not at the callbacks.
    /// </summary>
    public bool RequestTile(
        int column,
        int row,
        eTileRoutine routine,
        Action<string>? onComplete = null,
        Action<string>? onFailed = null) =>
        !(useCooldown && onCooldown) && RequestTileAtOnce(column, row, routine, onComplete, onFailed);

    /// <summary>Doesn't wait for the cooldown, but begins a new one.</summary>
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
        yield return new WaitSeconds(fetchingCooldown);
        onCooldown = false;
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

    /// <summary>Asks for the tile of the place or number set above, whether it is there or not.</summary>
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
                yield return BuildOne(id, routine);
        allProcessed?.Invoke(tileIDs, routine);
        onComplete?.Invoke();
    }

    /// <summary>All groups in one pass; the tile isn't marked as ready.</summary>
    IEnumerator BuildOne(GameTileID id, eTileRoutine routine)
    {
        using var delivery = new TileDelivery(id.X, id.Y);
        yield return delivery.Run(static _ => { });
        if (delivery.Failure is { } failure)
        {
            Log.WarnOnce($"Map tile {id} could not be loaded: {failure}");
            yield break;
        }
        if (!delivery.IsWanted)
            yield break;
        using var build = new TileBuild(id.X, id.Y, TileRoutineOperations.GetRoutineDataInstance(routine), tileConfiguration);
        yield return build.Map(delivery);
        yield return build.Refine("single-pass", build.Routine.singlePassProcessingStepsLookup);
        build.MarkFurnished();
    }
}
