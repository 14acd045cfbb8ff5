using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>Which lanes lead into which, before the roads come into the world and their ends find each other.</summary>
sealed class LaneLinks
{
    readonly Dictionary<PathData, Lane> lanes = new(ReferenceEqualityComparer.Instance);
    readonly ILookup<Vector3, TrafficNodeData> nodes;
    int searches;

    public LaneLinks(IReadOnlyList<RuntimeSegmentCustom> roads)
    {
        nodes = roads.SelectMany(static road => road.Nodes).ToLookup(static node => node.Position);
        foreach (var road in roads)
            foreach (var node in road.Nodes)
                foreach (var path in PathsFrom(node)) lanes[path] = new Lane(node, road.Nodes[path.ConnectedNodeIndex]);
    }

    /// <summary>Whether cars can still get from each street before the lane to each one behind it.</summary>
    public bool CanDoWithout(PathData path)
    {
        var lane = lanes[path];
        var before = StreetsNextTo(lane, Before);
        var behind = StreetsNextTo(lane, Behind);
        return before.Count > 0 && behind.Count > 0 && before.TrueForAll(street => Reaches(street, behind, lane));
    }

    /// <summary>Whether a crossing lies at both ends of the lane.</summary>
    public bool JoinsCrossings(PathData path) => LiesAtCrossing(lanes[path].Start) && LiesAtCrossing(lanes[path].End);

    bool LiesAtCrossing(TrafficNodeData node) => PartnersOf(node).Any(static partner => !partner.Owner!.StraightRoad);

    bool Reaches(Lane from, List<Lane> streets, Lane closed)
    {
        searches++;
        var missing = new HashSet<Lane>(streets);
        var next = new Queue<Lane>([from]);
        missing.Remove(from);
        while (missing.Count > 0 && next.TryDequeue(out var lane))
            foreach (var way in Behind(lane))
            {
                if (way == closed || way.IsClosed || way.LastSearch == searches) continue;
                way.LastSearch = searches;
                missing.Remove(way);
                next.Enqueue(way);
            }
        return missing.Count == 0;
    }

    /// <summary>On the far side of the crossings there.</summary>
    static List<Lane> StreetsNextTo(Lane lane, Func<Lane, IEnumerable<Lane>> neighbours)
    {
        HashSet<Lane> found = [];
        var next = new Queue<Lane>([lane]);
        while (next.TryDequeue(out var at))
            foreach (var neighbour in neighbours(at))
                if (!neighbour.IsClosed && found.Add(neighbour) && !neighbour.IsStreet) next.Enqueue(neighbour);
        return [.. found.Where(static one => one.IsStreet)];
    }

    Lane[] Behind(Lane lane) => lane.Behind ??= [.. PartnersOf(lane.End).SelectMany(PathsFrom).Select(path => lanes[path])];

    IEnumerable<Lane> Before(Lane lane) =>
        from partner in PartnersOf(lane.Start)
        from path in partner.Owner!.AllPaths
        where !path.External
        let before = lanes[path]
        where before.End == partner
        select before;

    IEnumerable<TrafficNodeData> PartnersOf(TrafficNodeData node) => nodes[node.Position].Where(other => other.Owner != node.Owner);

    public static IEnumerable<PathData> PathsFrom(TrafficNodeData node) =>
        node.Owner!.AllPaths.Skip(node.MinLocalPathIndex).Take(node.PathCount).Where(static path => !path.External);

    /// <summary>PERF: a search may pass all lanes of a tile, and there may be one for each of them. So they know each other, and whether it has passed.</summary>
    sealed class Lane(TrafficNodeData start, TrafficNodeData end)
    {
        public readonly TrafficNodeData Start = start, End = end;
        public Lane[]? Behind;
        public int LastSearch;

        public bool IsClosed => Start.Weight == 0;
        public bool IsStreet => Start.Owner!.StraightRoad;
    }
}
