using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Adds and removes links between pedestrian nodes. For the main thread only.</summary>
public static class PedestrianNodeEntityUtils
{
    /// <summary>Adds a one-way link.</summary>
    public static bool AddConnectedEntity(EntityManager entities, Entity source, Entity connected, float weight, bool checkDuplicates)
    {
        if (checkDuplicates && IsConnectedTo(entities, source, connected))
            return false;
        ref var settings = ref entities.Write<NodeSettingsComponent>(source);
        settings.SumWeight += weight;
        entities.Buffer<NodeConnectionDataElement>(source)
            .Add(new NodeConnectionDataElement { ConnectedEntity = connected, SumWeight = settings.SumWeight });
        return true;
    }

    /// <summary>
    /// Adds one-way links to all nodes of a list, each with that node's own weight. Only links
    /// that existed before the call count as duplicates.
    /// </summary>
    public static bool AddConnectedEntities(EntityManager entities, Entity source, IReadOnlyList<Entity> connected, bool checkDuplicates)
    {
        var before = checkDuplicates ? GetConnectedEntities(entities, source) : [];
        var added = false;
        foreach (var node in connected)
            if (!before.Contains(node))
                added |= AddConnectedEntity(
                    entities,
                    source,
                    node,
                    entities.Read<NodeSettingsComponent>(node).Weight,
                    checkDuplicates: false);
        return added;
    }

    /// <summary>Adds links in both directions, unless they exist.</summary>
    public static bool AddConnection(EntityManager entities, Entity node1, Entity node2, float weight1, float weight2) =>
        AddConnectedEntity(entities, node1, node2, weight2, checkDuplicates: true)
        | AddConnectedEntity(entities, node2, node1, weight1, checkDuplicates: true);

    public static bool RemoveConnection(EntityManager entities, Entity source, Entity removed) =>
        RemoveConnectedEntity(entities, source, removed) | RemoveConnectedEntity(entities, removed, source);

    /// <summary>Removes the links of a node to two others. If wanted, these two are linked with each other instead.</summary>
    public static void UnjoinEntityAndReconnect(EntityManager entities, Entity node1, Entity node2, Entity takenOut, bool reconnect)
    {
        RemoveConnection(entities, node1, takenOut);
        RemoveConnection(entities, node2, takenOut);
        if (reconnect)
            AddConnection(
                entities,
                node1,
                node2,
                entities.Read<NodeSettingsComponent>(node1).Weight,
                entities.Read<NodeSettingsComponent>(node2).Weight);
    }

    public static List<Entity> GetConnectedEntities(EntityManager entities, Entity source, IReadOnlyCollection<Entity>? ignored = null)
    {
        var connected = new List<Entity>();
        foreach (var link in entities.Read<DynamicBuffer<NodeConnectionDataElement>>(source))
            if (ignored is null || !ignored.Contains(link.ConnectedEntity))
                connected.Add(link.ConnectedEntity);
        return connected;
    }

    public static bool RemoveConnectedEntity(EntityManager entities, Entity source, Entity connected)
    {
        var links = entities.Buffer<NodeConnectionDataElement>(source);
        var index = IndexOf(links, connected);
        if (index < 0)
            return false;
        var weight = links[index].SumWeight - (index > 0 ? links[index - 1].SumWeight : 0);
        links.RemoveAt(index);
        foreach (ref var later in links.AsSpan()[index..])
            later.SumWeight -= weight;
        entities.Write<NodeSettingsComponent>(source).SumWeight -= weight;
        return true;
    }

    public static bool IsConnectedTo(EntityManager entities, Entity source, Entity connected) =>
        connected != Entity.Null && IndexOf(entities.Read<DynamicBuffer<NodeConnectionDataElement>>(source), connected) >= 0;

    static int IndexOf(DynamicBuffer<NodeConnectionDataElement> links, Entity connected)
    {
        for (var i = 0; i < links.Length; i++)
            if (links[i].ConnectedEntity == connected)
                return i;
        return -1;
    }
}
