/*
 * Translates a tile's bytes and then builds the tile, with both steps sending their work through
 * the same queue while a routine waits frame by frame. The batch ends only when its count of
 * remaining tiles reaches zero, so Run must report its tile once, whether it was built, skipped or
 * failed.
 */
using System.Collections;

namespace Streethaul.Tiles;

/// <summary>Builds one tile of a batch from its downloaded bytes, and marks it as ready.</summary>
sealed class QueuedTileRequest(
    ProcessQueueTileDataRequester requester,
    GameTileID id,
    ProcessQueueTileDataRequester.TileRequestBatch batch,
    byte[] bytes)
{
    readonly QueuedTasks tasks = new(requester.ProcessQueue);

    public IEnumerator Run()
    {
        using var translation = new TileTranslation(id.X, id.Y);
        var errors = new List<Exception>();
        yield return tasks.Run([new("TileTranslation", () => translation.Translate(bytes))], errors);
        if (errors is [var error, ..])
        {
            // Fail already counts the tile as done; going on to the last line would count it
            // twice.
            requester.Fail(id, batch, error);
            yield break;
        }
        if (batch.IsWanted)
            yield return Build(translation);
        requester.CompleteBatchTile(batch);
    }

    IEnumerator Build(TileTranslation translation)
    {
        var routine = TileRoutineOperations.GetRoutineDataInstance(batch.tileRoutine);
        var tile = TileBuild.CreateTile(id.X, id.Y);
        using var build = new TileBuild(tile, routine, requester.tileConfiguration, tasks);
        yield return build.Run(translation);
        // The tile may have been removed or replaced while the build waited for its tasks.
        if (build.IsStored)
            TileData.Instance.SetTileReady(tile.TileID);
    }
}

/// <summary>Runs tasks through a queue that limits how many run at the same time.</summary>
sealed class QueuedTasks(TileDataProcessQueue queue) : ITileTasks
{
    public IEnumerator Run(NamedWork[] tasks, List<Exception> errors)
    {
        var unfinished = tasks.Length;
        foreach (var (title, work) in tasks)
            queue.EnqueueTask(work, () => unfinished--, e =>
            {
                // Added before the count drops, so the error is listed when the wait ends.
                errors.Add(e);
                unfinished--;
            }, title);
        while (unfinished > 0)
            yield return null;
    }
}
