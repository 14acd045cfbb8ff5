using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Chooses the next node for a pedestrian. It only reads nodes, so jobs may call it in parallel.</summary>
public static class NextNodeChoice
{
    const float SharpTurn = -0.5f; // cosine

    /// <summary>
    /// Metres to a node up to which nobody turns round sharply for it. Where nodes lie close together, people would do so again and again,
    /// and seem to walk to and fro. Farther on, it is a path like any other.
    /// </summary>
    const float ShortWalk = 6;

    /// <summary>
    /// The same for frightened people. They don't take a path of this length that leads nowhere either, because they would soon run back.
    /// </summary>
    const float ShortFlight = 50;

    // For each reason against a node, its weight is multiplied by one of the next three values. They are so small that a node is drawn only
    // if there are worse reasons against all others.

    /// <summary>The pedestrian would have to turn back, or would soon have to.</summary>
    const double LeadsBack = 1e-8;

    /// <summary>The pedestrian has come from the node.</summary>
    const double IsLastNode = 1e-16;

    /// <summary>The node has no room, or isn't for this pedestrian. That is worse than all other reasons together.</summary>
    const double IsClosed = 1e-60;

    /// <summary>Replaces a weight of 0: people go to such a node only if they would otherwise have to turn back to the last one.</summary>
    const double NoWeight = 1e-12;

    /// <summary>Draws a linked node by weight. Each reason against a node lowers its weight.</summary>
    /// <param name="sumWeight">If it is 0 or less, all nodes have the same weight.</param>
    /// <param name="ignored">The node from which the pedestrian has come; none if he may turn back.</param>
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
        Span<double> sums = stackalloc double[links.Length];
        double sum = 0;
        for (var i = 0; i < links.Length; i++)
        {
            var weight = sumWeight <= 0 ? 1 : links[i].SumWeight - (i == 0 ? 0 : links[i - 1].SumWeight);
            sum += Math.Max(weight, NoWeight) * Reasons(entities, links[i].ConnectedEntity, allowedGroups, ignored, reached, flees);
            sums[i] = sum;
        }
        var drawn = new XorShift(sourceSeed).NextFloat() * sum;
        for (var i = 0; i < links.Length; i++)
            if (sums[i] >= drawn)
                return links[i].ConnectedEntity;
        return Entity.Null;
    }

    /// <summary>Returns the product of all reasons against a node, or 1 if there are none.</summary>
    static double Reasons(
        EntityManager entities,
        Entity node,
        PedestrianGroupType allowedGroups,
        Entity ignored,
        in DestinationComponent reached,
        bool flees)
    {
        var isOpen = IsOpen(entities, node, allowedGroups);
        var reasons = isOpen ? 1 : IsClosed;
        if (flees && IsDeadEnd(entities, reached.DestinationNode, node))
            reasons *= LeadsBack;
        if (ignored == Entity.Null)
            return reasons;
        if (node == ignored)
            reasons *= IsLastNode;
        if ((!isOpen || IsOnlyPassed(entities, node, flees)) && IsCloseBehind(entities, node, reached, flees ? ShortFlight : ShortWalk))
            reasons *= LeadsBack;
        return reasons;
    }

    static bool IsOpen(EntityManager entities, Entity node, PedestrianGroupType allowedGroups) =>
        entities.TryRead(node, out NodeSettingsComponent settings)
        && settings.IsAvailableForGroup(allowedGroups)
        && entities.Read<NodeCapacityComponent>(node).IsAvailableForTarget;

    /// <summary>Whether a pedestrian has nothing to do at the node. Those who flee only look for shelter.</summary>
    static bool IsOnlyPassed(EntityManager entities, Entity node, bool flees)
    {
        var type = entities.Read<NodeSettingsComponent>(node).NodeType;
        return flees
            ? type is not (PedestrianNodeType.House or PedestrianNodeType.CarParking)
            : type is PedestrianNodeType.Default or PedestrianNodeType.TalkArea;
    }

    /// <summary>Whether the pedestrian would have to turn round sharply to go to a node nearby.</summary>
    static bool IsCloseBehind(EntityManager entities, Entity node, in DestinationComponent reached, float nearby)
    {
        if (!entities.TryRead(node, out LocalToWorld place))
            return false;
        var offset = (place.Position - reached.Value).Flat();
        return offset.Length() < nearby && Angles.Cosine(offset, (reached.Value - reached.PreviousDestination).Flat()) < SharpTurn;
    }

    /// <summary>Whether a path soon ends or is closed, and neither branches before nor leads somebody who flees to shelter.</summary>
    /// <param name="from">The node from which the path leads to the next one; none if he may set out in any direction.</param>
    public static bool IsDeadEnd(EntityManager entities, Entity from, Entity next)
    {
        var left = ShortFlight;
        while (entities.TryRead(from, out LocalToWorld start)
            && entities.TryRead(next, out LocalToWorld end)
            && entities.TryRead<DynamicBuffer<NodeConnectionDataElement>>(next, out var links))
        {
            if (!entities.Read<NodeCapacityComponent>(next).IsAvailableForTarget)
                return true;
            if (!IsOnlyPassed(entities, next, flees: true))
                return false;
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
}
