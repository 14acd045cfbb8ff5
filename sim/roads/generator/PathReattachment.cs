namespace Streethaul.Sim.Roads;

public static partial class PathAttachHelper
{
    /// <summary>Which path goes from where to where, and what changes on the way.</summary>
    public readonly record struct PathAttachInfo(Path? SelectedPath, TrafficNode? SourceTrafficNode, TrafficNode? TargetTrafficNode)
    {
        public int SourceLaneIndex { get; init; }
        public int TargetLaneIndex { get; init; }

        /// <summary>The path's object moves below its new first node.</summary>
        public bool ShouldReparent { get; init; }

        /// <summary>The ends of the path move onto the lanes.</summary>
        public bool AttachToNodes { get; init; }

        /// <summary>The path leads through a piece of road, not from one piece to the next.</summary>
        public bool IsRightSide { get; init; }

        /// <summary>The path ends on a lane with the number of its first one.</summary>
        public bool ConnectSameIndex { get; init; }
    }

    /// <summary>Gives a path other nodes. Its inner control nodes stay where they are.</summary>
    public static void Attach(PathAttachInfo info)
    {
        if (info is not { SelectedPath: { } path, SourceTrafficNode: { } source, TargetTrafficNode: { } target })
            return;
        path.SourceTrafficNode?.TryToRemovePath(path);
        int targetLane = info.ConnectSameIndex ? info.SourceLaneIndex : info.TargetLaneIndex;
        while (path.Nodes.Count < 2)
            path.AddNode();
        Vector3[] places = [.. path.Nodes.Select(node => node.Position)];
        if (info.AttachToNodes)
            Attach(path, info.SourceLaneIndex, targetLane, source, target, info.IsRightSide);
        path.SourceTrafficNode = source;
        path.ConnectedTrafficNode = target;
        path.ConnectedLaneIndex = targetLane;
        source.AddPath(path, info.SourceLaneIndex, info.ShouldReparent, isExternalLane: !info.IsRightSide);
        for (int i = 1; i + 1 < places.Length; i++)
            path.Nodes[i].Position = places[i];
        path.CreatePath();
    }

    /// <summary>Moves the ends of a path onto the lanes of two nodes.</summary>
    public static void Attach(
        Path selectedPath,
        int sourceLaneIndex,
        int connectedLaneIndex,
        TrafficNode sourceTrafficNode,
        TrafficNode targetTrafficNode,
        bool rightSide)
    {
        selectedPath.Transform.LocalPosition = Vector3.Zero;
        if (selectedPath.Nodes.Count > 0)
            selectedPath.Nodes[0].Position = sourceTrafficNode.GetLanePosition(sourceLaneIndex, leftLane: !rightSide);
        if (selectedPath.Nodes.Count > 1)
            selectedPath.Nodes[^1].Position = targetTrafficNode.GetLanePosition(connectedLaneIndex, leftLane: rightSide);
    }

    /// <summary>After the nodes of the path have moved.</summary>
    public static void Reattach(Path selectedPath, bool rightSide)
    {
        if (selectedPath is { SourceTrafficNode: { } source, ConnectedTrafficNode: { } target })
            Attach(selectedPath, selectedPath.SourceLaneIndex, selectedPath.ConnectedLaneIndex, source, target, rightSide);
    }
}
