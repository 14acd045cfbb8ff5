using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>Looks at the ends of all pieces of a town: which lead nowhere, and which don't fit together.</summary>
static class TownEnds
{
    /// <summary>Of two ends that face each other within 60 degrees.</summary>
    const float FacingCosine = -0.5f;

    /// <summary>Two-way roads that nobody has led on.</summary>
    public static TrafficNode[] FindOpen(RoadParent roads) =>
        [.. Ends(roads).Where(node => !node.IsOneWay && !node.NodeIsMerged && !node.HasAtleastOneLane(external: true))];

    /// <summary>
    /// Takes back what was joined though the two ends hardly face each other, or though one of them goes on elsewhere already.
    /// </summary>
    public static void SeparateAskew(RoadParent roads)
    {
        foreach (var node in Ends(roads).ToArray())
        {
            if (node.TryToGetConnectedExternalNode() is not { TrafficNodeType: TrafficNodeType.Default } next || next.LockPathAutoCreation)
                continue;
            if (!next.NodeIsMerged && Vector3.Dot(node.Transform.Forward, next.Transform.Forward) < FacingCosine)
                continue;
            node.DisconnectCrosswalk(next);
            node.ClearExternalPaths();
            node.ResetNode();
        }
    }

    /// <summary>Ends that fit nowhere, each with the name of its piece.</summary>
    public static IEnumerable<TownMistake> FindMistakes(RoadParent roads) =>
        Ends(roads).Where(static node => !node.NodeIsMerged).SelectMany(FindMistakes);

    static IEnumerable<TownMistake> FindMistakes(TrafficNode node)
    {
        for (var lane = 0; lane < node.GetLaneCount(externalLanes: true); lane++)
        {
            if (!node.LaneExist(lane, externalDirection: true, checkForEmptyPaths: true))
                yield return Say(node, $"lane {lane} leads nowhere");
        }
        if (node.TryToGetConnectedExternalNode() is not { } next)
            yield break;
        if (next.TrafficNodeType is TrafficNodeType.Parking or TrafficNodeType.TrafficPublicStop)
            yield return Say(node, "it leads past the next end, because the two don't face each other");
        else if (next.GetLaneCount(externalLanes: false) != node.GetLaneCount(externalLanes: true))
            yield return Say(node, $"its {node.GetLaneCount(externalLanes: true)} lanes meet {next.GetLaneCount(externalLanes: false)}");
    }

    /// <summary>Nodes that only their own piece uses, as on a ring, are none.</summary>
    static IEnumerable<TrafficNode> Ends(RoadParent roads) =>
        roads.Object.GetInChildren<TrafficNode>()
            .Where(node => node.TrafficNodeType == TrafficNodeType.Default && !node.LockPathAutoCreation);

    static TownMistake Say(TrafficNode node, string mistake)
    {
        var place = node.Transform.Position;
        return new(
            place,
            $"{node.Object.GetInParents<RoadSegment>()?.Object.Name} {node.Object.Name} at ({place.X:0}, {place.Z:0}): {mistake}");
    }
}
