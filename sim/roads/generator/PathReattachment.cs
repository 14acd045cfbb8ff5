namespace Streethaul.Sim.Roads;

public static partial class PathAttachHelper
{
    /// <summary>A path, the nodes to which it is attached, and what else changes.</summary>
    public readonly record struct PathAttachInfo(Path? SelectedPath, TrafficNode? SourceTrafficNode, TrafficNode? TargetTrafficNode)
    {
        public int SourceLaneIndex { get; init; }
        public int TargetLaneIndex { get; init; }

        /// <summary>Whether the path's object becomes a child of the new first node.</summary>
        public bool ShouldReparent { get; init; }

        /// <summary>Whether the ends of the path move onto the lanes.</summary>
        public bool AttachToNodes { get; init; }

        /// <summary>Whether the path leads through a road piece, not from one piece to the next.</summary>
        public bool IsRightSide { get; init; }

        /// <summary>Whether the path ends on a lane with the same index as the lane at its start.</summary>
        public bool ConnectSameIndex { get; init; }
    }

    /// <summary>Attaches a path to other traffic nodes. Its inner control nodes don't move.</summary>
    public static void Attach(PathAttachInfo info)
    {
        if (info is not { SelectedPath: { } path, SourceTrafficNode: { } source, TargetTrafficNode: { } target })
            return;
        path.SourceTrafficNode?.TryToRemovePath(path);
        var targetLane = info.ConnectSameIndex ? info.SourceLaneIndex : info.TargetLaneIndex;
        while (path.Nodes.Count < 2)
            path.AddNode();
        Vector3[] positions = [.. path.Nodes.Select(node => node.Position)];
        if (info.AttachToNodes)
            Attach(path, info.SourceLaneIndex, targetLane, source, target, info.IsRightSide);
        path.SourceTrafficNode = source;
        path.ConnectedTrafficNode = target;
        path.ConnectedLaneIndex = targetLane;
        source.AddPath(path, info.SourceLaneIndex, info.ShouldReparent, isExternalLane: !info.IsRightSide);
        for (var i = 1; i + 1 < positions.Length; i++)
            path.Nodes[i].Position = positions[i];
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

    /// <summary>Moves the ends of a path back onto the lanes of its traffic nodes. Call this after the nodes have moved.</summary>
    public static void Reattach(Path selectedPath, bool rightSide)
    {
        if (selectedPath is { SourceTrafficNode: { } source, ConnectedTrafficNode: { } target })
            Attach(selectedPath, selectedPath.SourceLaneIndex, selectedPath.ConnectedLaneIndex, source, target, rightSide);
    }
}
