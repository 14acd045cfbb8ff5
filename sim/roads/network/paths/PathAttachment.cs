namespace Streethaul.Sim.Roads;

/// <summary>Moves the two ends of a path to the lanes of its nodes.</summary>
public static class PathAttachment
{
    /// <summary>Moves the start to the path's lane at the first node.</summary>
    public static void AttachSourceNode(this Path path, bool sourceExternal, bool autoRecalcPath = true)
    {
        if (path.SourceTrafficNode is not { } source || path.nodes.Count == 0)
            return;
        var laneIndex = source.GetLaneIndexOfPath(path, sourceExternal);
        path.nodes[0].Position = PathAttachHelper.GetSourceAttachPosition(path, laneIndex, sourceExternal);
        if (autoRecalcPath)
            path.CreatePath();
    }

    public static void AttachConnectedNode(this Path path, int laneIndex, bool connectedExternal, bool autoRecalcPath = true)
    {
        if (path.ConnectedTrafficNode is null || path.nodes.Count == 0)
            return;
        path.nodes[^1].Position = PathAttachHelper.GetTargetAttachPosition(path, laneIndex, connectedExternal);
        path.ConnectedLaneIndex = laneIndex;
        if (autoRecalcPath)
            path.CreatePath();
    }

    public static void AttachConnectedNode(this Path path, bool connectedExternal, bool autoRecalcPath = true) =>
        path.AttachConnectedNode(path.ConnectedLaneIndex, connectedExternal, autoRecalcPath);

    /// <summary>The lane index is used only if the path has no lane at its end yet.</summary>
    public static void AttachToTrafficNodes(this Path path, int laneIndex, bool sourceExternal, bool connectedExternal)
    {
        path.AttachSourceNode(sourceExternal, autoRecalcPath: false);
        path.AttachConnectedNode(
            path.ConnectedLaneIndex == -1 ? laneIndex : path.ConnectedLaneIndex,
            connectedExternal,
            autoRecalcPath: false);
        path.CreatePath();
    }

    public static void AttachToNodes(this Path path, bool sourceExternalLane, bool connectedExternal)
    {
        if (path.ConnectedLaneIndex != -1)
            path.AttachToTrafficNodes(path.ConnectedLaneIndex, sourceExternalLane, connectedExternal);
    }

    /// <summary>
    /// Like <see cref="AttachToTrafficNodes"/>, but finds out itself on which sides of its nodes the path starts and ends.
    /// </summary>
    public static void AutoAttachToTrafficNodes(this Path path)
    {
        var sourceExternal = path.SourceTrafficNode?.IsExternalPath(path) ?? false;
        path.AttachSourceNode(sourceExternal, autoRecalcPath: false);
        path.AttachConnectedNode(EndsOnExternalSide(path, sourceExternal), autoRecalcPath: false);
        path.CreatePath();
    }

    static bool EndsOnExternalSide(Path path, bool sourceExternal)
    {
        if (path is not { SourceTrafficNode: { } source, ConnectedTrafficNode: { } connected })
            return false;
        var ahead = Vector3.Dot(source.Transform.Position - connected.Transform.Position, connected.Transform.Forward);
        var side = sourceExternal ? ahead < 0 : ahead > 0;
        var leavesCrossroad = path.TrafficLightCrossroad != connected.TrafficLightCrossroad;
        // Each of these alone swaps the side, so two of them cancel each other out.
        return leavesCrossroad ^ path.InversedSideConnection ^ side;
    }

    /// <summary>If the path joins another one, ConnectedLaneIndex becomes the lane on which that other path starts.</summary>
    public static void FindConnectedLaneForPathPoint(this Path path)
    {
        if (path.PathConnectionType != PathConnectionType.PathPoint)
            return;
        path.ConnectedLaneIndex = path.ConnectedPath is { SourceTrafficNode: { } source } joined
            ? source.GetLaneIndexOfPath(joined, externalDirection: false)
            : -1;
    }
}
