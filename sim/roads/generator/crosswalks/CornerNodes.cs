namespace Streethaul.Sim.Roads;

/// <summary>The nodes of a piece's walkways that belong to no crosswalk.</summary>
public static class CornerNodes
{
    internal static Template GetPedestrianNodeTemplate(this RoadSegmentCreator creator) =>
        creator.roadSegmentCreatorConfig.PedestrianNodeTemplate ?? PedestrianNodeUtils.NodeTemplate;

    public static PedestrianNode RegisterCornerNode(this RoadSegmentCreator creator, PedestrianNode cornerPedestrianNode)
    {
        cornerPedestrianNode.Transform.SetParent(creator.CornerNodes);
        cornerPedestrianNode.MaxPathWidth = creator.Crosswalks.pedestrianRouteWidth;
        creator.cornerPedestrianNodes.TryToAdd(cornerPedestrianNode);
        return cornerPedestrianNode;
    }

    public static PedestrianNode CreateCornerNode(this RoadSegmentCreator creator, Vector3 spawnPosition) => creator.RegisterCornerNode(
        PedestrianNodeUtils.InstantiateTemplate(
            creator.Object.Scene,
            creator.GetPedestrianNodeTemplate(),
            spawnPosition,
            creator.CornerNodes));

    /// <summary>Adds a walkway with a node at each point. Without points, it joins the two nodes directly.</summary>
    internal static void ConnectThrough(
        this RoadSegmentCreator creator,
        List<Vector3> points,
        PedestrianNode start,
        PedestrianNode end,
        float chanceToSpawn)
    {
        var nodes =
            PedestrianNodeUtils.CreateLineWithPoints(creator.Object.Scene, creator.GetPedestrianNodeTemplate(), points);
        if (nodes.Count == 0)
        {
            start.AddConnection(end);
            return;
        }
        foreach (var node in nodes)
            creator.RegisterCornerNode(node).ChanceToSpawn = chanceToSpawn;
        start.AddConnection(nodes[0]);
        nodes[^1].AddConnection(end);
    }

    /// <summary>Adds places to which pedestrians walk from the nearest crosswalks.</summary>
    public static void AddCornerNodes(
        this RoadSegmentCreator creator,
        IEnumerable<Vector3> points,
        bool canSpawnAtNodes,
        float customWidth = 0)
    {
        foreach (var point in points)
        {
            var node = creator.CreateCornerNode(point);
            node.ChanceToSpawn = canSpawnAtNodes ? 1 : 0;
            if (customWidth > 0)
                node.MaxPathWidth = customWidth;
        }
        creator.ReconnectCornerNodes();
    }

    /// <summary>
    /// Links each end of a crosswalk with the nearest corner node, or with the end of another road's crosswalk if that is nearer. If the
    /// crosswalk's own other end is the nearest of all, there is no link.
    /// </summary>
    public static void ReconnectCornerNodes(this RoadSegmentCreator creator)
    {
        var crosswalkNodes = creator.GetAllCrosswalkNodes();
        foreach (var node in crosswalkNodes)
            Reconnect(creator, node, crosswalkNodes);
    }

    static void Reconnect(RoadSegmentCreator creator, PedestrianNode node, PedestrianNode[] crosswalkNodes)
    {
        node.IterateConnectedNodes(connected =>
        {
            if (connected.ConnectedTrafficNode != node.ConnectedTrafficNode)
                node.RemoveConnection(connected);
        });
        var corner = GetClosestNode(node, creator.cornerPedestrianNodes);
        var end = GetClosestNode(node, crosswalkNodes);
        var closest = GetClosestNode(node, new[] { end, corner }.OfType<PedestrianNode>());
        if (closest is not null && (closest == corner || closest.ConnectedTrafficNode != node.ConnectedTrafficNode))
            node.AddConnection(closest);
    }

    static PedestrianNode? GetClosestNode(PedestrianNode node, IEnumerable<PedestrianNode> nodes) => nodes.Where(other => other != node)
        .MinBy(other => Vector3.DistanceSquared(other.Transform.Position, node.Transform.Position));

    public static PedestrianNode[] GetAllCrosswalkNodes(this RoadSegmentCreator creator) =>
    [
        .. from node in creator.createdTrafficNodes
           where node.Exists() && node.TrafficNodeCrosswalk is { Enabled: true }
           from end in (PedestrianNode?[])[node.GetCrosswalkNode(0), node.GetCrosswalkNode(1)]
           select end,
    ];

    /// <summary>Refuses the zero vector, which stands for a missing point.</summary>
    public static PedestrianNode? GetClosestPedestrianNode(this RoadSegmentCreator creator, Vector3 point, bool includeCornerNodes)
    {
        if (point.IsNone())
            throw new ArgumentException("GetClosestPedestrianNode point is Vector.zero");
        IEnumerable<PedestrianNode> nodes = creator.GetAllCrosswalkNodes();
        if (includeCornerNodes)
            nodes = nodes.Concat(creator.cornerPedestrianNodes);
        return nodes.MinBy(node => Vector3.DistanceSquared(node.Transform.Position, point));
    }

    /// <summary>Changes all walkways of the piece, and its crosswalks if included.</summary>
    public static void SetCustomPedestrianWidth(this RoadSegmentCreator creator, float width, bool includeCrosswalk)
    {
        if (!creator.Crosswalks.addPedestrianNodes)
            return;
        foreach (var node in creator.Object.GetInChildren<PedestrianNode>(includeInactive: true))
            if (includeCrosswalk || node.ConnectedTrafficNode is null)
                node.MaxPathWidth = width;
    }
}
