namespace Streethaul.Sim.Roads;

/// <summary>Finds, adds and removes the traffic nodes of a piece.</summary>
public static class SegmentNodeList
{
    /// <summary>Null if the list has no such index.</summary>
    public static TrafficNode? TryToGetNode(this RoadSegmentCreator creator, int index) =>
        index >= 0 && index < creator.createdTrafficNodes.Count ? creator.createdTrafficNodes[index] : null;

    /// <summary>-1 for a node of another piece.</summary>
    public static int GetNodeIndex(this RoadSegmentCreator creator, TrafficNode node) => creator.createdTrafficNodes.IndexOf(node);

    /// <summary>The slot of the node at an index of the list; -1 if there is none.</summary>
    public static int GetInternalIndex(this RoadSegmentCreator creator, int orderIndex) =>
        creator.TryToGetNode(orderIndex)?.TempCreatorLocalIndex ?? -1;

    /// <summary>The callback may remove nodes.</summary>
    public static void IterateAllNodes(this RoadSegmentCreator creator, Action<TrafficNode> action)
    {
        foreach (var node in creator.createdTrafficNodes.ToArray())
            if (node.Exists())
                action(node);
    }

    /// <summary>Of two equally near nodes, the first one counts. Refuses the zero vector, which stands for a missing point.</summary>
    public static TrafficNode? TryToGetClosestNode(this RoadSegmentCreator creator, Vector3 point, bool checkClosestLane = false)
    {
        if (point.IsNone())
            throw new ArgumentException("TryToGetClosestNode point is Vector.zero");
        return creator.createdTrafficNodes.Where(node => node.Exists()).MinBy(node => Vector3.DistanceSquared(GetPlace(node), point));

        Vector3 GetPlace(TrafficNode node)
        {
            if (!checkClosestLane)
                return node.Transform.Position;
            node.GetClosestLane(point, out var lane);
            return lane;
        }
    }

    /// <summary>The middle of the nodes, or the creator's position if there are fewer than two.</summary>
    public static Vector3 GetCenterPoint(this RoadSegmentCreator creator)
    {
        if (creator.TrafficNodeCount < 2)
            return creator.Transform.Position;
        var sum = Vector3.Zero;
        foreach (var node in creator.createdTrafficNodes)
            sum += node.Transform.Position;
        return sum / creator.TrafficNodeCount;
    }

    public static Vector3 GetMiddleSplinePoint(this RoadSegmentCreator creator) =>
        creator.GetTempPath(0)?.GetMiddlePosition() ?? creator.GetCenterPoint();

    // ---- adding and removing ----

    public static TrafficNode AddTrafficNode(this RoadSegmentCreator creator) => creator.AddTrafficNode(creator.newNodeSettingsType);

    /// <summary>The new node is at the creator's position if its slot has none.</summary>
    public static TrafficNode AddTrafficNode(this RoadSegmentCreator creator, NewNodeSettingsType settingsType)
    {
        var settings = GetNewNodeSettings(creator, settingsType);
        var slot = creator.GetEmptyIndex();
        var node = creator.CreateTrafficNode(slot);
        if (settings is null)
            return node;
        settings.InstallSettings(node);
        creator.SetPedestrianEnabledState(slot, settings.HasPedestrianNodes);
        node.TrafficNodeCrosswalk?.SwitchEnabledState(creator.GetPedestrianNodeEnabledState(slot));
        node.Resize();
        return node;
    }

    public static TrafficNode AddTrafficNode(this RoadSegmentCreator creator, Vector3 position)
    {
        var node = creator.AddTrafficNode(NewNodeSettingsType.CopyLast);
        creator.SetNodePosition(node, position);
        return node;
    }

    static TempNodeSettings? GetNewNodeSettings(RoadSegmentCreator creator, NewNodeSettingsType settingsType)
    {
        return settingsType switch
        {
            NewNodeSettingsType.Unique => creator.roadSegmentCreatorConfig.NewNodeSettings,
            NewNodeSettingsType.CopyLast when creator.TrafficNodeCount >= 2 => CopyOf(creator.TrafficNodeCount - 1),
            NewNodeSettingsType.CopySelected when creator.copySelectedIndex < creator.TrafficNodeCount => CopyOf(creator.copySelectedIndex),
            _ => null,
        };

        TempNodeSettings CopyOf(int index) =>
            new(creator.createdTrafficNodes[index], creator.GetCustomPedestrianNodeEnabledState(creator.GetInternalIndex(index)));
    }

    /// <summary>The lowest slot without a node.</summary>
    public static int GetEmptyIndex(this RoadSegmentCreator creator)
    {
        var slot = 0;
        while (creator.createdTrafficNodes.Exists(node => node.TempCreatorLocalIndex == slot))
            slot++;
        return slot;
    }

    /// <summary>Adds nodes or removes the last ones, until the piece has this many.</summary>
    public static void EnsureTrafficNodes(this RoadSegmentCreator creator, int count)
    {
        while (creator.TrafficNodeCount < count)
            creator.AddTrafficNode();
        while (creator.TrafficNodeCount > Math.Max(count, 0))
            creator.RemoveTrafficNode(creator.createdTrafficNodes[^1]);
    }

    internal static TrafficNode CreateTrafficNode(this RoadSegmentCreator creator, int index, int side = -1)
    {
        var template = creator.roadSegmentCreatorConfig.TrafficNodeTemplate ?? TrafficNodeTemplate.Default;
        var node = creator.Object.Scene.Create(template, creator.TrafficNodeParent.Object).Get<TrafficNode>()!;
        node.TempCreatorLocalIndex = index;
        node.TrafficLightCrossroad = creator.trafficLightCrossroad;
        node.LaneCount = creator.laneCount;
        creator.createdTrafficNodes.Add(node);
        creator.trafficLightCrossroad?.AddNode(node);
        if (creator.IsSubLane(index))
            creator.createdSubLaneTrafficNodes.Add(node);
        creator.SetLightSettings(side, node);
        creator.SetTrafficNodeSettings(index, node, changePositionAndRotation: true);
        creator.UpdateNames();
        creator.OnTrafficNodeAdd(node);
        return node;
    }

    /// <summary>Also removes the paths that lead to this node from other nodes of the piece.</summary>
    public static void RemoveTrafficNode(this RoadSegmentCreator creator, TrafficNode trafficNode)
    {
        creator.IterateAllTrafficNodesPath(RemoveIfItEndsHere);
        creator.trafficLightCrossroad?.RemoveNode(trafficNode);
        creator.createdTrafficNodes.Remove(trafficNode);
        creator.createdSubLaneTrafficNodes.Remove(trafficNode);
        foreach (var line in creator.Parking.lineDatas)
            line.LineData.Remove(trafficNode);
        creator.OnTrafficNodeRemove(trafficNode);
        trafficNode.Object.DestroyNow();

        void RemoveIfItEndsHere(Path path)
        {
            if (path.ConnectedTrafficNode != trafficNode)
                return;
            path.SourceTrafficNode?.TryToRemovePath(path);
            PathHelper.DestroyPath(path);
        }
    }

    public static void UpdateNames(this RoadSegmentCreator creator)
    {
        for (var i = 0; i < creator.TrafficNodeCount; i++)
            creator.createdTrafficNodes[i].Object.Name = $"TrafficNode{i + 1}";
    }
}
