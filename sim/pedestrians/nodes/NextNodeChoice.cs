using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Chooses the next node for a pedestrian. It only reads nodes, so jobs may call it in parallel.</summary>
public static class NextNodeChoice
{
    const int MaxAttempts = 10;
    const float SharpTurn = -0.5f; // cosine

    /// <summary>
    /// Chooses a linked node at random, by weight. Nodes that lead back, are full, don't allow the group or are ignored are avoided,
    /// but if no other is found, one of them is returned all the same.
    /// </summary>
    /// <param name="place">Where the pedestrian is.</param>
    /// <param name="heading">The direction in which he has come; zero if any direction will do.</param>
    /// <param name="flees">Whether he is frightened. He then also avoids dead ends, from which he would soon run back.</param>
    public static Entity GetRandomDestinationEntity(
        EntityManager entities,
        DynamicBuffer<NodeConnectionDataElement> links,
        uint sourceSeed,
        float sumWeight,
        PedestrianGroupType allowedGroups,
        Entity ignored = default,
        Vector3 place = default,
        Vector3 heading = default,
        bool flees = false)
    {
        if (links.Length == 0)
            return Entity.Null;
        if (links.Length == 1)
            return links[0].ConnectedEntity;
        var leadsBack = Entity.Null;
        for (var attempt = 0; attempt < MaxAttempts; attempt++)
        {
            var seed = attempt == 0 ? sourceSeed : MathUtilMethods.ModifySeed(sourceSeed, attempt - 1);
            var candidate = Draw(links, new XorShift(seed), sumWeight);
            if (candidate == ignored || !IsOpen(entities, candidate, allowedGroups) || flees && IsDeadEnd(entities, candidate))
                continue;
            if (Vector3.Dot((entities.Read<LocalToWorld>(candidate).Position - place).Flat().Normalized(), heading) >= SharpTurn)
                return candidate;
            leadsBack = candidate;
        }
        if (leadsBack != Entity.Null)
            return leadsBack;
        foreach (var link in links)
            if (link.ConnectedEntity != ignored && IsOpen(entities, link.ConnectedEntity, allowedGroups))
                return link.ConnectedEntity;
        foreach (var link in links)
            if (IsOpen(entities, link.ConnectedEntity, allowedGroups))
                return link.ConnectedEntity;
        return heading == Vector3.Zero
            ? links[(int)(Math.Abs((long)(int)sourceSeed) % links.Length)].ConnectedEntity
            : StraightOn(entities, links, place, heading);
    }

    /// <summary>Whether only one way leads to the node and away from it.</summary>
    public static bool IsDeadEnd(EntityManager entities, Entity node) =>
        entities.TryRead<DynamicBuffer<NodeConnectionDataElement>>(node, out var links) && links.Length == 1;

    /// <summary>Leads past a row of closed nodes, such as empty parking places. At random, people would walk to and fro there.</summary>
    static Entity StraightOn(EntityManager entities, DynamicBuffer<NodeConnectionDataElement> links, Vector3 place, Vector3 heading)
    {
        var found = links[0].ConnectedEntity;
        var most = float.MinValue;
        foreach (var link in links)
        {
            if (!entities.TryRead(link.ConnectedEntity, out LocalToWorld node))
                continue;
            var ahead = Vector3.Dot((node.Position - place).Flat().Normalized(), heading);
            if (ahead <= most)
                continue;
            most = ahead;
            found = link.ConnectedEntity;
        }
        return found;
    }

    static Entity Draw(DynamicBuffer<NodeConnectionDataElement> links, XorShift random, float sumWeight)
    {
        if (sumWeight <= 0)
            return links[random.NextInt(links.Length)].ConnectedEntity;
        var drawn = random.NextFloat() * sumWeight;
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
