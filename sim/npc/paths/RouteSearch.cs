using System.Diagnostics.CodeAnalysis;

namespace Streethaul.Sim.Npc;

/// <summary>
/// Finds the shortest route between two nodes with the A* algorithm. The caller supplies the links
/// between nodes. One instance serves many searches without allocating memory.
/// </summary>
public sealed class RouteSearch<T>(int capacity) where T : notnull
{
    readonly NativePriorityQueue<T> openSet = new(capacity);
    readonly Dictionary<T, T> cameFrom = new(capacity);
    readonly Dictionary<T, float> gScore = new(capacity);
    readonly List<T> pathResult = new(capacity);

    /// <param name="estimate">Lower bound for the cost of the route to the goal.</param>
    public void Begin(T start, float estimate)
    {
        openSet.Clear();
        cameFrom.Clear();
        gScore.Clear();
        gScore[start] = 0;
        openSet.Enqueue(start, estimate);
    }

    /// <summary>Takes the most promising node. Returns false if none is left, so the goal can't be reached.</summary>
    public bool TryTakeBest([MaybeNullWhen(false)] out T place)
    {
        var isLeft = !openSet.IsEmpty;
        place = isLeft ? openSet.Dequeue() : default;
        return isLeft;
    }

    /// <summary>Stores a step between two nodes, unless a shorter route to the second one is known.</summary>
    /// <param name="cost">Cost of this step alone.</param>
    /// <param name="estimate">Lower bound for the cost from the next node to the goal.</param>
    public void Relax(T current, T next, float cost, float estimate)
    {
        var sum = gScore[current] + cost;
        if (sum >= gScore.GetValueOrDefault(next, float.MaxValue))
            return;
        cameFrom[next] = current;
        gScore[next] = sum;
        if (openSet.Contains(next))
            openSet.UpdateFScore(next, sum + estimate);
        else
            openSet.Enqueue(next, sum + estimate);
    }

    /// <summary>Returns all nodes from the start to this one. The list is valid until the next call.</summary>
    public List<T> RouteTo(T last)
    {
        pathResult.Clear();
        pathResult.Add(last);
        while (cameFrom.TryGetValue(pathResult[^1], out var previous))
            pathResult.Add(previous);
        pathResult.Reverse();
        return pathResult;
    }
}
