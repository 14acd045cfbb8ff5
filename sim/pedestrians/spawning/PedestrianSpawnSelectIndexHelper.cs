using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Chooses the two nodes between which a pedestrian spawns. It tries a few at random, because there are too many nodes to check them all.
/// </summary>
public static class PedestrianSpawnSelectIndexHelper
{
    const int SourceAttempts = 11, TargetAttempts = 10;

    /// <summary>Returns null if no random try succeeds.</summary>
    public static Entity GetRandomAvailableSpawnpointIndex(
        EntityManager entities,
        uint baseSeed,
        AvailableNodes nodes,
        PedestrianGroupType allowedGroups)
    {
        if (nodes.All.Count == 0)
            return Entity.Null;
        for (uint attempt = 0; attempt < SourceAttempts; attempt++)
        {
            var node = nodes.All[new XorShift(unchecked(baseSeed + 1337 * attempt)).NextInt(nodes.All.Count)];
            if (!nodes.HasCapacity(node) || !entities.Read<NodeCapacityComponent>(node).IsAvailable)
                continue;
            var settings = entities.Read<NodeSettingsComponent>(node);
            if (settings.CanSpawn(new XorShift(unchecked(baseSeed + 1 + 1338 * attempt))) && settings.IsAvailableForGroup(allowedGroups))
                return node;
        }
        return Entity.Null;
    }

    /// <summary>Returns an available node that is linked to the source, or null if no random try succeeds.</summary>
    /// <param name="tried">A set to reuse. Its content is cleared.</param>
    public static Entity GetRandomAvailablePedestrianNodeTargetEntity(
        EntityManager entities,
        Entity source,
        uint baseSeed,
        bool allowCrosswalk,
        AvailableNodes nodes,
        HashSet<Entity> tried,
        PedestrianGroupType allowedGroups)
    {
        tried.Clear();
        var links = entities.Read<DynamicBuffer<NodeConnectionDataElement>>(source);
        var sumWeight = entities.Read<NodeSettingsComponent>(source).SumWeight;
        for (var attempt = 0; attempt < TargetAttempts; attempt++)
        {
            var seed = MathUtilMethods.ModifySeed(baseSeed, attempt);
            var candidate = NextNodeChoice.GetRandomDestinationEntity(entities, links, seed, sumWeight, allowedGroups);
            if (candidate == Entity.Null || tried.Count >= links.Length)
                return Entity.Null;
            if (tried.Add(candidate)
                && nodes.Contains(candidate)
                && HasRoom(entities, candidate, nodes)
                && MayCross(entities, source, candidate, allowCrosswalk))
                return candidate;
        }
        return Entity.Null;
    }

    static bool HasRoom(EntityManager entities, Entity node, AvailableNodes nodes) =>
        nodes.HasCapacity(node) || entities.Read<NodeCapacityComponent>(node).IgnoreCapacityForDst;

    /// <summary>Whether a pedestrian may spawn between the nodes. Always true if they aren't the two ends of one crosswalk.</summary>
    static bool MayCross(EntityManager entities, Entity source, Entity candidate, bool allowCrosswalk)
    {
        var from = entities.Read<NodeLightSettingsComponent>(source);
        var to = entities.Read<NodeLightSettingsComponent>(candidate);
        if (from.CrosswalkIndex == -1 || from.CrosswalkIndex != to.CrosswalkIndex)
            return true;
        var isLit = from.LightEntity != Entity.Null && from.LightEntity == to.LightEntity;
        return to.HasCrosswalk && (allowCrosswalk || !isLit);
    }
}
