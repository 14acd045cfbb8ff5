namespace Streethaul.Sim.Roads;

/// <summary>Keeps a custom piece together when its nodes have been moved by hand.</summary>
public static class CustomSegments
{
    public static void UpdateSegmentNodes(this RoadSegmentCreator creator, TrafficNode relatedNode)
    {
        if (creator.roadSegmentType == RoadSegmentType.CustomSegment)
            creator.RecalculateCustomSegment();
        if (!creator.IsCustomStraight)
            return;
        creator.AttachInnerExternalPaths(relatedNode);
        creator.RecalculateCustomPath(recreatePath: false);
    }

    public static void RecalculateCustomSegment(this RoadSegmentCreator creator, bool ignoreCrosswalkFlag = false)
    {
        if (ignoreCrosswalkFlag || creator.roadSegmentCreatorConfig.AutoRecalculateCrosswalk)
            creator.ProcessCrosswalkConnections();
    }

    /// <summary>Fits the paths of a node to its lanes. The end of a one-way road has none into the piece.</summary>
    public static void UpdatePaths(this RoadSegmentCreator creator, TrafficNode trafficNode)
    {
        if (!trafficNode.HasRightLanes)
            trafficNode.ClearPaths(external: false, allowClearArray: true);
        creator.AttachDefaultPaths(trafficNode);
        creator.AttachInnerExternalPaths(trafficNode);
    }

    public static void AttachDefaultPaths(this RoadSegmentCreator creator, TrafficNode trafficNode) =>
        trafficNode.IterateAllPaths(path => path.AutoAttachToTrafficNodes(), includeExternal: false);

    public static void AttachInnerExternalPaths(this RoadSegmentCreator creator, TrafficNode trafficNode) =>
        trafficNode.IterateExternalPaths((path, laneIndex) =>
            path.AttachToTrafficNodes(laneIndex, sourceExternal: true, connectedExternal: true));
}
