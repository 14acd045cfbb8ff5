using System.Collections;
using System.Diagnostics;

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Roads that are being added to the running city, in one batch or several. A worker thread prepares a batch, and then the main thread adds
/// it, in one frame or more.
/// </summary>
/// <param name="batchSize">How many road pieces are prepared at once; all of them if it is below 1.</param>
/// <param name="onBatch">Is called after each batch that was added.</param>
sealed class RoadAdd(
    RuntimeRoads roads,
    RoadPreparation preparation,
    IEnumerable<RuntimeSegmentCustom> segments,
    int batchSize,
    Action onBatch)
{
    /// <summary>The pieces that are in no batch yet.</summary>
    readonly List<RuntimeSegmentCustom> waiting = [.. segments];
    Batch? batch;

    public bool IsOver => batch is null && waiting.Count == 0;

    /// <summary>Why a batch could not be added. The others are added all the same.</summary>
    public Exception? Error { get; private set; }

    /// <summary>Adds pieces for some milliseconds, unless the worker thread is still preparing them.</summary>
    public void Continue(double milliseconds)
    {
        if (batch is not { Preparing.IsCompleted: false } && AddBatch(milliseconds))
            StartBatch();
    }

    public void Finish()
    {
        while (!IsOver)
        {
            FinishBatch();
            StartBatch();
        }
    }

    /// <summary>Gives these pieces up, unless their batch has been started.</summary>
    public void Skip(IEnumerable<RuntimeSegmentCustom> unwanted) =>
        waiting.RemoveAll(new HashSet<RuntimeSegmentCustom>(unwanted, ReferenceEqualityComparer.Instance).Contains);

    /// <summary>Finishes the batch that is being added. Until then, no other roads may be removed.</summary>
    public void FinishBatch() => AddBatch(double.PositiveInfinity);

    void StartBatch()
    {
        if (waiting.Count == 0)
            return;
        var count = batchSize < 1 ? waiting.Count : Math.Min(batchSize, waiting.Count);
        var next = new RoadBatch(waiting[..count]);
        waiting.RemoveRange(0, count);
        batch = new(next.Segments, Workers.Run(() => preparation.Prepare(next)), roads.AddSlowly(next));
    }

    /// <summary>Returns false if the time wasn't enough. Waits for the worker thread if the batch isn't prepared yet.</summary>
    bool AddBatch(double milliseconds)
    {
        if (batch is null)
            return true;
        var start = Stopwatch.GetTimestamp();
        try
        {
            batch.Preparing.GetAwaiter().GetResult();
            while (batch.Adding.MoveNext())
                if (Stopwatch.GetElapsedTime(start).TotalMilliseconds > milliseconds)
                    return false;
        }
        catch (Exception e)
        {
            Log.Error($"Roads could not be added: {e}");
            Error ??= e;
            roads.Remove(batch.Segments, [.. batch.Segments]);
            // Remove() passes over pieces that weren't added yet, but their ends are joined already.
            roads.OpenEnds(batch.Segments);
            batch = null;
            return true;
        }
        batch = null;
        onBatch();
        return true;
    }

    sealed record Batch(List<RuntimeSegmentCustom> Segments, Task Preparing, IEnumerator Adding);
}
