namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Creates walkways beside roads.</summary>
sealed class PedestrianLines(RecordSource records)
{
    const float NodeHeight = 2;
    readonly List<Vector3> points = new(128);
    readonly List<Vector3> movedLine = new(128);

    /// <summary>
    /// Links two nodes by a walkway along the line. If the line is short, there are no nodes between them. A positive offset lies to the
    /// right of the line's direction.
    /// </summary>
    public void Connect(RuntimeSegmentCustom segment, PedestrianNodeData start, PedestrianNodeData end, List<Vector3>? line,
        float spacing, float width, float lateralOffset, float chanceToSpawn = 1)
    {
        PedestrianNodeUtils.CreateLinePointsNonAlloc(line, spacing, points, movedLine, lateralOffset, skipEdges: true);
        PedestrianNodeData last = start;
        foreach (Vector3 point in points)
        {
            PedestrianNodeData node = segment.CreatePedestrianNodeNonAlloc(
                records.PedestrianNode(),
                point,
                width,
                NodeHeight,
                NodeShapeType.Circle,
                endNode: false);
            node.ChanceToSpawn = chanceToSpawn;
            last.ConnectNext(node);
            last = node;
        }
        last.ConnectNext(end);
    }

    public void AddCrosswalk(TrafficNodeData node, float width) =>
        node.CreateCrosswalkNonAlloc(records.PedestrianNode(), records.PedestrianNode(), width);
}
