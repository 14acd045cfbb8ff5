using System.Diagnostics.CodeAnalysis;

namespace Streethaul.Visual;

/// <summary>
/// Features that wait to be shown, hidden or rebuilt, each at most once. A second request doesn't change the level of detail of the first.
/// </summary>
sealed class VisualQueue<T> where T : class
{
    readonly Queue<(T Actor, int Level)> queue = new();
    readonly HashSet<T> waiting = [];

    public int Count => waiting.Count;
    public bool Contains(T actor) => waiting.Contains(actor);

    public void Add(T actor, int level = 0)
    {
        if (waiting.Add(actor))
            queue.Enqueue((actor, level));
    }

    /// <summary>The feature stays in the queue, but is skipped when its turn comes.</summary>
    public void Remove(T actor) => waiting.Remove(actor);

    public bool TryDequeue([MaybeNullWhen(false)] out T actor, out int level)
    {
        while (queue.TryDequeue(out var next))
        {
            if (!waiting.Remove(next.Actor))
                continue;
            (actor, level) = next;
            return true;
        }
        actor = null;
        level = 0;
        return false;
    }
}
