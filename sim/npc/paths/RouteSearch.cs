using System.Diagnostics.CodeAnalysis;

namespace Streethaul.Sim.Npc;

/// <summary>
/// The shortest way from place to place. The caller says which places follow one
/// another. Serves one search after another without allocating.
/// </summary>
public sealed class RouteSearch<T>(int capacity) where T : notnull
{
    readonly NativePriorityQueue<T> openSet = new(capacity);
    readonly Dictionary<T, T> cameFrom = new(capacity);
    readonly Dictionary<T, float> gScore = new(capacity);
    readonly List<T> pathResult = new(capacity);

    /// <param name="estimate">The least that the way to the goal can cost.</param>
    public void Begin(T start, float estimate)
    {
        openSet.Clear();
        cameFrom.Clear();
        gScore.Clear();
        gScore[start] = 0;
        openSet.Enqueue(start, estimate);
    }

    /// <summary>The place from which to go on. False if no place is left, and the goal can't be reached.</summary>
    public bool TryTakeBest([MaybeNullWhen(false)] out T place)
    {
        bool isLeft = !openSet.IsEmpty;
        place = isLeft ? openSet.Dequeue() : default;
        return isLeft;
    }

    /// <summary>Remembers a step from one place to another if no shorter way leads there.</summary>
    /// <param name="cost">Of the step alone.</param>
    /// <param name="estimate">From the next place to the goal.</param>
    public void Relax(T current, T next, float cost, float estimate)
    {
        float sum = gScore[current] + cost;
        if (sum >= gScore.GetValueOrDefault(next, float.MaxValue))
            return;
        cameFrom[next] = current;
        gScore[next] = sum;
        if (openSet.Contains(next))
            openSet.UpdateFScore(next, sum + estimate);
        else
            openSet.Enqueue(next, sum + estimate);
    }

    /// <summary>All places from the start to this one. Valid until the next call.</summary>
    public List<T> WayTo(T last)
    {
        pathResult.Clear();
        pathResult.Add(last);
        while (cameFrom.TryGetValue(pathResult[^1], out T? previous))
            pathResult.Add(previous);
        pathResult.Reverse();
        return pathResult;
    }
}
