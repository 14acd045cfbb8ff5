namespace Streethaul.Maps;

/// <summary>
/// Finds the best way between two spots: Dijkstra's search from road to road, drawn towards the goal by the straight distance that is left
/// (A*). One search at a time; its arrays are kept for the next.
/// </summary>
sealed class RouteSearch(RoadNetwork network)
{
    readonly PriorityQueue<Exit, double> open = new();

    // Of each road in both directions, as far as its end. They count only when they are this search's.
    readonly double[] cost = new double[network.Roads.Length * 2];
    readonly Exit?[] previous = new Exit?[network.Roads.Length * 2];
    readonly int[] searchOf = new int[network.Roads.Length * 2];
    int search;

    RoadSpot start, goal;
    double bestCost;
    Exit bestEnd;              // how the goal's road is driven
    Exit? bestEntry;           // the road before it; none when start and goal lie on one stretch

    /// <returns>Nothing when there is no way.</returns>
    public Route? Find(RoadSpot from, RoadSpot to)
    {
        start = from;
        goal = to;
        search++;
        open.Clear();
        bestCost = double.PositiveInfinity;
        TryDirectly();
        Leave();
        while (open.TryDequeue(out var road, out var atLeast) && atLeast < bestCost)
        {
            // an old entry of a road that was reached more cheaply since
            if (atLeast > cost[road.Index] + Estimate(road))
                continue;
            TryGoal(road);
            foreach (var exit in network.ExitsOf(network.EndOf(road)))
                if (exit.Road != road.Road)
                    Reach(exit, cost[road.Index] + network.TurnCost(road, exit) + network.Roads[exit.Road].Cost, road);
        }
        return double.IsPositiveInfinity(bestCost) ? null : new(start, goal, ListRoads(), bestCost);
    }

    /// <summary>Start and goal on the same road need no junction, unless the goal lies behind on a one-way street.</summary>
    void TryDirectly()
    {
        if (start.Road != goal.Road)
            return;
        var road = network.Roads[start.Road];
        if (road.IsOneWay && goal.Along < start.Along)
            return;
        bestCost = Math.Abs(goal.Along - start.Along) * road.Dislike;
        bestEnd = new(start.Road, goal.Along < start.Along);
        bestEntry = null;
    }

    void Leave()
    {
        var road = network.Roads[start.Road];
        Reach(new(start.Road, false), (road.Length - start.Along) * road.Dislike, null);
        if (!road.IsOneWay)
            Reach(new(start.Road, true), start.Along * road.Dislike, null);
    }

    void Reach(Exit road, double newCost, Exit? before)
    {
        if (searchOf[road.Index] == search && cost[road.Index] <= newCost)
            return;
        searchOf[road.Index] = search;
        cost[road.Index] = newCost;
        previous[road.Index] = before;
        open.Enqueue(road, newCost + Estimate(road));
    }

    /// <summary>No way is shorter than the straight one, and no road is liked better than its length.</summary>
    double Estimate(Exit road)
    {
        var end = network.Junctions[network.EndOf(road)];
        var (dx, dy) = (end.X - goal.X, end.Y - goal.Y);
        return Math.Sqrt(dx * dx + dy * dy);
    }

    void TryGoal(Exit before)
    {
        var road = network.Roads[goal.Road];
        var junction = network.EndOf(before);
        if (before.Road == goal.Road)
            return;
        if (junction == road.From)
            TryGoal(before, new(goal.Road, false), goal.Along * road.Dislike);
        if (junction == road.To && !road.IsOneWay)
            TryGoal(before, new(goal.Road, true), (road.Length - goal.Along) * road.Dislike);
    }

    void TryGoal(Exit before, Exit end, double rest)
    {
        var whole = cost[before.Index] + network.TurnCost(before, end) + rest;
        if (whole < bestCost)
        {
            bestCost = whole;
            bestEnd = end;
            bestEntry = before;
        }
    }

    List<Exit> ListRoads()
    {
        var roads = new List<Exit> { bestEnd };
        for (var road = bestEntry; road is { } driven; road = previous[driven.Index])
            roads.Add(driven);
        roads.Reverse();
        return roads;
    }
}
