/*
 * Computes the lowest cost between two spots on a road network, or infinity if no way exists.
 */
using Streethaul.Maps;

namespace Streethaul.Tests.Maps;

/// <summary>The textbook search without any cleverness, to compare the game's with.</summary>
static class PlainDijkstra
{
    public static double Cost(RoadNetwork network, RoadSpot start, RoadSpot goal)
    {
        var (from, to) = (network.Roads[start.Road], network.Roads[goal.Road]);
        // On a shared road the direct way counts too, except backwards on a one-way road.
        var best = start.Road != goal.Road || from.IsOneWay && goal.Along < start.Along
            ? double.PositiveInfinity
            : Math.Abs(goal.Along - start.Along) * from.Dislike;
        var costs = new Dictionary<int, double>();
        var open = new PriorityQueue<int, double>();
        open.Enqueue(from.To, (from.Length - start.Along) * from.Dislike);
        if (!from.IsOneWay) open.Enqueue(from.From, start.Along * from.Dislike);
        while (open.TryDequeue(out var junction, out var cost))
        {
            // A junction can be queued several times. Its cheapest entry comes out first and the
            // later ones are skipped, which requires that no cost is negative.
            if (!costs.TryAdd(junction, cost)) continue;
            foreach (var exit in network.ExitsOf(junction)) open.Enqueue(network.EndOf(exit), cost + network.Roads[exit.Road].Cost);
        }
        // The goal's road is entered at its beginning or, if it isn't one-way, also at its end.
        if (costs.TryGetValue(to.From, out var ahead)) best = Math.Min(best, ahead + goal.Along * to.Dislike);
        if (!to.IsOneWay && costs.TryGetValue(to.To, out var behind)) best = Math.Min(best, behind + (to.Length - goal.Along) * to.Dislike);
        return best;
    }
}
