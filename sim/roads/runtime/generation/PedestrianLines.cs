namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Creates walkways beside roads.</summary>
sealed class PedestrianLines(RecordSource records)
{
    readonly List<Vector3> points = new(128);
    readonly List<Vector3> movedLine = new(128);
    readonly List<PedestrianNodeData> nodes = new(128);

    /// <summary>
    /// Links two nodes by a walkway along the line. If the line is short, there are no nodes between them. A positive offset lies to the
    /// right of the line's direction.
    /// </summary>
    public void Connect(RuntimeSegmentCustom segment, PedestrianNodeData start, PedestrianNodeData end, List<Vector3>? line,
        float spacing, float width, float lateralOffset, float chanceToSpawn = 1)
    {
        var last = start;
        foreach (var node in Create(segment, line, spacing, width, lateralOffset))
        {
            node.ChanceToSpawn = chanceToSpawn;
            if (last == start)
                start.ConnectNext(node);
            last = node;
        }
        last.ConnectNext(end);
    }

    /// <summary>Creates linked nodes between the ends of the line. The list is valid until the next call.</summary>
    public List<PedestrianNodeData> Create(
        RuntimeSegmentCustom segment,
        List<Vector3>? line,
        float spacing,
        float width,
        float lateralOffset)
    {
        PedestrianNodeUtils.CreateLinePointsNonAlloc(line, spacing, points, movedLine, lateralOffset, skipEdges: true);
        nodes.Clear();
        foreach (var point in points)
        {
            var node = segment.CreatePedestrianNodeNonAlloc(
                records.PedestrianNode(),
                point,
                width,
                CrosswalkExtension.NodeHeight,
                NodeShapeType.Circle,
                endNode: false);
            if (nodes.Count > 0)
                nodes[^1].ConnectNext(node);
            nodes.Add(node);
        }
        return nodes;
    }

    public void AddCrosswalk(TrafficNodeData node, float width) =>
        node.CreateCrosswalkNonAlloc(records.PedestrianNode(), records.PedestrianNode(), width);
}
