using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>Collects the data of a road piece that the manager needs. The piece's nodes, paths and walkways must be complete.</summary>
public static class SegmentBaking
{
    /// <summary>No nodes are joined into walkways that are shorter than this, in metres.</summary>
    public const float MinEdgeDistance = 3;

    /// <summary>Ignores disabled parts of the road piece.</summary>
    public static void Bake(this RuntimeSegment segment)
    {
        SceneComponent[] parts = [.. segment.Object.GetInChildren<SceneComponent>()];
        segment.bakedData.Clear();
        segment.crossroadData.Clear();
        foreach (var crossroad in parts.OfType<TrafficLightCrossroad>())
            segment.crossroadData.Add(crossroad, new CrossroadData());
        foreach (var road in parts.OfType<RoadSegment>())
            road.BakeData();

        TrafficNode[] nodes = [.. segment.crossroadData.Keys.SelectMany(crossroad => crossroad.TrafficNodes)];
        BakeWalkways(segment, parts);
        BakeLights(segment, parts);
        BakeNodes(segment, nodes);
        foreach (var node in nodes)
            foreach (var (path, laneIndex, external) in node.GetPaths(includeExternal: true))
                segment.bakedData[path] = Describe(path, node, laneIndex, external);
    }

    /// <summary>
    /// A road piece that was put together from several smaller ones has no casters. Pedestrians can only use the connections that its own
    /// nodes have.
    /// </summary>
    static void BakeWalkways(RuntimeSegment segment, SceneComponent[] parts)
    {
        segment.pedestrianNodes = [.. parts.OfType<PedestrianNode>()];
        if (segment.IsChunk)
            return;
        segment.nodeCasters = [.. parts.OfType<NodeCaster>()];
        foreach (var caster in segment.nodeCasters)
            caster.BindOwner();
        segment.connectionEdges = [.. segment.pedestrianNodes.SelectMany(FindEdges).Distinct()];
    }

    static IEnumerable<ConnectionEdge> FindEdges(PedestrianNode node) =>
        from connected in node.DefaultConnectedPedestrianNodes
        where connected.Exists() && Vector3.Distance(node.Transform.Position, connected.Transform.Position) > MinEdgeDistance
        where !node.ConnectedTrafficNode.Exists() || node.ConnectedTrafficNode != connected.ConnectedTrafficNode
        select new ConnectionEdge { Node1 = node, Node2 = connected };

    /// <summary>The traffic lights don't register themselves, because only the manager knows the ids of their junctions.</summary>
    static void BakeLights(RuntimeSegment segment, SceneComponent[] parts)
    {
        foreach (var post in parts.OfType<TrafficLightObjectAuthoring>())
        {
            post.AutoRegister = false;
            if (post.TrafficLightObject?.TrafficLightCrossroad is { } crossroad
                && segment.crossroadData.TryGetValue(crossroad, out var data))
                data.Lights.Add(post);
        }
    }

    static void BakeNodes(RuntimeSegment segment, TrafficNode[] nodes)
    {
        segment.allConnectedPaths.Clear();
        var paths = new List<Path>();
        foreach (var node in nodes)
        {
            node.Object.GetOrAdd<NodeOwnerComponent>().BindOwner();
            foreach (var (path, _, _) in node.GetPaths(includeExternal: true))
            {
                paths.Add(path);
                if (path.ConnectedTrafficNode is not { IsDestroyed: false } end)
                    continue;
                if (!segment.allConnectedPaths.TryGetValue(end, out var arriving))
                    segment.allConnectedPaths.Add(end, arriving = new ConnectedNodeData());
                arriving.Paths.Add(path);
            }
        }
        segment.casterTrafficNodes = [.. nodes.Where(IsOpenEnd)];
        segment.paths = [.. paths];
    }

    static bool IsOpenEnd(TrafficNode node)
    {
        if (node.HasLeftLanes)
            return !node.HasAtleastOneLane(external: true) && !node.NodeIsMerged;
        return !RuntimeSegment.IsLinkedTrafficNode(node);
    }

    static BakedData Describe(Path path, TrafficNode node, int laneIndex, bool external)
    {
        var data = new BakedData { CustomNode = path.WayPoints.Any(waypoint => waypoint.CustomGroup) };
        data.NeighboardsPaths.AddRange(PathsOn(laneIndex));
        data.ParallelPaths.AddRange(
            PathsOn(laneIndex - 1).Concat(PathsOn(laneIndex + 1)).Where(other => other.ConnectedTrafficNode == path.ConnectedTrafficNode));
        return data;

        IEnumerable<Path> PathsOn(int lane) =>
            (node.TryToGetLaneData(lane, external)?.paths ?? []).Where(other => other != path && other.Exists());
    }
}
