namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// The two places at a traffic node between which pedestrians cross the road. Side -1 or index 0 lies beside the node's own lanes and
/// is called right; side +1 or index 1 is the left one.
/// </summary>
public static class CrosswalkExtension
{
    internal const float NodeHeight = 2;

    /// <summary>Relative to the node's position and rotation.</summary>
    public static Vector3 GetCrosswalkOffset(this TrafficNodeData node, int side) =>
        node.CrosswalkOffset with { X = (node.CrosswalkOffset.X + node.CalculatedRouteWidth) * side };

    public static Vector3 GetCrosswalkPosition(this TrafficNodeData node, int side) =>
        node.Position + Vector3.Transform(node.GetCrosswalkOffset(side), node.Rotation);

    public static void CreateCrosswalk(this TrafficNodeData node, float width) =>
        node.CreateCrosswalkNonAlloc(new PedestrianNodeData(), new PedestrianNodeData(), width);

    public static void CreateCrosswalk(this TrafficNodeData node, float width, Vector3 rightPosition, Vector3 leftPosition) =>
        node.CreateCrosswalkNonAlloc(new PedestrianNodeData(), new PedestrianNodeData(), width, rightPosition, leftPosition);

    public static void CreateCrosswalkNonAlloc(this TrafficNodeData node, PedestrianNodeData right, PedestrianNodeData left, float width) =>
        node.CreateCrosswalkNonAlloc(right, left, width, node.GetCrosswalkPosition(-1), node.GetCrosswalkPosition(1));

    /// <summary>Replaces the node's crosswalk. The two new nodes are not linked with each other.</summary>
    public static void CreateCrosswalkNonAlloc(this TrafficNodeData node, PedestrianNodeData right, PedestrianNodeData left,
        float width, Vector3 rightPosition, Vector3 leftPosition)
    {
        node.RemoveFromOwner(node.CrosswalkNodeRight);
        node.RemoveFromOwner(node.CrosswalkNodeLeft);
        node.CrosswalkNodeRight = node.Place(right, rightPosition, width);
        node.CrosswalkNodeLeft = node.Place(left, leftPosition, width);
    }

    static void RemoveFromOwner(this TrafficNodeData node, PedestrianNodeData? crosswalkNode)
    {
        if (crosswalkNode is not null)
            node.Owner!.PedestrianNodes.Remove(crosswalkNode);
    }

    static PedestrianNodeData Place(this TrafficNodeData node, PedestrianNodeData crosswalkNode, Vector3 position, float width)
    {
        var owner = node.Owner!;
        owner.CreatePedestrianNodeNonAlloc(crosswalkNode, position, width, NodeHeight, NodeShapeType.Circle, endNode: false);
        crosswalkNode.ConnectedNodeIndex = owner.GetNodeIndex(node);
        if (owner is { LightStateContainer: { } lights, ForceDisableLight: false })
            crosswalkNode.LightIndex = PedestrianLight(node.LightIndex, lights.lightCount);
        return crosswalkNode;
    }

    /// <summary>
    /// Pedestrians cross while the cars of the other road drive. If there are more than two groups, the last one is for pedestrians.
    /// </summary>
    static int PedestrianLight(int roadLight, int lightCount) => lightCount == 2 ? (roadLight + 1) % 2 : lightCount - 1;

    public static PedestrianNodeData? GetCrosswalkNode(this TrafficNodeData node, int index) => index switch
    {
        0 => node.CrosswalkNodeRight,
        1 => node.CrosswalkNodeLeft,
        _ => null,
    };

    public static int GetCrosswalkNodeIndex(this TrafficNodeData node, PedestrianNodeData crosswalkNode)
    {
        if (crosswalkNode == node.CrosswalkNodeRight)
            return 0;
        return crosswalkNode == node.CrosswalkNodeLeft ? 1 : -1;
    }
}
