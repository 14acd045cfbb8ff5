namespace Streethaul.Maps;

/// <summary>
/// Reduces a road network to its largest part in which every junction can be reached from every other one. This removes one-way roads that
/// lead off the map or come from there, and roads whose connection to the others isn't on the map.
/// </summary>
static class MainNetwork
{
    public static RoadNetwork Of(RoadNetwork all)
    {
        var kept = LargestPart(all);
        var newNumber = new int[all.Junctions.Length];
        for (int i = 0, next = 0; i < newNumber.Length; i++)
            newNumber[i] = kept[i] ? next++ : -1;
        return new(
            [.. all.Junctions.Where((_, i) => kept[i])],
            [.. all.Roads.Where(r => kept[r.From] && kept[r.To]).Select(r => r with { From = newNumber[r.From], To = newNumber[r.To] })],
            all.Points);
    }

    static bool[] LargestPart(RoadNetwork all)
    {
        var best = new bool[all.Junctions.Length];
        var bestSize = 0;
        var seen = new bool[all.Junctions.Length];
        var unseen = seen.Length;
        var against = new RoadNetwork(all.Junctions, [.. all.Roads.Select(r => r with { From = r.To, To = r.From })], all.Points);
        for (var start = 0; unseen > bestSize; start++)
        {
            if (seen[start])
                continue;
            var from = FindReachable(all, start);
            var part = FindReachable(against, start);
            var size = 0;
            for (var i = 0; i < part.Length; i++)
            {
                part[i] &= from[i];
                if (!part[i])
                    continue;
                seen[i] = true;
                size++;
            }
            unseen -= size;
            if (size > bestSize)
            {
                best = part;
                bestSize = size;
            }
        }
        return best;
    }

    static bool[] FindReachable(RoadNetwork network, int start)
    {
        var reached = new bool[network.Junctions.Length];
        reached[start] = true;
        var open = new Stack<int>([start]);
        while (open.TryPop(out var junction))
            foreach (var exit in network.ExitsOf(junction))
            {
                var end = network.EndOf(exit);
                if (reached[end])
                    continue;
                reached[end] = true;
                open.Push(end);
            }
        return reached;
    }
}
