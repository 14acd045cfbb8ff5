using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>Looks at the ends of all pieces of a town: which lead nowhere, and which don't fit together.</summary>
static class TownEnds
{
    /// <summary>Two-way roads that nobody has led on.</summary>
    public static TrafficNode[] FindOpen(RoadParent roads) =>
        [.. Ends(roads).Where(node => !node.IsOneWay && !node.NodeIsMerged && !node.HasAtleastOneLane(external: true))];

    /// <summary>Throws with the name of the piece that is wrong.</summary>
    public static void Check(RoadParent roads)
    {
        foreach (var node in Ends(roads).Where(node => !node.NodeIsMerged))
        {
            for (var lane = 0; lane < node.GetLaneCount(externalLanes: true); lane++)
                if (!node.LaneExist(lane, externalDirection: true, checkForEmptyPaths: true))
                    Fail(node, $"lane {lane} leads nowhere");
            if (node.TryToGetConnectedExternalNode() is not { } next)
                continue;
            if (next.TrafficNodeType is TrafficNodeType.Parking or TrafficNodeType.TrafficPublicStop)
                Fail(node, "it leads past the next end, because the two don't face each other");
            if (next.GetLaneCount(externalLanes: false) != node.GetLaneCount(externalLanes: true))
                Fail(node, $"its {node.GetLaneCount(externalLanes: true)} lanes meet {next.GetLaneCount(externalLanes: false)}");
        }
    }

    /// <summary>Nodes that only their own piece uses, as on a ring, are none.</summary>
    static IEnumerable<TrafficNode> Ends(RoadParent roads) =>
        roads.Object.GetInChildren<TrafficNode>()
            .Where(node => node.TrafficNodeType == TrafficNodeType.Default && !node.LockPathAutoCreation);

    static void Fail(TrafficNode node, string mistake)
    {
        var place = node.Transform.Position;
        throw new InvalidOperationException(
            $"{node.Object.GetInParents<RoadSegment>()?.Object.Name} {node.Object.Name} at ({place.X:0}, {place.Z:0}): {mistake}");
    }
}
