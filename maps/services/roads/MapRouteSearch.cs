namespace Streethaul.Maps;

/// <summary>
/// Finds the best route between two points with the A* algorithm, whose estimate is the straight distance to the goal. An object can do one
/// search at a time, and keeps its arrays for the next search.
/// </summary>
sealed class MapRouteSearch(RoadNetwork network)
{
    readonly PriorityQueue<DirectedRoad, double> open = new();

    // These arrays have an entry for each road in both directions. It is valid only if searchOf holds the number of the present search.

    /// <summary>The cost up to the end of the road.</summary>
    readonly double[] cost = new double[network.Roads.Length * 2];

    /// <summary>The road before it.</summary>
    readonly DirectedRoad?[] previous = new DirectedRoad?[network.Roads.Length * 2];
    readonly int[] searchOf = new int[network.Roads.Length * 2];
    int search;

    PointOnRoad start, goal;
    double bestCost;
    DirectedRoad bestEnd;              // the goal's road, in the direction in which it is driven
    DirectedRoad? bestEntry;           // the road before it; null if the route uses only one road

    /// <returns>Null if there is no route.</returns>
    public Route? Find(PointOnRoad from, PointOnRoad to)
    {
        start = from;
        goal = to;
        search++;
        open.Clear();
        bestCost = double.PositiveInfinity;
        TryDirectly();
        AddStart();
        while (open.TryDequeue(out var road, out var atLeast) && atLeast < bestCost)
        {
            // This entry is outdated, because a cheaper route to the road was found after it was added.
            if (atLeast > cost[road.Index] + Estimate(road))
                continue;
            TryGoal(road);
            foreach (var exit in network.ExitsOf(network.EndOf(road)))
                if (exit.Road != road.Road)
                    UpdateCost(exit, cost[road.Index] + network.TurnCost(road, exit) + network.Roads[exit.Road].Cost, road);
        }
        return double.IsPositiveInfinity(bestCost) ? null : new(start, goal, ListRoads(), bestCost);
    }

    /// <summary>
    /// Handles a start and a goal on the same road, which can be connected without a junction. This isn't possible on a one-way street if
    /// the goal lies behind the start.
    /// </summary>
    void TryDirectly()
    {
        if (start.Road != goal.Road)
            return;
        var road = network.Roads[start.Road];
        if (road.IsOneWay && goal.Along < start.Along)
            return;
        bestCost = Math.Abs(goal.Along - start.Along) * road.CostFactor;
        bestEnd = new(start.Road, goal.Along < start.Along);
        bestEntry = null;
    }

    void AddStart()
    {
        var road = network.Roads[start.Road];
        UpdateCost(new(start.Road, false), (road.Length - start.Along) * road.CostFactor, null);
        if (!road.IsOneWay)
            UpdateCost(new(start.Road, true), start.Along * road.CostFactor, null);
    }

    void UpdateCost(DirectedRoad road, double newCost, DirectedRoad? before)
    {
        if (searchOf[road.Index] == search && cost[road.Index] <= newCost)
            return;
        searchOf[road.Index] = search;
        cost[road.Index] = newCost;
        previous[road.Index] = before;
        open.Enqueue(road, newCost + Estimate(road));
    }

    /// <summary>
    /// The lowest possible cost from the end of the road to the goal. It is the straight distance, because no road costs less than its
    /// length.
    /// </summary>
    double Estimate(DirectedRoad road)
    {
        var end = network.Junctions[network.EndOf(road)];
        var (dx, dy) = (end.X - goal.X, end.Y - goal.Y);
        return Math.Sqrt(dx * dx + dy * dy);
    }

    void TryGoal(DirectedRoad before)
    {
        var road = network.Roads[goal.Road];
        var junction = network.EndOf(before);
        if (before.Road == goal.Road)
            return;
        if (junction == road.From)
            TryGoal(before, new(goal.Road, false), goal.Along * road.CostFactor);
        if (junction == road.To && !road.IsOneWay)
            TryGoal(before, new(goal.Road, true), (road.Length - goal.Along) * road.CostFactor);
    }

    void TryGoal(DirectedRoad before, DirectedRoad end, double rest)
    {
        var whole = cost[before.Index] + network.TurnCost(before, end) + rest;
        if (whole < bestCost)
        {
            bestCost = whole;
            bestEnd = end;
            bestEntry = before;
        }
    }

    List<DirectedRoad> ListRoads()
    {
        var roads = new List<DirectedRoad> { bestEnd };
        for (var road = bestEntry; road is { } driven; road = previous[driven.Index])
            roads.Add(driven);
        roads.Reverse();
        return roads;
    }
}
