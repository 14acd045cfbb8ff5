namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Keeps a set of road pieces, so that they can be added to the running city again and again.</summary>
public sealed class RoadNetworkAsset : AssetRecord
{
    public List<RuntimeSegmentCustomPacked> PackedSegments = [];

    /// <summary>
    /// Stores copies of the pieces, without links to pieces outside the set. This also resets the ids of the given pieces and of their
    /// pedestrian nodes, so call it before the pieces are added to the running city, or after they were removed.
    /// </summary>
    public void Pack(List<RuntimeSegmentCustom> segments)
    {
        var nodes = Number(segments.SelectMany(segment => segment.Nodes));
        var pedestrianNodes = Number(segments.SelectMany(segment => segment.PedestrianNodes));
        PackedSegments = [.. segments.Select(Pack)];
        foreach (var (node, number) in pedestrianNodes)
            node.RuntimeID = number;
        foreach (var segment in segments)
            segment.CrossroadID = 0;

        RuntimeSegmentCustomPacked Pack(RuntimeSegmentCustom segment) => new()
        {
            Position = segment.Position,
            Nodes = [.. segment.Nodes.Select(node => new TrafficNodeDataPacked
            {
                Data = Copy(node),
                Index = nodes[node],
                ConnectedNodeIndex = Find(nodes, node.ConnectedExternalNode),
                CrosswalkNodeLeftIndex = Find(pedestrianNodes, node.CrosswalkNodeLeft),
                CrosswalkNodeRight = Find(pedestrianNodes, node.CrosswalkNodeRight),
            })],
            PedestrianNodes = [.. segment.PedestrianNodes.Select(node => new PedestrianNodeDataPacked
            {
                Data = node.Copy(),
                Index = pedestrianNodes[node],
                Previous = Find(pedestrianNodes, node.Previous),
                Next = Find(pedestrianNodes, node.Next),
            })],
            AllPaths = [.. segment.AllPaths.Select(CopyPath)],
        };
    }

    /// <summary>Creates new pieces with each call. They have no traffic lights.</summary>
    public List<RuntimeSegmentCustom> Unpack()
    {
        List<RuntimeSegmentCustom> segments = [.. PackedSegments.Select(Unpack)];
        List<TrafficNodeData> nodes = [.. segments.SelectMany(segment => segment.Nodes)];
        List<PedestrianNodeData> pedestrianNodes = [.. segments.SelectMany(segment => segment.PedestrianNodes)];
        foreach (var (node, packed) in nodes.Zip(PackedSegments.SelectMany(segment => segment.Nodes)))
        {
            node.ConnectedExternalNode = nodes.ElementAtOrDefault(packed.ConnectedNodeIndex);
            node.CrosswalkNodeLeft = pedestrianNodes.ElementAtOrDefault(packed.CrosswalkNodeLeftIndex);
            node.CrosswalkNodeRight = pedestrianNodes.ElementAtOrDefault(packed.CrosswalkNodeRight);
        }
        foreach (var (node, packed) in pedestrianNodes.Zip(PackedSegments.SelectMany(segment => segment.PedestrianNodes)))
        {
            node.Previous = pedestrianNodes.ElementAtOrDefault(packed.Previous);
            node.Next = pedestrianNodes.ElementAtOrDefault(packed.Next);
        }
        return segments;
    }

    static RuntimeSegmentCustom Unpack(RuntimeSegmentCustomPacked packed)
    {
        var segment = new RuntimeSegmentCustom(packed.Position);
        segment.Nodes.AddRange(packed.Nodes.Select(node => Copy(node.Data)));
        segment.PedestrianNodes.AddRange(packed.PedestrianNodes.Select(node => node.Data.Copy()));
        segment.AllPaths.AddRange(packed.AllPaths.Select(CopyPath));
        foreach (var node in segment.Nodes)
            node.Owner = segment;
        foreach (var node in segment.PedestrianNodes)
            node.Owner = segment;
        return segment;
    }

    static Dictionary<T, int> Number<T>(IEnumerable<T> nodes) where T : class =>
        nodes.Select((node, number) => (node, number)).ToDictionary();

    static int Find<T>(Dictionary<T, int> numbers, T? node) where T : class =>
        node is not null && numbers.TryGetValue(node, out var number) ? number : -1;

    /// <summary>The copy has no links to other nodes.</summary>
    static TrafficNodeData Copy(TrafficNodeData source)
    {
        var copy = new TrafficNodeData();
        source.Clone(copy, inverse: false);
        copy.LocalNodeIndex = source.LocalNodeIndex;
        copy.MinLocalPathIndex = source.MinLocalPathIndex;
        copy.MaxLocalPathIndex = source.MaxLocalPathIndex;
        return copy;
    }

    public static PathData CopyPath(PathData source) => source.Copy();
}
