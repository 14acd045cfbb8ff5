using System.Collections.Concurrent;

namespace Streethaul.Sim.Npc;

/// <summary>Requests for work that takes time. When many come at once, a few frames pass between one load and the next.</summary>
public sealed class PacedRequests<T>
{
    const int MaxSkipped = 2;

    readonly ConcurrentQueue<T> waiting = new();
    int framesToSkip;

    public bool IsEmpty => waiting.IsEmpty;

    public void Add(T request) => waiting.Enqueue(request);

    /// <summary>Call it once a frame.</summary>
    /// <param name="limit">How many requests a frame may serve.</param>
    /// <param name="serve">False for a request that took no work: it doesn't count.</param>
    public void Serve(int limit, Func<T, bool> serve)
    {
        if (IsEmpty)
            return;
        if (framesToSkip > 0)
        {
            framesToSkip--;
            return;
        }
        for (int left = Math.Max(1, limit); left > 0 && waiting.TryDequeue(out T? request);)
            if (serve(request))
                left--;
        if (!waiting.IsEmpty)
            framesToSkip = MaxSkipped;
    }
}
