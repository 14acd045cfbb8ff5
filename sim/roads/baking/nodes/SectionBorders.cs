namespace Streethaul.Sim.Roads;

/// <summary>
/// Assigns traffic nodes to the sections of their junctions, and marks nodes between which paths lead from one
/// section to another: these have to find each other again whenever one of the sections is loaded.
/// </summary>
sealed class SectionBorders(EntityManager entities, HashSet<Entity> lanesToMerged)
{
    readonly RoadScene scene = new(entities);
    int outgoing, incoming, marked;

    public void Place(Entity node)
    {
        if (scene.IsStreamed && CrossroadOf(node) is { } crossroad)
            entities.Add(node, new SceneSection(crossroad.SceneHashCode, crossroad.SectionIndex));
    }

    /// <summary>
    /// Assigns a node along a path to the lane's road piece, if it wasn't assigned to any when the pieces were divided into sections.
    /// </summary>
    public void EnsureCrossroad(Entity subNode, Entity lane)
    {
        if (!scene.IsStreamed || CrossroadOf(subNode) is not null || CrossroadOf(lane) is not { } crossroad)
            return;
        entities.Write<TrafficNodeCrossroadRef>(subNode) = entities.Read<TrafficNodeCrossroadRef>(lane);
        BakingReport.Warn("TrafficNodeConversionSystem. Road streaming enabled, but sub nodes appear not to be baked for crossroad "
            + $"{ObjectUtils.InstanceIdText} '{crossroad.InstanceId}', make sure you have baked path data in the road parent.");
    }

    /// <summary>Returns true if the two nodes are in different sections, and marks them.</summary>
    public bool Link(Entity from, Entity to)
    {
        if (!scene.IsStreamed || to == Entity.Null || SectionOf(from) == SectionOf(to))
            return false;
        Mark(from, DynamicConnectionType.StreamingConnection, ref outgoing);
        Mark(to, DynamicConnectionType.ExternalStreamingConnection, ref incoming);
        return true;
    }

    /// <summary>
    /// Hash of the node's position. It is 1 higher for a lane that only leads to a merged node at the same position, so that the two
    /// differ.
    /// </summary>
    public int HashOf(Entity node)
    {
        var position = entities.TryRead(node, out LocalTransform transform)
            ? transform.Position
            : entities.Read<TrafficNodeScopeBakingData>(node).Position;
        return scene.GetNodeHash(position) + (lanesToMerged.Contains(node) ? 1 : 0);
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
