namespace Streethaul.Sim.Roads;

/// <summary>
/// Puts traffic nodes into the sections of their crossroads, and marks those between which paths lead from one
/// section into another: they have to find each other again whenever one of the sections is loaded.
/// </summary>
sealed class SectionBorders(EntityManager entities, HashSet<Entity> joints)
{
    readonly RoadScene scene = new(entities);
    int outgoing, incoming, marked;

    public void Place(Entity node)
    {
        if (scene.IsStreamed && CrossroadOf(node) is { } crossroad)
            entities.Add(node, new SceneSection(crossroad.SceneHashCode, crossroad.SectionIndex));
    }

    /// <summary>A node along a path lies in its own section, or in that of the lane if nobody has cut the path.</summary>
    public void TakeCrossroad(Entity subNode, Entity lane)
    {
        if (!scene.IsStreamed || CrossroadOf(subNode) is not null || CrossroadOf(lane) is not { } crossroad)
            return;
        entities.Write<TrafficNodeCrossroadRef>(subNode) = entities.Read<TrafficNodeCrossroadRef>(lane);
        BakingReport.Warn("TrafficNodeConversionSystem. Road streaming enabled, but sub nodes appear not to be baked for crossroad "
            + $"{ObjectUtils.InstanceIdText} '{crossroad.InstanceId}', make sure you have baked path data in the road parent.");
    }

    /// <summary>Says whether a border lies between the two nodes, and if so, marks them.</summary>
    public bool Link(Entity from, Entity to)
    {
        if (!scene.IsStreamed || to == Entity.Null || SectionOf(from) == SectionOf(to))
            return false;
        Mark(from, DynamicConnectionType.StreamingConnection, ref outgoing);
        Mark(to, DynamicConnectionType.ExternalStreamingConnection, ref incoming);
        return true;
    }

    /// <summary>Of the node's place. A lane that only leads on to its partner at the same place has the next number.</summary>
    public int HashOf(Entity node)
    {
        Vector3 place = entities.TryRead(node, out LocalTransform transform)
            ? transform.Position
            : entities.Read<TrafficNodeScopeBakingData>(node).Position;
        return scene.GetNodeHash(place) + (joints.Contains(node) ? 1 : 0);
    }

    public void Count(ref RoadStatConfig statistics)
    {
        statistics.TrafficNodeStreamingTotal = marked;
        statistics.TrafficNodeDynamicStreaming = outgoing;
        statistics.TrafficNodePassiveConnection = incoming;
    }

    void Mark(Entity node, DynamicConnectionType type, ref int count)
    {
        if (!entities.TryRead(node, out TrafficNodeDynamicConnection connection))
        {
            marked++;
            connection.PositionHash = HashOf(node);
        }
        if (connection.ConnectionType.HasFlag(type))
            return;
        count++;
        connection.ConnectionType |= type;
        entities.Add(node, connection);
    }

    int SectionOf(Entity node) => CrossroadOf(node)?.SectionIndex ?? 0;

    CrossroadBakingData? CrossroadOf(Entity node) =>
        entities.TryRead(node, out TrafficNodeCrossroadRef reference)
        && entities.TryRead(entities.GetEntity(reference.CurrentRelatedCrossroad), out CrossroadBakingData crossroad) ? crossroad : null;
}
