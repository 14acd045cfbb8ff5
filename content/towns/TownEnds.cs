using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>Checks the ends of all road pieces of a town: which ones lead nowhere, and which ones don't fit together.</summary>
static class TownEnds
{
    /// <summary>Two ends face each other if their directions are opposite to within 60 degrees.</summary>
    const float FacingCosine = -0.5f;

    /// <summary>Finds the ends of two-way roads at which no other road begins.</summary>
    public static TrafficNode[] FindOpen(RoadParent roads) =>
        [.. Ends(roads).Where(node => !node.IsOneWay && !node.NodeIsMerged && !node.HasAtleastOneLane(external: true))];

    /// <summary>
    /// Separates two joined ends if they hardly face each other, or if one of them is joined to a third end already.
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

    /// <summary>Finds ends that are joined wrongly.</summary>
    public static IEnumerable<TownMistake> FindMistakes(Town town) =>
        from node in Ends(town.Roads)
        where !node.NodeIsMerged
        from mistake in FindMistakes(node)
        select new TownMistake(
            node.Transform.Position,
            $"The end of {node.Object.GetInParents<RoadSegment>()?.Object.Name} at {town.Describe(node.Transform.Position)}: {mistake}");

    static IEnumerable<string> FindMistakes(TrafficNode node)
    {
        for (var lane = 0; lane < node.GetLaneCount(externalLanes: true); lane++)
        {
            if (!node.LaneExist(lane, externalDirection: true, checkForEmptyPaths: true))
                yield return $"lane {lane} leads nowhere";
        }
        if (node.TryToGetConnectedExternalNode() is not { } next)
            yield break;
        if (next.TrafficNodeType is TrafficNodeType.Parking or TrafficNodeType.TrafficPublicStop)
            yield return "it leads past the next end, because the two don't face each other";
        else if (next.GetLaneCount(externalLanes: false) != node.GetLaneCount(externalLanes: true))
            yield return $"its {node.GetLaneCount(externalLanes: true)} lanes meet {next.GetLaneCount(externalLanes: false)}";
    }

    /// <summary>Nodes with locked paths are used only inside their piece, as on a roundabout, so they aren't ends.</summary>
    static IEnumerable<TrafficNode> Ends(RoadParent roads) =>
        roads.Object.GetInChildren<TrafficNode>()
            .Where(node => node.TrafficNodeType == TrafficNodeType.Default && !node.LockPathAutoCreation);
}
