/*
 * Thins out paths that cross near a node. GetSelfIntersections compares the waypoints of paths on
 * different lanes and puts the one to remove first in each pair. ClearSelfIntersection then
 * removes that path, or the other one if it is still needed, and leaves the crossing if both are.
 * Each removal has to update the incoming counts and the node's lanes, because CanGo relies on
 * both for the next pair.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Finds and removes paths that start at the same node on different lanes and cross each other.</summary>
public static class SelfIntersections
{
    const float MaxProjectDistance = 0.2f;

    public static IncomingPaths GetAllPathsConnectedToNodes(this RoadSegmentCreator creator)
    {
        var incoming = new IncomingPaths();
        creator.IterateAllTrafficNodesPath(incoming.Add);
        return incoming;
    }

    /// <summary>Removes one path of each pair, but never the last one to a lane or from one.</summary>
    public static void ClearSelfIntersection(this RoadSegmentCreator creator)
    {
        if (!creator.Paths.cleanupSelfIntersection)
            return;
        var incoming = creator.GetAllPathsConnectedToNodes();
        creator.IterateAllNodes(node =>
        {
            node.ClearEmptyLanes();
            foreach (var (first, second) in GetSelfIntersections(node))
            {
                // The pairs were collected before any removal and a path can be in several of
                // them, so an earlier step may have resolved this crossing.
                if (!first.Exists() || !second.Exists())
                    continue;
                var (candidate, other) = creator.Paths.inverseCleanup ? (second, first) : (first, second);
                if (!CanGo(candidate))
                    candidate = other;
                if (!CanGo(candidate))
                    continue;
                // Reads the target of the path, so it comes before the path is destroyed.
                incoming.Remove(candidate);
                node.Lanes.ForEach(lane => lane.paths.Remove(candidate));
                PathHelper.DestroyPath(candidate);
            }
        });

        // Both counts include the path itself, so 1 means that it is the last. A path without a
        // source or target node stays.
        bool CanGo(Path path) => path.ConnectedTrafficNode is { } node && incoming.CountAt(node, path.ConnectedLaneIndex) > 1
            && path.SourceTrafficNode?.Lanes[path.SourceLaneIndex].paths.Count > 1;
    }

    /// <summary>Of each pair, the first path is the one to remove, if that is possible.</summary>
    public static List<(Path First, Path Second)> GetSelfIntersections(TrafficNode trafficNode)
    {
        List<(Path, Path)> crossings = [];
        // Three lanes give the pairs 0-1, 0-2 and 1-2. Paths of the same lane aren't compared.
        for (var i = 0; i < trafficNode.Lanes.Count; i++)
            for (var j = i + 1; j < trafficNode.Lanes.Count; j++)
                CheckIntersections(crossings, trafficNode.Lanes[i].paths, trafficNode.Lanes[j].paths);
        return crossings;
    }

    static void CheckIntersections(List<(Path, Path)> crossings, List<Path> paths1, List<Path> paths2)
    {
        foreach (var p in paths1)
            foreach (var q in paths2)
            {
                var endTogether = p.ConnectedTrafficNode == q.ConnectedTrafficNode && p.ConnectedLaneIndex == q.ConnectedLaneIndex;
                // Paths that merge into one lane meet there by design.
                if (endTogether)
                    continue;
                var crossing = PathHelper.GetPathIntersection(p.WaypointPositionArray, q.WaypointPositionArray, MaxProjectDistance);
                if (crossing == Vector3.Zero)
                    continue;
                // Here p starts nearer to the middle than q. If p goes straight on or left, q is
                // the one that cuts across and is put first; if p turns right, it cuts across q
                // itself.
                var isLeftOne = p.PathRoadType == PathRoadType.StraightRoad || p.DirectionType == PathDirectionType.Left;
                crossings.TryToAdd(isLeftOne ? (q, p) : (p, q));
            }
    }
}
