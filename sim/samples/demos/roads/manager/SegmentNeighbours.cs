using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>Finds what lies next to a segment that is being placed, and leads its walkways there.</summary>
sealed class SegmentNeighbours(EntityManager entities, SegmentLanes lanes, SegmentWalkways walkways, WalkwayLinks links)
{
    const float EdgeMargin = 0.6f; // metres
    const int MostNodesOnEdge = 20;

    static readonly int pedestrianNodes = Layers.Mask(Layers.PedestrianNode);

    readonly List<PedestrianNode> seen = [];

    /// <summary>
    /// The node of another segment that an open end faces, or the one with which the template itself has merged the node.
    /// </summary>
    public TrafficNode? TryToGetConnectedNode(RuntimeSegment segment, TrafficNode node, float castDistance)
    {
        if (!segment.TrafficCasterNode(node))
            return node.NodeIsMerged ? node.MergeNode : null;
        var settings = new TrafficNode.AutoConnectionSettings { MaxConnectionLength = castDistance, CloseRaycast = true };
        // From the middle of the road it also finds one that is much narrower.
        return node.CastConnectedNodes(
            node.Transform.Position,
            settings,
            flipDirection: node.IsOneWay && !node.IsEndOfOneWay).FirstOrDefault(found =>
            RuntimeRoadManager.GetOwnerSegment(found) is { Placed: true } owner && owner != segment && lanes.IsOpen(found)
            && Vector3.Dot(found.Transform.Forward, node.Transform.Forward) < 0);
    }

    /// <summary>Once the places of the segment are there.</summary>
    public void ConnectPedNodes(RuntimeSegment segment)
    {
        foreach (var node in segment.pedestrianNodes)
        {
            if (walkways.Find(node) is var place && place != Entity.Null)
                links.Update(place);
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

    /// <summary>Other segments' nodes that lie on a long way become part of it.</summary>
    void JoinNodesOn(ConnectionEdge edge)
    {
        var first = edge.Node1!;
        var last = edge.Node2!;
        var from = first.Transform.Position;
        var to = last.Transform.Position;
        Vector3 direction = (to - from).Normalized();
        PedestrianNode previous = first;
        foreach (var collider in PhysicsWorld.Of(first.Host)
            .FindAlong(from + direction * EdgeMargin, direction, Vector3.Distance(from, to) - 2 * EdgeMargin, pedestrianNodes)
            .Take(MostNodesOnEdge))
        {
            if (collider.Get<PedestrianNode>() is not { } node || node == first || node == last)
                continue;
            Entity place = walkways.Find(node);
            if (place == Entity.Null || place == walkways.Find(first) || place == walkways.Find(last))
                continue;
            if (links.Join(previous, last, node))
                previous = node;
        }
    }

    /// <summary>Leads from the caster's node to those that it sees. Where two of them are joined by a way, it leads onto that.</summary>
    void Connect(NodeCaster caster)
    {
        var node = caster.OwnerNode!;
        seen.Clear();
        caster.Cast(seen);
        seen.RemoveAll(found => walkways.Find(found) == Entity.Null); // their piece isn't in the city
        var joined = new HashSet<PedestrianNode>();
        foreach (var a in seen)
            foreach (var b in seen)
            {
                if (a == b || joined.Contains(a) && joined.Contains(b))
                    continue;
                if (!PedestrianNodeEntityUtils.IsConnectedTo(entities, walkways.Find(a), walkways.Find(b)))
                    continue;
                joined.Add(a);
                joined.Add(b);
                links.Join(a, b, node);
            }
        foreach (var other in seen)
            if (!joined.Contains(other))
                links.Add(other, node);
    }
}
