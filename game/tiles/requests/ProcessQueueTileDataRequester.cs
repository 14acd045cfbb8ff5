using System.Collections;

namespace Streethaul.Tiles;

/// <summary>Loads all tiles of a prepared route side by side, and tells once when the last of them has been dealt with.</summary>
public sealed class ProcessQueueTileDataRequester : Singleton<ProcessQueueTileDataRequester>
{
    /// <summary>Counts down the tiles of one call.</summary>
    public sealed class TileRequestBatch(GameTileID[] tileIDs, eTileRoutine tileRoutine, Action? onComplete)
    {
        public readonly eTileRoutine tileRoutine = tileRoutine;
        public readonly GameTileID[] tileIDs = tileIDs;
        public readonly Action? onComplete = onComplete;
        public int remainingTiles = tileIDs.Length;
        readonly int timesCleared = TileData.Instance.TimesCleared;

        /// <summary>False once the store was cleared.</summary>
        internal bool IsWanted => TileData.Instance.TimesCleared == timesCleared;
    }

    readonly TileDataWebFetcher WebFetcher = new();
    OnAllTileDataProcessed? processed;

    public readonly TileDataProcessQueue ProcessQueue = new();
    public TileConfiguration tileConfiguration = new();

    public ProcessQueueTileDataRequester() => dontDestroy = true;

    public static event OnAllTileDataProcessed allTileDataProcessed
    {
        add => Instance.processed += value;
        remove => Instance.processed -= value;
    }

    protected override void Wake()
    {
        base.Wake();
        MainThreadDispatcher.Ensure(Object);
    }

    protected override void EachFrame() => WebFetcher.Update(this);

    /// <summary>Tiles that are in the store already are fetched again and replaced.</summary>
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
                bytes => StartRoutine(new QueuedTileBuild(this, id, batch, bytes).Run()),
                e => Fail(id, batch, e));
    }

    /// <summary>The route is driven without the tile, so the log is the only place that tells of it.</summary>
    internal void Fail(GameTileID id, TileRequestBatch batch, Exception error)
    {
        Log.WarnOnce($"Map tile {id} could not be loaded: {error.Message}");
        CompleteBatchTile(batch);
    }

    public void CompleteBatchTile(TileRequestBatch batch)
    {
        if (--batch.remainingTiles > 0)
            return;
        processed?.Invoke(batch.tileIDs, batch.tileRoutine);
        batch.onComplete?.Invoke();
    }
}

/// <summary>One tile's way through the queue: translated, mapped, and refined group by group.</summary>
sealed class QueuedTileBuild(
    ProcessQueueTileDataRequester requester,
    GameTileID id,
    ProcessQueueTileDataRequester.TileRequestBatch batch,
    byte[] bytes)
{
    readonly List<Exception> errors = [];

    public IEnumerator Run()
    {
        using var translation = new TileTranslation(id.X, id.Y);
        yield return RunAll(("TileTranslation", () =>
        {
            translation.Open(bytes);
            translation.Translate();
        }
        ));
        if (errors is [var error, ..])
        {
            requester.Fail(id, batch, error);
            yield break;
        }
        if (batch.IsWanted)
            yield return Build(translation);
        requester.CompleteBatchTile(batch);
    }

    IEnumerator Build(TileTranslation translation)
    {
        using var routine = TileRoutineOperations.GetRoutineDataInstance(batch.tileRoutine);
        var tile = TileBuild.File(id.X, id.Y);
        yield return RunAll(TileWork.Mappings(tile, routine.tileMappings, translation.Features));
        foreach (var group in routine.singlePassProcessingStepsLookup.Values)
            if (batch.IsWanted)
                yield return RunAll(TileWork.Steps(tile, group, requester.tileConfiguration));
        if (!batch.IsWanted)
            yield break;
        foreach (var failure in errors)
            Log.Warning($"Map tile {id} lacks something: {failure}");
        tile.MarkFurnished();
        TileData.Instance.SetTileReady(tile.TileID);
    }

    IEnumerator RunAll(params (string Title, Action Work)[] tasks)
    {
        var open = tasks.Length;
        foreach (var (title, work) in tasks)
            requester.ProcessQueue.EnqueueTask(work, () => open--, e =>
            {
                errors.Add(e);
                open--;
            }, title);
        while (open > 0)
            yield return null;
    }
}
