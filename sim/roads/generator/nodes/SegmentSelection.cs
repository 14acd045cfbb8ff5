namespace Streethaul.Sim.Roads;

/// <summary>What is selected in the road editor: the node and the path of a piece, and how far its nodes were dragged.</summary>
public static class SegmentSelection
{
    /// <summary>Null while no path is selected.</summary>
    public static Path? GetSelectedPath(this RoadSegmentCreator creator) =>
        creator.TryToGetNode(creator.selectedTrafficNodeIndex)?.GetPathByAbsoluteIndex(creator.selectedPathIndex);

    /// <summary>Null for the path unselects the current one.</summary>
    public static void ForceSelectPath(this RoadSegmentCreator creator, TrafficNode? sourceTrafficNode, Path? path)
    {
        var before = creator.GetSelectedPath();
        creator.selectedTrafficNodeIndex = sourceTrafficNode is null ? -1 : creator.GetNodeIndex(sourceTrafficNode);
        creator.selectedPathIndex = sourceTrafficNode is null || path is null ? -1
            : sourceTrafficNode.Lanes.SelectMany(lane => lane.paths).ToList().IndexOf(path);
        var now = creator.GetSelectedPath();
        if (now != before)
            creator.OnPathSelectionChangedEvent(now);
    }

    // ---- dragged nodes ----

    public static void SetNodeOffset(this RoadSegmentCreator creator, int index, Vector3 offset)
    {
        if (creator.NodeOffsets.Length != creator.TrafficNodeCount)
            creator.NodeOffsets = new Vector3[creator.TrafficNodeCount];
        creator.NodeOffsets[index] = offset;
    }

    public static Vector3 GetNodeOffset(this RoadSegmentCreator creator, int index) =>
        creator.NodeOffsets.Length == creator.TrafficNodeCount ? creator.NodeOffsets[index] : Vector3.Zero;

    public static void ClearNodeOffsets(this RoadSegmentCreator creator) => creator.NodeOffsets = [];
}
