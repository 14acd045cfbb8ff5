namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Adds the traffic nodes of a road piece: from settings, or from the road ends that meet in it.</summary>
public static class SegmentNodes
{
    const float LeastCrossingAngle = 20; // degrees

    /// <summary>Creates a node for each entry, with the entry's paths.</summary>
    public static void AddNodes(this RuntimeSegmentCustom segment, List<RoadSceneUtils.NodeSettings> nodeList, bool ignoreEmptyPaths)
    {
        for (var i = 0; i < nodeList.Count; i++)
        {
            var node = new TrafficNodeData(segment, i, nodeList[i]) { MinLocalPathIndex = segment.AllPaths.Count };
            segment.Nodes.Add(node);
            if (nodeList[i].Paths is { } paths)
                foreach (var path in paths)
                    segment.AllPaths.Add(new PathData(path, segment.AllPaths.Count));
            else if (!ignoreEmptyPaths)
                Log.Error($"Attempt to add node {i} with null paths");
            node.MaxLocalPathIndex = segment.AllPaths.Count;
        }
        if (segment.Position.IsNone())
            segment.Position = MiddleOf(nodeList);
        segment.AddTrafficLights();
    }

    static Vector3 MiddleOf(List<RoadSceneUtils.NodeSettings> nodes)
    {
        if (nodes.Count == 2)
        {
            List<Vector3> middles =
                [.. nodes.Where(node => node.Paths is { Count: > 0 }).Select(node => MiddleOf(node.Paths![0].Waypoints))];
            if (middles.Count > 0)
                return Mean(middles);
        }
        return Mean([.. nodes.Select(node => node.Position)]);
    }

    static Vector3 MiddleOf(List<Vector3> waypoints) => waypoints[waypoints.Count / 2];

    static Vector3 Mean(List<Vector3> points)
    {
        Vector3 sum = default;
        foreach (var point in points)
            sum += point;
        return sum / points.Count;
    }

    /// <summary>Assigns each path to the node at which it starts, and then creates the nodes.</summary>
    public static void AddNodesRaw(
        this RuntimeSegmentCustom segment,
        List<RoadSceneUtils.NodeSettings> nodeList,
        List<RoadSceneUtils.PathData> allPaths)
    {
        foreach (var node in nodeList)
            node.Paths = [];
        foreach (var path in allPaths)
            nodeList.MinBy(node => Vector3.DistanceSquared(node.Position, path.Waypoints[0]))!.Paths!.Add(path);
        foreach (var node in nodeList)
            if (node.Settings is { LaneCount: > 1 })
                node.Paths = [.. node.Paths!.OrderBy(path => Vector3.DistanceSquared(node.Position, path.Waypoints[0]))];
        segment.AddNodes(nodeList, ignoreEmptyPaths: false);
    }

    /// <summary>Replaces the piece's nodes by copies of the given ones.</summary>
    public static void AddNodes(this RuntimeSegmentCustom segment, List<TrafficNodeData> nodes, bool inverse)
    {
        segment.Nodes.Clear();
        foreach (var _ in nodes)
            segment.Nodes.Add(new TrafficNodeData());
        segment.AddNodesNonAlloc(nodes, inverse);
    }

    /// <summary>Turns the nodes that the piece already has into copies of the given ones.</summary>
    public static void AddNodesNonAlloc(this RuntimeSegmentCustom segment, List<TrafficNodeData> nodes, bool inverse)
    {
        for (var i = 0; i < nodes.Count; i++)
            segment.Nodes[i].Init(segment, i, nodes[i], inverse);
        segment.AddTrafficLights();
    }

    /// <summary>
    /// Gives a light group to nodes without one: 0 to the first road and the one opposite, 1 to the roads that cross them. Does nothing if
    /// the first node already has a group.
    /// </summary>
    public static void AddTrafficLights(this RuntimeSegmentCustom segment)
    {
        var first = segment.Nodes[0];
        if (first.LightIndex != -1)
            return;
        first.LightIndex = 0;
        foreach (var node in segment.Nodes)
        {
            if (node.LightIndex != -1)
                continue;
            node.LightIndex = RunsAcross(first.Position, first.Forward, node.Position) ? 1 : 0;
        }
    }

    /// <summary>True if the road to the other node crosses the first node's road instead of continuing it.</summary>
    internal static bool RunsAcross(Vector3 firstPosition, Vector3 firstForward, Vector3 otherPosition) =>
        Angles.Between((firstPosition - otherPosition).Normalized(), firstForward) is >= LeastCrossingAngle and <= 180 - LeastCrossingAngle;
}
