using System.Collections.Concurrent;

namespace Streethaul.Sim.Npc;

/// <summary>A queue of requests that take time. If they don't fit into one frame, a few frames are skipped before the next batch.</summary>
public sealed class PacedRequests<T>
{
    const int MaxSkipped = 2;

    readonly ConcurrentQueue<T> waiting = new();
    int framesToSkip;

    public bool IsEmpty => waiting.IsEmpty;

    public void Add(T request) => waiting.Enqueue(request);

    /// <summary>Removes requests. The others keep their order. For the main thread only.</summary>
    public void RemoveAll(Predicate<T> match)
    {
        for (var left = waiting.Count; left > 0 && waiting.TryDequeue(out var request); left--)
            if (!match(request))
                waiting.Enqueue(request);
    }

    /// <summary>Call it once a frame.</summary>
    /// <param name="limit">Greatest number of requests handled in a frame.</param>
    /// <param name="serve">Handles a request. Returns false if there was nothing to do, so that the request doesn't count.</param>
    public void Serve(int limit, Func<T, bool> serve)
    {
        if (IsEmpty)
            return;
        if (framesToSkip > 0)
        {
            framesToSkip--;
            return;
        }
        for (var left = Math.Max(1, limit); left > 0 && waiting.TryDequeue(out var request);)
            if (serve(request))
                left--;
        if (!waiting.IsEmpty)
            framesToSkip = MaxSkipped;
    }
}
