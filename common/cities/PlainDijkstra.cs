/*
 * Finds the lowest cost between two points on the road network, or infinity if there is no way.
 * The queue holds directed roads with the cost of reaching their far end, and the search runs
 * until it is empty.
 */
using Streethaul.Maps;

namespace Streethaul.Common;

/// <summary>The textbook search without optimisations, to check the game's search against.</summary>
static class PlainDijkstra
{
    public static double Cost(RoadNetwork network, PointOnRoad start, PointOnRoad goal)
    {
        var from = network.Roads[start.Road];
        var to = network.Roads[goal.Road];
        // On the same road the direct way counts, unless a one-way road would have to be driven
        // backwards.
        var best = start.Road != goal.Road || from.IsOneWay && goal.Along < start.Along
            ? double.PositiveInfinity
            : Math.Abs(goal.Along - start.Along) * from.CostFactor;
        var costs = new Dictionary<DirectedRoad, double>();
        var open = new PriorityQueue<DirectedRoad, double>();
        open.Enqueue(new(start.Road, false), (from.Length - start.Along) * from.CostFactor);
        if (!from.IsOneWay)
            open.Enqueue(new(start.Road, true), start.Along * from.CostFactor);
        while (open.TryDequeue(out var road, out var cost))
        {
            // The cheapest entry comes out first, so later ones for the same directed road are
            // dropped.
            if (!costs.TryAdd(road, cost))
                continue;
            foreach (var exit in network.ExitsOf(network.EndOf(road)))
            {
                if (exit.Road == road.Road)
                    continue;
                var atStart = cost + network.TurnCost(road, exit);
                open.Enqueue(exit, atStart + network.Roads[exit.Road].Cost);
                // The goal lies partway along: at 30 of 100, coming in backwards means 70 to
                // drive.
                if (exit.Road == goal.Road)
                    best = Math.Min(best, atStart + (exit.IsBackwards ? to.Length - goal.Along : goal.Along) * to.CostFactor);
            }
        }
        return best;
    }
}
