using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// Says where people can walk to from each place: along the ways that a segment brings with it, and along those that were
/// found when segments met. A place that lies on a longer way is joined into it, so that people can turn off there.
/// </summary>
sealed class WalkwayLinks(EntityManager entities, SegmentWalkways walkways)
{
    /// <summary>Nodes that are nearer to each other than this aren't joined, in metres.</summary>
    const float LeastDistance = 0.6f;

    /// <summary>A way that leads over places between its ends. Initially connected ends had a direct way before, and get it back.</summary>
    sealed record JoinedWay(List<Entity> Places, bool InitiallyConnected)
    {
        public bool LeadsBetween(Entity a, Entity b) => new EntityPair(Places[0], Places[^1]) == new EntityPair(a, b);

        /// <summary>Where a place between the two would come, or -1 if they aren't next to each other.</summary>
        public int IndexBetween(Entity a, Entity b)
        {
            int first = Places.IndexOf(a), second = Places.IndexOf(b);
            return first >= 0 && second >= 0 && Math.Abs(first - second) == 1 ? Math.Max(first, second) : -1;
        }
    }

    readonly Dictionary<PedestrianNode, List<PedestrianNode>> found = [];
    readonly List<JoinedWay> joinedWays = [];
    readonly List<Entity> linked = [];

    public static bool CanJoin(PedestrianNode node1, PedestrianNode node2, PedestrianNode joinNode) =>
        IsApart(node1, joinNode) && IsApart(node2, joinNode);

    static bool IsApart(PedestrianNode a, PedestrianNode b) =>
        Vector3.DistanceSquared(a.Transform.Position, b.Transform.Position) > LeastDistance * LeastDistance;

    /// <summary>There and back. Nothing if one of the nodes isn't in the city.</summary>
    public void Add(PedestrianNode source, PedestrianNode connected)
    {
        Entity a = walkways.Find(source), b = walkways.Find(connected);
        if (a == Entity.Null || b == Entity.Null)
            return;
        FoundFrom(source).TryToAdd(connected);
        FoundFrom(connected).TryToAdd(source);
        Update(a);
        Update(b);
    }

    public void Remove(PedestrianNode source, PedestrianNode connected)
    {
        Forget(source, connected);
        Forget(connected, source);
        Entity a = walkways.Find(source), b = walkways.Find(connected);
        if (a != Entity.Null && b != Entity.Null)
            PedestrianNodeEntityUtils.RemoveConnection(entities, a, b);
    }

    /// <summary>Leads the way between two nodes over a third one. False if that is too near to one of them.</summary>
    public bool Join(PedestrianNode node1, PedestrianNode node2, PedestrianNode joinNode)
    {
        Entity a = walkways.Find(node1), b = walkways.Find(node2), joined = walkways.Find(joinNode);
        if (a == Entity.Null || b == Entity.Null || joined == Entity.Null || !CanJoin(node1, node2, joinNode))
            return false;
        var way = joinedWays.Find(way => way.IndexBetween(a, b) >= 0);
        if (way is null)
            joinedWays.Add(way = new([a, b], IsLinked(a, b)));
        if (way.Places.Contains(joined))
            return true;
        way.Places.Insert(way.IndexBetween(a, b), joined);
        Update(a);
        Update(b);
        Update(joined);
        return true;
    }

    public bool IsLinked(Entity a, Entity b) =>
        PedestrianNodeEntityUtils.IsConnectedTo(entities, a, b) || PedestrianNodeEntityUtils.IsConnectedTo(entities, b, a);

    /// <summary>Makes the links of a place fit the ways that there are now.</summary>
    /// <param name="cut">Takes the ways that are no more.</param>
    public void Update(Entity place, HashSet<EntityPair>? cut = null)
    {
        linked.Clear();
        foreach (Entity other in DirectWaysFrom(place))
            if (!IsJoined(place, other))
                linked.TryToAdd(other);
        foreach (var way in joinedWays)
        {
            int index = way.Places.IndexOf(place);
            if (index > 0)
                linked.TryToAdd(way.Places[index - 1]);
            if (index >= 0 && index < way.Places.Count - 1)
                linked.TryToAdd(way.Places[index + 1]);
        }
        foreach (Entity other in PedestrianNodeEntityUtils.GetConnectedEntities(entities, place, linked))
        {
            PedestrianNodeEntityUtils.RemoveConnectedEntity(entities, place, other);
            cut?.Add(new EntityPair(place, other));
        }
        PedestrianNodeEntityUtils.AddConnectedEntities(entities, place, linked, checkDuplicates: true);
    }

    bool IsJoined(Entity a, Entity b)
    {
        foreach (var way in joinedWays)
            if (way.LeadsBetween(a, b))
                return true;
        return false;
    }

    /// <summary>Forgets all that had to do with nodes that are gone, and lets the others lead on without them.</summary>
    /// <param name="remaining">Places that lost one of their nodes.</param>
    public void Remove(RuntimeSegment segment, IEnumerable<Entity> remaining, HashSet<EntityPair> cut)
    {
        HashSet<Entity> changed = [.. remaining];
        foreach (var node in segment.pedestrianNodes)
        {
            if (!found.Remove(node, out var others))
                continue;
            foreach (var other in others)
            {
                Forget(other, node);
                changed.Add(walkways.Find(other));
            }
        }
        for (int i = joinedWays.Count - 1; i >= 0; i--)
        {
            var way = joinedWays[i];
            bool hasEnds = IsThere(way.Places[0]) && IsThere(way.Places[^1]);
            bool isShorter = way.Places.RemoveAll(place => !IsThere(place)) > 0;
            bool isOver = !hasEnds || way.Places.Count < 3 || way.InitiallyConnected && !AreDirectlyLinked(way.Places[0], way.Places[^1]);
            if (isOver)
                joinedWays.RemoveAt(i);
            if (isOver || isShorter)
                changed.UnionWith(way.Places);
        }
        foreach (Entity place in changed)
            if (IsThere(place))
                Update(place, cut);
    }

    /// <summary>The ways that were laid by hand, and those that were found. A link to a segment that isn't there leads nowhere.</summary>
    IEnumerable<Entity> DirectWaysFrom(Entity place)
    {
        foreach (var node in walkways.NodesAt(place))
        {
            var own = node.DefaultConnectedPedestrianNodes;
            for (int i = 0; i < own.Count; i++)
                if (IsOpen(node, own[i]) && Leads(own[i], out Entity target))
                    yield return target;
            if (!found.TryGetValue(node, out var others))
                continue;
            foreach (var other in others)
                if (Leads(other, out Entity target))
                    yield return target;
        }

        bool Leads(PedestrianNode other, out Entity target) => (target = walkways.Find(other)) != Entity.Null && target != place;
    }

    static bool IsOpen(PedestrianNode node, PedestrianNode other) =>
        other.Exists() && !node.PartialConnectedTo(other) && node.HasConnection(other);

    bool AreDirectlyLinked(Entity a, Entity b) => DirectWaysFrom(a).Contains(b) || DirectWaysFrom(b).Contains(a);

    bool IsThere(Entity place) => walkways.NodesAt(place).Count > 0;

    List<PedestrianNode> FoundFrom(PedestrianNode node)
    {
        if (!found.TryGetValue(node, out var others))
            found.Add(node, others = []);
        return others;
    }

    void Forget(PedestrianNode node, PedestrianNode other)
    {
        if (found.TryGetValue(node, out var others) && others.Remove(other) && others.Count == 0)
            found.Remove(node);
    }
}
