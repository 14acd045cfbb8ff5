using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// Connects the entities of pedestrian nodes. Some walkways come with a road piece, others are found when two pieces meet. A node that lies
/// on a longer walkway is joined into it, so that pedestrians can turn off there.
/// </summary>
sealed class WalkwayLinks(EntityManager entities, SegmentWalkways walkways)
{
    /// <summary>Nodes that are nearer to each other than this aren't joined into a walkway, in metres.</summary>
    const float LeastDistance = 0.6f;

    /// <summary>
    /// A walkway that leads over other nodes between its ends. InitiallyConnected tells whether its ends had a direct walkway before. If
    /// so, they get it back when the nodes between them are removed.
    /// </summary>
    sealed record JoinedWalkway(List<Entity> Nodes, bool InitiallyConnected)
    {
        public bool LeadsBetween(Entity a, Entity b) => new EntityPair(Nodes[0], Nodes[^1]) == new EntityPair(a, b);

        /// <summary>The index at which a node would be inserted between the two; -1 if they don't follow each other.</summary>
        public int IndexBetween(Entity a, Entity b)
        {
            int first = Nodes.IndexOf(a), second = Nodes.IndexOf(b);
            return first >= 0 && second >= 0 && Math.Abs(first - second) == 1 ? Math.Max(first, second) : -1;
        }
    }

    readonly Dictionary<PedestrianNode, List<PedestrianNode>> foundWalkways = [];
    readonly List<JoinedWalkway> joinedWalkways = [];
    readonly List<Entity> linked = [];

    public static bool CanJoin(PedestrianNode node1, PedestrianNode node2, PedestrianNode joinNode) =>
        AreFarEnoughApart(node1, joinNode) && AreFarEnoughApart(node2, joinNode);

    static bool AreFarEnoughApart(PedestrianNode a, PedestrianNode b) =>
        Vector3.DistanceSquared(a.Transform.Position, b.Transform.Position) > LeastDistance * LeastDistance;

    /// <summary>Adds a walkway for both directions. It does nothing if one of the nodes isn't part of the city.</summary>
    public void Add(PedestrianNode source, PedestrianNode connected)
    {
        Entity a = walkways.Find(source), b = walkways.Find(connected);
        if (a == Entity.Null || b == Entity.Null)
            return;
        FoundWalkwaysFrom(source).TryToAdd(connected);
        FoundWalkwaysFrom(connected).TryToAdd(source);
        Update(a);
        Update(b);
    }

    public void Remove(PedestrianNode source, PedestrianNode connected)
    {
        RemoveFound(source, connected);
        RemoveFound(connected, source);
        Entity a = walkways.Find(source), b = walkways.Find(connected);
        if (a != Entity.Null && b != Entity.Null)
            PedestrianNodeEntityUtils.RemoveConnection(entities, a, b);
    }

    /// <summary>
    /// Leads the walkway between two nodes over a third one. Returns false if the third node is too near to one of them, or if one of the
    /// three isn't part of the city.
    /// </summary>
    public bool Join(PedestrianNode node1, PedestrianNode node2, PedestrianNode joinNode)
    {
        Entity a = walkways.Find(node1), b = walkways.Find(node2), joined = walkways.Find(joinNode);
        if (a == Entity.Null || b == Entity.Null || joined == Entity.Null || !CanJoin(node1, node2, joinNode))
            return false;
        var walkway = joinedWalkways.Find(walkway => walkway.IndexBetween(a, b) >= 0);
        if (walkway is null)
            joinedWalkways.Add(walkway = new([a, b], IsLinked(a, b)));
        if (walkway.Nodes.Contains(joined))
            return true;
        walkway.Nodes.Insert(walkway.IndexBetween(a, b), joined);
        Update(a);
        Update(b);
        Update(joined);
        return true;
    }

    public bool IsLinked(Entity a, Entity b) =>
        PedestrianNodeEntityUtils.IsConnectedTo(entities, a, b) || PedestrianNodeEntityUtils.IsConnectedTo(entities, b, a);

