using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>Which lanes lead into which, before the roads come into the world and their ends find each other.</summary>
sealed class LaneLinks
{
    readonly Dictionary<PathData, (TrafficNodeData Start, TrafficNodeData End)> ends = new(ReferenceEqualityComparer.Instance);
    readonly ILookup<Vector3, TrafficNodeData> nodes;

    public LaneLinks(IReadOnlyList<RuntimeSegmentCustom> roads)
    {
        nodes = roads.SelectMany(static road => road.Nodes).ToLookup(static node => node.Position);
        foreach (var road in roads)
            foreach (var node in road.Nodes)
                foreach (var path in PathsFrom(node)) ends[path] = (node, road.Nodes[path.ConnectedNodeIndex]);
    }

    /// <summary>Whether cars can still get from each street before the lane to each one behind it.</summary>
    public bool CanDoWithout(PathData lane)
    {
        var before = StreetsNextTo(lane, Before);
        var behind = StreetsNextTo(lane, Behind);
        return before.Count > 0 && behind.Count > 0 && before.TrueForAll(street => Reaches(street, behind, lane));
    }

    bool Reaches(PathData from, List<PathData> streets, PathData closed)
    {
        HashSet<PathData> reached = new(ReferenceEqualityComparer.Instance);
        var missing = new HashSet<PathData>(streets, ReferenceEqualityComparer.Instance);
        var next = new Queue<PathData>([from]);
        missing.Remove(from);
        while (missing.Count > 0 && next.TryDequeue(out var path))
            foreach (var way in Behind(path))
            {
                if (way == closed || ends[way].Start.Weight == 0 || !reached.Add(way)) continue;
                missing.Remove(way);
                next.Enqueue(way);
            }
        return missing.Count == 0;
    }

    /// <summary>On the far side of the crossings there.</summary>
    List<PathData> StreetsNextTo(PathData lane, Func<PathData, IEnumerable<PathData>> neighbours)
    {
        HashSet<PathData> found = new(ReferenceEqualityComparer.Instance);
        var next = new Queue<PathData>([lane]);
        while (next.TryDequeue(out var path))
            foreach (var neighbour in neighbours(path))
                if (ends[neighbour].Start.Weight > 0 && found.Add(neighbour) && !IsStreet(neighbour)) next.Enqueue(neighbour);
        return [.. found.Where(IsStreet)];
    }

    bool IsStreet(PathData path) => ends[path].Start.Owner!.StraightRoad;

    IEnumerable<PathData> Behind(PathData path) => PartnersOf(ends[path].End).SelectMany(PathsFrom);

    IEnumerable<PathData> Before(PathData path) =>
        from partner in PartnersOf(ends[path].Start)
        from before in partner.Owner!.AllPaths
        where !before.External && ends[before].End == partner
        select before;

    IEnumerable<TrafficNodeData> PartnersOf(TrafficNodeData node) => nodes[node.Position].Where(other => other.Owner != node.Owner);

    static IEnumerable<PathData> PathsFrom(TrafficNodeData node) =>
        node.Owner!.AllPaths.Skip(node.MinLocalPathIndex).Take(node.PathCount).Where(static path => !path.External);
}
