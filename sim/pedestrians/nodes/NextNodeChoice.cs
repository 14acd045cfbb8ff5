using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Chooses the next node for a pedestrian. It only reads nodes, so jobs may call it in parallel.</summary>
public static class NextNodeChoice
{
    const int MaxAttempts = 10;
    const float SharpTurn = -0.5f; // cosine

    /// <summary>
    /// Metres to the end of a path that leads nowhere, up to which people don't take it, because they would soon come back: those who walk,
    /// and those who flee.
    /// </summary>
    const float ShortWalk = 10, ShortFlight = 50;

    /// <summary>
    /// Chooses a linked node at random, by weight. Nodes that lead back or into a short dead end, are full, don't allow the group or are
    /// ignored are avoided, but if no other is found, one of them is returned all the same.
    /// </summary>
    /// <param name="reached">The path on which the pedestrian has come; none if he sets out.</param>
    /// <param name="flees">Whether he is frightened.</param>
    public static Entity GetRandomDestinationEntity(
        EntityManager entities,
        DynamicBuffer<NodeConnectionDataElement> links,
        uint sourceSeed,
        float sumWeight,
        PedestrianGroupType allowedGroups,
        Entity ignored = default,
        in DestinationComponent reached = default,
        bool flees = false)
    {
        if (links.Length == 0)
            return Entity.Null;
        if (links.Length == 1)
            return links[0].ConnectedEntity;
        var place = reached.Value;
        // Without a heading, pedestrians would turn back again and again where several nodes lie close together.
        var heading = (place - reached.PreviousDestination).Flat().Normalized();
        var leadsBack = Entity.Null;
        for (var attempt = 0; attempt < MaxAttempts; attempt++)
        {
            var seed = attempt == 0 ? sourceSeed : MathUtilMethods.ModifySeed(sourceSeed, attempt - 1);
            var candidate = Draw(links, new XorShift(seed), sumWeight);
            if (candidate == ignored
                || !IsOpen(entities, candidate, allowedGroups)
                || IsDeadEnd(entities, reached.DestinationNode, candidate, flees))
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

    /// <summary>Whether a path soon ends at a node where the pedestrian has nothing to do, and doesn't branch before.</summary>
    /// <param name="from">The node from which the path leads to the next one; none if he may set out in any direction.</param>
    public static bool IsDeadEnd(EntityManager entities, Entity from, Entity next, bool flees)
    {
        var left = flees ? ShortFlight : ShortWalk;
        while (entities.TryRead(from, out LocalToWorld start)
            && entities.TryRead(next, out LocalToWorld end)
            && IsOnlyPassed(entities.Read<NodeSettingsComponent>(next).NodeType, flees)
            && entities.TryRead<DynamicBuffer<NodeConnectionDataElement>>(next, out var links))
        {
            left -= MathF.Max(1, Vector3.Distance(start.Position, end.Position)); // also ends in a ring of nodes at the same place
            if (left < 0)
                return false;
            var after = Entity.Null;
            foreach (var link in links)
            {
                if (link.ConnectedEntity == from)
                    continue;
                if (after != Entity.Null)
                    return false;
                after = link.ConnectedEntity;
            }
            if (after == Entity.Null)
                return true;
            (from, next) = (next, after);
        }
        return false;
    }

    /// <summary>Whether the pedestrian has nothing to do at such a node. Nobody talks while he flees.</summary>
    static bool IsOnlyPassed(PedestrianNodeType type, bool flees) =>
        type == PedestrianNodeType.Default || flees && type == PedestrianNodeType.TalkArea;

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
