using System.Collections;

namespace Streethaul.Tiles;

/// <summary>Loads all tiles of a mission's route in parallel, and tells when the last one is done or has failed.</summary>
public sealed class ProcessQueueTileDataRequester : Singleton<ProcessQueueTileDataRequester>
{
    /// <summary>The tiles of one request, and how many of them aren't done yet.</summary>
    public sealed class TileRequestBatch(GameTileID[] tileIDs, eTileRoutine tileRoutine, Action? onComplete)
    {
        public readonly eTileRoutine tileRoutine = tileRoutine;
        public readonly GameTileID[] tileIDs = tileIDs;
        public readonly Action? onComplete = onComplete;
        public int remainingTiles = tileIDs.Length;
        readonly int timesCleared = TileData.Instance.TimesCleared;

        /// <summary>False if the stored tiles were cleared after the request.</summary>
        internal bool IsWanted => TileData.Instance.TimesCleared == timesCleared;
    }

    readonly TileDataWebFetcher WebFetcher = new();

    public readonly TileDataProcessQueue ProcessQueue = new();
    public TileConfiguration tileConfiguration = new();

    public ProcessQueueTileDataRequester() => dontDestroy = true;

    public static event OnAllTileDataProcessed allTileDataProcessed
    {
        add => TileListeners.Current.BatchProcessed += value;
        remove => TileListeners.Current.BatchProcessed -= value;
    }

    protected override void Wake()
    {
        base.Wake();
        MainThreadDispatcher.Ensure(Object);
    }

    protected override void EachFrame() => WebFetcher.Update(this);

    /// <summary>Tiles that are already stored are fetched again and replaced.</summary>
    public void RequestTiles(GameTileID[] tileIDs, eTileRoutine routine, Action? onComplete = null)
    {
        if (tileIDs.Length == 0)
        {
            onComplete?.Invoke();
            return;
        }
        var batch = new TileRequestBatch(tileIDs, routine, onComplete);
        foreach (var id in tileIDs)
            WebFetcher.EnqueueTileRequest(
                id,
                bytes => StartRoutine(new QueuedTileRequest(this, id, batch, bytes).Run()),
                e => Fail(id, batch, e));
    }

    /// <summary>
    /// Logs the error and counts the tile as done, so that the batch can end. The caller must check which tiles are ready.
    /// </summary>
    internal void Fail(GameTileID id, TileRequestBatch batch, Exception error)
    {
        Log.WarnOnce($"Map tile {id} could not be loaded: {error.Message}");
        CompleteBatchTile(batch);
    }

    public void CompleteBatchTile(TileRequestBatch batch)
    {
        if (--batch.remainingTiles > 0)
            return;
        TileListeners.Tell(TileListeners.Current.BatchProcessed, listener => listener(batch.tileIDs, batch.tileRoutine));
        batch.onComplete?.Invoke();
    }
}
