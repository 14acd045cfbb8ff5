namespace Streethaul.Sim.Pedestrians;

/// <summary>Links pedestrian nodes with each other. Main thread only.</summary>
public static class PedestrianNodeEntityUtils
{
    /// <summary>Links one way.</summary>
    public static bool AddConnectedEntity(EntityManager entities, Entity source, Entity connected, float weight, bool checkDuplicates)
    {
        if (checkDuplicates && IsConnectedTo(entities, source, connected)) return false;
        ref var settings = ref entities.Write<NodeSettingsComponent>(source);
        settings.SumWeight += weight;
        entities.Buffer<NodeConnectionDataElement>(source).Add(new NodeConnectionDataElement { ConnectedEntity = connected, SumWeight = settings.SumWeight });
        return true;
    }

    public static bool RemoveConnectedEntity(EntityManager entities, Entity source, Entity connected)
    {
        var links = entities.Buffer<NodeConnectionDataElement>(source);
        int index = IndexOf(links, connected);
        if (index < 0) return false;
        float weight = links[index].SumWeight - (index > 0 ? links[index - 1].SumWeight : 0);
        links.RemoveAt(index);
        foreach (ref var later in links.AsSpan()[index..]) later.SumWeight -= weight;
        entities.Write<NodeSettingsComponent>(source).SumWeight -= weight;
        return true;
    }

    public static bool IsConnectedTo(EntityManager entities, Entity source, Entity connected) =>
        connected != Entity.Null && IndexOf(entities.Read<DynamicBuffer<NodeConnectionDataElement>>(source), connected) >= 0;

    static int IndexOf(DynamicBuffer<NodeConnectionDataElement> links, Entity connected)
    {
        for (int i = 0; i < links.Length; i++)
            if (links[i].ConnectedEntity == connected) return i;
        return -1;
    }
}
