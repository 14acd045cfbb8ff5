using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Chooses one of the ways on from a node. Reads nodes only, so jobs may do it side by side.</summary>
public static class NextNodeChoice
{
    const int MaxAttempts = 10;

    /// <summary>
    /// By weight, among the nodes that have room and take the group, and not the ignored one if that can be. A node always leads somewhere:
    /// if none is right, one of them is taken all the same.
    /// </summary>
    public static Entity GetRandomDestinationEntity(
        EntityManager entities,
        DynamicBuffer<NodeConnectionDataElement> links,
        uint sourceSeed,
        float sumWeight,
        PedestrianGroupType allowedGroups,
        Entity ignored = default)
    {
        if (links.Length == 0)
            return Entity.Null;
        if (links.Length == 1)
            return links[0].ConnectedEntity;
        for (int attempt = 0; attempt < MaxAttempts; attempt++)
        {
            uint seed = attempt == 0 ? sourceSeed : MathUtilMethods.ModifySeed(sourceSeed, attempt - 1);
            var candidate = Draw(links, new XorShift(seed), sumWeight);
            if (candidate != ignored && IsOpen(entities, candidate, allowedGroups))
                return candidate;
        }
        foreach (var link in links)
            if (IsOpen(entities, link.ConnectedEntity, allowedGroups))
                return link.ConnectedEntity;
        return links[(int)(Math.Abs((long)(int)sourceSeed) % links.Length)].ConnectedEntity;
    }

    static Entity Draw(DynamicBuffer<NodeConnectionDataElement> links, XorShift random, float sumWeight)
    {
        if (sumWeight <= 0)
            return links[random.NextInt(links.Length)].ConnectedEntity;
        float drawn = random.NextFloat() * sumWeight;
        foreach (var link in links)
            if (link.SumWeight >= drawn)
                return link.ConnectedEntity;
        return Entity.Null;
    }

    static bool IsOpen(EntityManager entities, Entity node, PedestrianGroupType allowedGroups) =>
        entities.TryRead(node, out NodeSettingsComponent settings)
        && settings.IsAvailableForGroup(allowedGroups)
        && entities.Read<NodeCapacityComponent>(node).IsAvailableForTarget;
}
