namespace Streethaul.Maps;

/// <summary>
/// Finds the best way between two spots: Dijkstra's search, drawn towards the goal by the straight distance that is left
/// (A*). One search at a time; its arrays are kept for the next.
/// </summary>
sealed class RouteSearch(RoadNetwork network)
{
    readonly PriorityQueue<int, double> open = new();
    readonly double[] cost = new double[network.Junctions.Length];
    readonly Exit[] arrival = new Exit[network.Junctions.Length];
    readonly int[] searchOf = new int[network.Junctions.Length];   // cost and arrival count only when they are this search's
    int search;

    RoadSpot start, goal;
    double bestCost;
    Exit bestEnd;              // how the goal's road is driven
    int? bestEntry;            // from which junction; none when start and goal lie on one stretch

    /// <returns>Nothing when there is no way.</returns>
    public Route? Find(RoadSpot from, RoadSpot to)
    {
        (start, goal) = (from, to);
        search++;
        open.Clear();
        bestCost = double.PositiveInfinity;
        TryDirectly();
        Leave();
        while (open.TryDequeue(out var junction, out var atLeast) && atLeast < bestCost)
        {
            // an old entry of a junction that was reached more cheaply since
            if (atLeast > cost[junction] + Estimate(junction)) continue;
            TryGoal(junction);
            foreach (var exit in network.ExitsOf(junction)) Reach(exit, cost[junction] + network.Roads[exit.Road].Cost);
        }
        return double.IsPositiveInfinity(bestCost) ? null : new(start, goal, ListRoads(), bestCost);
    }

    /// <summary>Start and goal on the same road need no junction, unless the goal lies behind on a one-way street.</summary>
    void TryDirectly()
    {
        if (start.Road != goal.Road) return;
        var road = network.Roads[start.Road];
        if (road.IsOneWay && goal.Along < start.Along) return;
        bestCost = Math.Abs(goal.Along - start.Along) * road.Dislike;
        bestEnd = new(start.Road, goal.Along < start.Along);
        bestEntry = null;
    }

    void Leave()
    {
        var road = network.Roads[start.Road];
        Reach(new(start.Road, false), (road.Length - start.Along) * road.Dislike);
        if (!road.IsOneWay) Reach(new(start.Road, true), start.Along * road.Dislike);
    }

    void Reach(Exit exit, double newCost)
    {
        var junction = network.EndOf(exit);
        if (searchOf[junction] == search && cost[junction] <= newCost) return;
        searchOf[junction] = search;
        cost[junction] = newCost;
        arrival[junction] = exit;
        open.Enqueue(junction, newCost + Estimate(junction));
    }

    /// <summary>No way is shorter than the straight one, and no road is liked better than its length.</summary>
    double Estimate(int junction)
    {
        var (dx, dy) = (network.Junctions[junction].X - goal.X, network.Junctions[junction].Y - goal.Y);
        return Math.Sqrt(dx * dx + dy * dy);
    }

    void TryGoal(int junction)
    {
        var road = network.Roads[goal.Road];
        if (junction == road.From) TryGoal(junction, new(goal.Road, false), goal.Along * road.Dislike);
        if (junction == road.To && !road.IsOneWay) TryGoal(junction, new(goal.Road, true), (road.Length - goal.Along) * road.Dislike);
    }

    void TryGoal(int junction, Exit end, double rest)
    {
        if (cost[junction] + rest < bestCost) (bestCost, bestEnd, bestEntry) = (cost[junction] + rest, end, junction);
    }

    List<Exit> ListRoads()
    {
        var roads = new List<Exit> { bestEnd };
        for (var junction = bestEntry; junction is { } at;)
        {
            roads.Add(arrival[at]);
            // the start's road is never driven a second time from end to end, so it is the first
            junction = arrival[at].Road == start.Road ? null : network.BeginningOf(arrival[at]);
        }
        roads.Reverse();
        return roads;
    }
}
