/*
 * Builds the pedestrian nodes of a road piece at run time and links them into crosswalks and
 * walkways. Every way of adding nodes ends in CreatePedestrianNodeNonAlloc, which fills one node
 * and appends it to the segment's PedestrianNodes; the methods above it pick the points, allocate
 * nodes and link neighbours with ConnectPrevious. End nodes look up the nearest traffic node, so
 * the segment needs its traffic nodes first. DestroyPedestrianNodes cuts the links again and
 * empties the list.
 */
namespace Streethaul.Sim.Roads.Runtime;

public static class SegmentPedestrianNodes
{
    /// <summary>Adds a crosswalk between the first and the last point, or a walkway along all points.</summary>
    public static void AddPedestrianNodes(this RuntimeSegmentCustom segment, List<Vector3> points, bool crosswalk,
        float width, float height, NodeShapeType crosswalkShapeType)
    {
        if (crosswalk)
        {
            // Throws if there are fewer than two points, whereas the walkway below accepts an
            // empty list and adds nothing.
            segment.AddPedestrianCrosswalk(points, width, height, crosswalkShapeType);
            return;
        }
        PedestrianNodeData? previous = null;
        for (var i = 0; i < points.Count; i++)
        {
            // Of four points, 0 and 3 are ends and get the index of a traffic node, while 1 and 2
            // get -1. A single point is an end too, but stays unlinked.
            var isEnd = i == 0 || i == points.Count - 1;
            var node = segment.CreatePedestrianNode(points[i], width, height, NodeShapeType.Circle, isEnd);
            if (previous is not null)
                node.ConnectPrevious(previous);
            previous = node;
        }
    }

    public static void AddPedestrianNodes(this RuntimeSegmentCustom segment, IEnumerable<Component> points, bool crosswalk,
        float width, float height, NodeShapeType crosswalkShapeType) =>
        segment.AddPedestrianNodes(PositionsOf(points), crosswalk, width, height, crosswalkShapeType);

    public static (PedestrianNodeData First, PedestrianNodeData Second) AddPedestrianCrosswalk(this RuntimeSegmentCustom segment,
        List<Vector3> points, float width, float height, NodeShapeType crosswalkShapeType)
    {
        if (points.Count < 2)
            throw new ArgumentException("Should be at least 2 points");
        // Points in between are ignored: of five, only 0 and 4 become nodes.
        return segment.AddPedestrianCrosswalk(points[0], points[^1], width, height, crosswalkShapeType);
    }

    public static (PedestrianNodeData First, PedestrianNodeData Second) AddPedestrianCrosswalk(this RuntimeSegmentCustom segment,
        IEnumerable<Component> points, float width, float height, NodeShapeType crosswalkShapeType) =>
        segment.AddPedestrianCrosswalk(PositionsOf(points), width, height, crosswalkShapeType);

    public static (PedestrianNodeData First, PedestrianNodeData Second) AddPedestrianCrosswalk(this RuntimeSegmentCustom segment,
        Vector3 position1, Vector3 position2, float width, float height, NodeShapeType crosswalkShapeType)
    {
        var first = new PedestrianNodeData();
        var second = new PedestrianNodeData();
        segment.AddPedestrianCrosswalkNonAlloc(first, second, position1, position2, width, height, crosswalkShapeType);
        return (first, second);
    }

    /// <summary>
    /// Fills two nodes that the caller supplies. They must be different objects, and not in use by
    /// another piece, because their owner and position are overwritten.
    /// </summary>
    public static void AddPedestrianCrosswalkNonAlloc(
        this RuntimeSegmentCustom segment,
        PedestrianNodeData previous,
        PedestrianNodeData current,
        Vector3 position1,
        Vector3 position2,
        float width,
        float height,
        NodeShapeType crosswalkShapeType)
    {
        segment.CreatePedestrianNodeNonAlloc(previous, position1, width, height, crosswalkShapeType, endNode: true);
        segment.CreatePedestrianNodeNonAlloc(current, position2, width, height, crosswalkShapeType, endNode: true);
        current.ConnectPrevious(previous);
    }

    public static PedestrianNodeData CreatePedestrianNode(this RuntimeSegmentCustom segment, Vector3 position,
        float width, float height, NodeShapeType nodeShapeType, bool endNode) =>
        segment.CreatePedestrianNodeNonAlloc(new PedestrianNodeData(), position, width, height, nodeShapeType, endNode);

    /// <summary>An end node is assigned to the nearest traffic node.</summary>
    public static PedestrianNodeData CreatePedestrianNodeNonAlloc(this RuntimeSegmentCustom segment, PedestrianNodeData pedestrianNode,
        Vector3 position, float width, float height, NodeShapeType nodeShapeType, bool endNode)
    {
        // The lookup comes first, so if it finds no node, the exception leaves the pedestrian node
        // unchanged and out of the list. Existing links aren't reset here; a reused node must
        // arrive without them.
        pedestrianNode.ConnectedNodeIndex = endNode ? segment.GetClosestNode(position)!.LocalNodeIndex : -1;
        pedestrianNode.Owner = segment;
        pedestrianNode.Position = position;
        pedestrianNode.NodeShapeType = nodeShapeType;
        pedestrianNode.Width = width;
        pedestrianNode.Height = height;
        segment.PedestrianNodes.Add(pedestrianNode);
        return pedestrianNode;
    }

    public static void DestroyPedestrianNodes(this RuntimeSegmentCustom segment)
    {
        // The links must be cut before the list is cleared, since the list is how the nodes are
        // found.
        foreach (var node in segment.PedestrianNodes)
        {
            node.Next = null;
            node.Previous = null;
            node.CustomConnectedNodes = null;
        }
        // Traffic nodes refer to the crosswalk ends themselves, so they would otherwise still
        // point to removed nodes.
        foreach (var node in segment.Nodes)
        {
            node.CrosswalkNodeLeft = null;
            node.CrosswalkNodeRight = null;
        }
        segment.PedestrianNodes.Clear();
    }

    /// <summary>
    /// Takes a snapshot: components that move later don't affect the list.
    /// </summary>
    static List<Vector3> PositionsOf(IEnumerable<Component> points) => [.. points.Select(point => point.Transform.Position)];
}
