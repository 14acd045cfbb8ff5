using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Finds which lanes lead into which. It works on roads that aren't in the running city yet, so their ends don't know each other.
/// </summary>
sealed class LaneLinks
{
    readonly Dictionary<PathData, Lane> lanes = new(ReferenceEqualityComparer.Instance);
    readonly ILookup<Vector3, TrafficNodeData> nodes;
    readonly ILookup<TrafficNodeData, Lane> lanesInto;
    int searches;

    public LaneLinks(IReadOnlyList<RuntimeSegmentCustom> roads)
    {
        nodes = roads.SelectMany(static road => road.Nodes).ToLookup(static node => node.Position);
        foreach (var road in roads)
            foreach (var node in road.Nodes)
                foreach (var path in PathsFrom(node))
                    lanes[path] = new Lane(node, road.Nodes[path.ConnectedNodeIndex]);
        lanesInto = lanes.Values.ToLookup(static lane => lane.End);
    }

    /// <summary>
    /// Returns whether cars can still get from each street before this lane to each street behind it if the lane is closed. False if there
    /// is no street on one of the two sides.
    /// </summary>
    public bool IsUnnecessary(PathData path)
    {
        var lane = lanes[path];
        var before = StreetsNextTo(lane, Before);
        var behind = StreetsNextTo(lane, Behind);
        return before.Count > 0 && behind.Count > 0 && before.TrueForAll(from => behind.TrueForAll(to => HasRoute(from, to, lane)));
    }

    /// <summary>Returns whether there is a junction at both ends of the lane.</summary>
    public bool JoinsJunctions(PathData path) => IsAtJunction(lanes[path].Start) && IsAtJunction(lanes[path].End);

    bool IsAtJunction(TrafficNodeData node) => PartnersOf(node).Any(static partner => !partner.Owner!.StraightRoad);

    /// <summary>
    /// Returns whether cars get from one lane to the other without the closed one. PERF: the search advances alternately from both ends. If
    /// there is no route, usually only a few lanes can be reached from one of the ends, while a search from the other end alone would visit
    /// the whole tile.
    /// </summary>
    bool HasRoute(Lane from, Lane to, Lane closed)
    {
        if (from == to)
            return true;
        if (to == closed)
            return false;
        var forwards = ++searches;
        var backwards = ++searches;
        from.LastSearch = forwards;
        to.LastSearch = backwards;
        var reached = new Queue<Lane>([from]);
        var leading = new Queue<Lane>([to]);
        while (reached.TryDequeue(out var last) && leading.TryDequeue(out var first))
            if (Meets(Behind(last), reached, forwards, backwards) || Meets(Before(first), leading, backwards, forwards))
                return true;
        return false;

        bool Meets(Lane[] neighbours, Queue<Lane> next, int search, int other)
        {
            foreach (var lane in neighbours)
            {
                if (lane.LastSearch == other)
                    return true;
                if (lane == closed || lane.IsClosed || lane.LastSearch == search)
                    continue;
                lane.LastSearch = search;
                next.Enqueue(lane);
            }
            return false;
        }
    }

    /// <summary>Returns the nearest streets in one direction. They lie on the far side of the junctions there.</summary>
    static List<Lane> StreetsNextTo(Lane lane, Func<Lane, IEnumerable<Lane>> neighbours)
    {
        HashSet<Lane> found = [];
        var next = new Queue<Lane>([lane]);
        while (next.TryDequeue(out var at))
            foreach (var neighbour in neighbours(at))
                if (!neighbour.IsClosed && found.Add(neighbour) && !neighbour.IsStreet)
                    next.Enqueue(neighbour);
        return [.. found.Where(static one => one.IsStreet)];
    }

    Lane[] Behind(Lane lane) => lane.Behind ??= [.. PartnersOf(lane.End).SelectMany(PathsFrom).Select(path => lanes[path])];

    Lane[] Before(Lane lane) => lane.Before ??= [.. PartnersOf(lane.Start).SelectMany(partner => lanesInto[partner])];

    IEnumerable<TrafficNodeData> PartnersOf(TrafficNodeData node) => nodes[node.Position].Where(other => other.Owner != node.Owner);

    public static IEnumerable<PathData> PathsFrom(TrafficNodeData node) =>
        node.Owner!.AllPaths.Skip(node.MinLocalPathIndex).Take(node.PathCount).Where(static path => !path.External);

    /// <summary>
    /// PERF: for each lane of a tile there may be a search that visits all others. So lanes store their neighbours and the last search that
    /// visited them, instead of using a dictionary.
    /// </summary>
    sealed class Lane(TrafficNodeData start, TrafficNodeData end)
    {
        public readonly TrafficNodeData Start = start, End = end;
        public Lane[]? Before, Behind;
        public int LastSearch;

        public bool IsClosed => Start.WhyClosed is not null;
        public bool IsStreet => Start.Owner!.StraightRoad;
    }
}