    /// <summary>Updates the connections of a node to the walkways that exist now.</summary>
    /// <param name="removedLinks">Receives the connections that were removed.</param>
    public void Update(Entity node, HashSet<EntityPair>? removedLinks = null)
    {
        linked.Clear();
        foreach (var other in DirectWalkwaysFrom(node))
            if (!IsJoined(node, other))
                linked.TryToAdd(other);
        foreach (var walkway in joinedWalkways)
        {
            var index = walkway.Nodes.IndexOf(node);
            if (index > 0)
                linked.TryToAdd(walkway.Nodes[index - 1]);
            if (index >= 0 && index < walkway.Nodes.Count - 1)
                linked.TryToAdd(walkway.Nodes[index + 1]);
        }
        foreach (var other in PedestrianNodeEntityUtils.GetConnectedEntities(entities, node, linked))
        {
            PedestrianNodeEntityUtils.RemoveConnectedEntity(entities, node, other);
            removedLinks?.Add(new EntityPair(node, other));
        }
        PedestrianNodeEntityUtils.AddConnectedEntities(entities, node, linked, checkDuplicates: true);
    }

    bool IsJoined(Entity a, Entity b)
    {
        foreach (var walkway in joinedWalkways)
            if (walkway.LeadsBetween(a, b))
                return true;
        return false;
    }

    /// <summary>Removes the walkways of a road piece's nodes, and connects the remaining nodes without them.</summary>
    /// <param name="remaining">Entities that have lost one of their nodes.</param>
    public void Remove(RuntimeSegment segment, IEnumerable<Entity> remaining, HashSet<EntityPair> removedLinks)
    {
        HashSet<Entity> changed = [.. remaining];
        foreach (var node in segment.pedestrianNodes)
        {
            if (!foundWalkways.Remove(node, out var others))
                continue;
            foreach (var other in others)
            {
                RemoveFound(other, node);
                changed.Add(walkways.Find(other));
            }
        }
        for (var i = joinedWalkways.Count - 1; i >= 0; i--)
        {
            var walkway = joinedWalkways[i];
            var hasEnds = IsInCity(walkway.Nodes[0]) && IsInCity(walkway.Nodes[^1]);
            var isShorter = walkway.Nodes.RemoveAll(node => !IsInCity(node)) > 0;
            var isOver = !hasEnds
                || walkway.Nodes.Count < 3
                || walkway.InitiallyConnected && !AreDirectlyLinked(walkway.Nodes[0], walkway.Nodes[^1]);
            if (isOver)
                joinedWalkways.RemoveAt(i);
            if (isOver || isShorter)
                changed.UnionWith(walkway.Nodes);
        }
        foreach (var node in changed)
            if (IsInCity(node))
                Update(node, removedLinks);
    }

    /// <summary>
    /// The walkways that the road pieces brought, and those that were found. Walkways to pieces outside the city are left out.
    /// </summary>
    IEnumerable<Entity> DirectWalkwaysFrom(Entity nodeEntity)
    {
        foreach (var node in walkways.NodesOf(nodeEntity))
        {
            var connected = node.DefaultConnectedPedestrianNodes;
            for (var i = 0; i < connected.Count; i++)
                if (IsOpen(node, connected[i]) && TryFindTarget(connected[i], out var target))
                    yield return target;
            if (!foundWalkways.TryGetValue(node, out var others))
                continue;
            foreach (var other in others)
                if (TryFindTarget(other, out var target))
                    yield return target;
        }

        bool TryFindTarget(PedestrianNode other, out Entity target)
        {
            target = walkways.Find(other);
            return target != Entity.Null && target != nodeEntity;
        }
    }

    static bool IsOpen(PedestrianNode node, PedestrianNode other) =>
        other.Exists() && !node.PartialConnectedTo(other) && node.HasConnection(other);

    bool AreDirectlyLinked(Entity a, Entity b) => DirectWalkwaysFrom(a).Contains(b) || DirectWalkwaysFrom(b).Contains(a);

    bool IsInCity(Entity node) => walkways.NodesOf(node).Count > 0;

    List<PedestrianNode> FoundWalkwaysFrom(PedestrianNode node)
    {
        if (!foundWalkways.TryGetValue(node, out var others))
            foundWalkways.Add(node, others = []);
        return others;
    }

    void RemoveFound(PedestrianNode node, PedestrianNode other)
    {
        if (foundWalkways.TryGetValue(node, out var others) && others.Remove(other) && others.Count == 0)
            foundWalkways.Remove(node);
    }
}
