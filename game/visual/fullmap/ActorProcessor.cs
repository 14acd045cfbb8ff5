using System.Diagnostics;

namespace Streethaul.Visual;

/// <summary>
/// Processes a list of actors, such as the features of tiles. Each call stops when the caller's stopwatch has reached
/// <paramref name="frameLimit"/> milliseconds, and the next one continues there.
/// </summary>
public abstract class ActorProcessor<T>(int frameLimit)
{
    readonly long frameLimit = frameLimit;
    protected readonly List<T> _objects = [];

    /// <summary>Index of the next actor to process; after a finished pass, of the first actor to undo.</summary>
    protected int nextActor { get; private set; }

    protected abstract void ProcessActorForward(T actor);
    protected abstract void ProcessActorBackwards(T actor);

    protected void ResetProcessingIndexes() => nextActor = 0;

    /// <summary>
    /// Returns true once all actors are processed. The caller owns the stopwatch, because several lists may share one frame.
    /// </summary>
    public bool ForwardAll(out float progress, Stopwatch watchCounter)
    {
        for (progress = 1; nextActor < _objects.Count; nextActor++)
        {
            if (watchCounter.ElapsedMilliseconds >= frameLimit)
            {
                progress = nextActor / (float)_objects.Count;
                return false;
            }
            ProcessActorForward(_objects[nextActor]);
        }
        BeginAtLast();
        return true;
    }

    /// <summary>Lets the next backward pass undo all actors, even those that no forward pass has reached since they were added.</summary>
    public void BeginAtLast() => nextActor = Math.Max(0, _objects.Count - 1);

    public bool BackwardsAll(out float progress, Stopwatch watchCounter)
    {
        progress = 1;
        if (_objects.Count == 0)
            return true;
        for (; nextActor >= 0; nextActor--)
        {
            if (watchCounter.ElapsedMilliseconds >= frameLimit)
            {
                progress = (_objects.Count - nextActor) / (float)_objects.Count;
                return false;
            }
            ProcessActorBackwards(_objects[nextActor]);
        }
        nextActor = 0;
        return true;
    }
}

/// <summary>Remembers which actors came with which tile, so that they can be removed together.</summary>
public abstract class MemoryActorProcessor<T>(int frameLimit) : ActorProcessor<T>(frameLimit)
{
    readonly Dictionary<string, HashSet<T>> memoryLookup = [];

    /// <summary>The next pass starts at the front of the list again, so processing an actor twice must do no harm.</summary>
    public void Add(string identifier, IReadOnlyList<T> addedObjects)
    {
        if (!memoryLookup.TryGetValue(identifier, out var known))
            memoryLookup[identifier] = known = [];
        _objects.AddRange(addedObjects);
        known.UnionWith(addedObjects);
        ResetProcessingIndexes();
    }

    public void Remove(string identifier)
    {
        if (!memoryLookup.Remove(identifier, out var known))
            return;
        foreach (var actor in known)
            ProcessActorBackwards(actor);
        _objects.RemoveAll(known.Contains);
        ResetProcessingIndexes();
    }
}
