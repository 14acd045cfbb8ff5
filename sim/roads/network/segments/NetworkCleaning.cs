/*
 * Connects, disconnects and clears up nodes and paths in bulk, mostly logging a count afterwards.
 * The scope differs between methods: ConnectPedestrianNodes works on nodes below the road parent,
 * whereas searches through FindObjectsOfType are given no root. Work on junctions goes through
 * GetCrossroadNodes, which reads the parent's TrafficLightCrossroads list, so a junction missing
 * from that list is passed over.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Removes or repairs the connections of a whole road network.</summary>
public static class NetworkCleaning
{
    public static void ConnectPedestrianNodes(this RoadParent roads)
    {
        // ConnectButton finds neighbours by physics queries, so nodes created or moved in this
        // frame must be synced before the first search.
        PhysicsWorld.Of(roads.Host).Sync();
        foreach (var node in roads.Object.GetInChildren<PedestrianNode>().ToArray())
            node.ConnectButton();
    }

    /// <summary>Destroys the paths that lead nowhere.</summary>
    public static void ClearUnattachedPaths(this RoadParent roads, bool reportResult)
    {
        // The array completes the search before anything is destroyed, and keeps the count for the
        // log.
        Path[] loose = [.. ObjectUtils.FindObjectsOfType<Path>().Where(path => !path.HasConnection)];
        foreach (var path in loose)
            PathHelper.DestroyPath(path);
        if (reportResult)
            Log.Info($"RoadParent. Deleted {loose.Length} paths");
    }

    /// <summary>Destroys the paths between the road pieces.</summary>
    public static void DisconnectAutoPaths(this RoadParent roads)
    {
        var count = roads.GetCrossroadNodes().Sum(node => node.ClearPaths(external: true, allowClearArray: true));
        Log.Info($"RoadParent. Destroyed {count} paths");
    }

    public static void DisconnectAutoPedestrian(this RoadParent roads)
    {
        var count = ObjectUtils.FindObjectsOfType<PedestrianNode>().Sum(node => node.ClearAutoConnection());
        foreach (var node in roads.GetCrossroadNodes())
        {
            // Nodes without an external neighbour, or whose crosswalk isn't linked to it, add
            // nothing. If the automatic links sum to 10 and two nodes pass this test, the total is
            // 10 + 2 * 4 = 18.
            if (node.TryToGetConnectedExternalNode() is not { } connected || !node.ConnectedToCrosswalk(connected))
                continue;
            node.DisconnectCrosswalk(connected);
            count += 4; // both ends of both crosswalks
        }
        Log.Info($"RoadParent. Disconnected {count} pedestrian nodes");
    }

    /// <summary>The nodes of walkways with a link that should lead both ways, but doesn't.</summary>
    public static PedestrianNode[] GetPartialNodes(this RoadParent roads) =>
        [.. ObjectUtils.FindObjectsOfType<PedestrianNode>().Where(node => node.HasAnyPartial())];

    public static void ReconnectPartial(this RoadParent roads)
    {
        // The list is fixed before the loop, so a node is still visited if an earlier repair has
        // already completed its link.
        var nodes = roads.GetPartialNodes();
        if (nodes.Length == 0)
            return;
        foreach (var node in nodes)
            node.ReconnectPartial();
        Log.Info($"RoadParent. Reconnected {nodes.Length} pedestrian nodes");
    }

    public static void DisconnectPartial(this RoadParent roads)
    {
        var nodes = roads.GetPartialNodes();
        if (nodes.Length == 0)
            return;
        foreach (var node in nodes)
            node.DisconnectPartial();
        Log.Info($"RoadParent. Disconnected {nodes.Length} pedestrian nodes");
    }

    /// <summary>
    /// Evaluated lazily; junctions and nodes that fail Exists are skipped, so the list may hold
    /// stale entries.
    /// </summary>
    static IEnumerable<TrafficNode> GetCrossroadNodes(this RoadParent roads) =>
        roads.TrafficLightCrossroads.Where(crossroad => crossroad.Exists())
            .SelectMany(crossroad => crossroad.TrafficNodes)
            .Where(node => node.Exists());
}
