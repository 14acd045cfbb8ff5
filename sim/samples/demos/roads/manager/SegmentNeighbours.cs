using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>Finds the neighbours of a road piece that is being placed, and connects its walkways to them.</summary>
sealed class SegmentNeighbours(EntityManager entities, SegmentLanes lanes, SegmentWalkways walkways, WalkwayLinks links)
{
    const float EdgeMargin = 0.6f; // metres at both ends of a walkway where no other nodes are joined
    const int MostNodesOnEdge = 20;

    static readonly int pedestrianNodes = Layers.Mask(Layers.PedestrianNode);

    readonly List<PedestrianNode> nearbyNodes = [];

    /// <summary>
    /// Returns the neighbour of a node at the end of a road. An end that other road pieces can join is connected to the piece that lies
    /// there. Any other end was merged with a node in the template.
    /// </summary>
    public TrafficNode? TryToGetConnectedNode(RuntimeSegment segment, TrafficNode node, float castDistance)
    {
        if (!segment.TrafficCasterNode(node))
            return node.NodeIsMerged ? node.MergeNode : null;
        var settings = new TrafficNode.AutoConnectionSettings { MaxConnectionLength = castDistance, CloseRaycast = true };
        // The ray starts at the middle of the road. So it also finds a road that is much narrower.
        return node.CastConnectedNodes(
            node.Transform.Position,
            settings,
            flipDirection: node.IsOneWay && !node.IsEndOfOneWay).FirstOrDefault(found =>
            RuntimeRoadManager.GetOwnerSegment(found) is { Placed: true } owner && owner != segment && lanes.IsOpen(found)
            && Vector3.Dot(found.Transform.Forward, node.Transform.Forward) < 0);
    }

    /// <summary>Connects the walkways. The road piece's pedestrian nodes must have their entities already.</summary>
    public void ConnectPedNodes(RuntimeSegment segment)
    {
        foreach (var node in segment.pedestrianNodes)
        {
            var nodeEntity = walkways.Find(node);
            if (nodeEntity != Entity.Null)
                links.Update(nodeEntity);
            else
                Log.Info(
                    $"RuntimeSegment {segment.Object.Name} Crossroad {node.Object.GetInParents<RoadSegment>()?.Object.Name ?? "Unknown"} PedestrianNode {node.Object.Name} not created pedestrian node entity found. Ensure that all segments in this segment are correctly located.");
        }
        foreach (var edge in segment.connectionEdges)
            JoinNodesOn(edge);
        foreach (var caster in segment.nodeCasters)
            if (caster.Exists())
                Connect(caster);
    }

    /// <summary>Joins nodes of other road pieces into a long walkway on which they lie.</summary>
    void JoinNodesOn(ConnectionEdge edge)
    {
        var first = edge.Node1!;
        var last = edge.Node2!;
        var from = first.Transform.Position;
        var to = last.Transform.Position;
        var direction = (to - from).Normalized();
        var previous = first;
        foreach (var collider in PhysicsWorld.Of(first.Host)
            .FindAlong(from + direction * EdgeMargin, direction, Vector3.Distance(from, to) - 2 * EdgeMargin, pedestrianNodes)
            .Take(MostNodesOnEdge))
        {
            if (collider.Get<PedestrianNode>() is not { } node || node == first || node == last)
                continue;
            var nodeEntity = walkways.Find(node);
            if (nodeEntity == Entity.Null || nodeEntity == walkways.Find(first) || nodeEntity == walkways.Find(last))
                continue;
            if (links.Join(previous, last, node))
                previous = node;
        }
    }

    /// <summary>
    /// Connects the caster's node to the nodes that it finds. If a walkway connects two of them already, the caster's node is joined into
    /// that walkway instead.
    /// </summary>
    void Connect(NodeCaster caster)
    {
        var node = caster.OwnerNode!;
        nearbyNodes.Clear();
        caster.Cast(nearbyNodes);
        nearbyNodes.RemoveAll(found => walkways.Find(found) == Entity.Null); // their road pieces aren't part of the city
        var joined = new HashSet<PedestrianNode>();
        foreach (var a in nearbyNodes)
            foreach (var b in nearbyNodes)
            {
                if (a == b || joined.Contains(a) && joined.Contains(b))
                    continue;
                if (!PedestrianNodeEntityUtils.IsConnectedTo(entities, walkways.Find(a), walkways.Find(b)))
                    continue;
                joined.Add(a);
                joined.Add(b);
                links.Join(a, b, node);
            }
        foreach (var other in nearbyNodes)
            if (!joined.Contains(other))
                links.Add(other, node);
    }
}
