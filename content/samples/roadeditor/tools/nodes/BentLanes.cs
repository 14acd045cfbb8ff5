using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>
/// Lanes of free pieces that were part of a bent road. They have a point every few metres, but no middle line that bends them.
/// </summary>
static class BentLanes
{
    /// <summary>A lane with fewer points was laid as a turn.</summary>
    const int FewestPoints = 5;

    /// <summary>The whole lane gives way to its end, or it would get a corner there.</summary>
    public static void MoveNode(RoadSegmentCreator piece, TrafficNode node, Vector3 place, Quaternion rotation)
    {
        var lanes = piece.createdTrafficNodes.SelectMany(static start => start.Lanes).SelectMany(static lane => lane.paths)
            .Where(path => path.Nodes.Count >= FewestPoints && piece.createdTrafficNodes.Contains(path.ConnectedTrafficNode!))
            .Where(path => path.SourceTrafficNode == node || path.ConnectedTrafficNode == node)
            .Select(path => (Lane: path, Before: path.Nodes.Select(static point => point.Position).ToArray()))
            .ToArray();
        piece.MoveNode(node, place, rotation);
        foreach (var (lane, before) in lanes)
            Spread(lane, before, movedStart: lane.SourceTrafficNode == node);
    }

    static void Spread(Path lane, Vector3[] before, bool movedStart)
    {
        var way = movedStart ? lane.Nodes[0].Position - before[0] : lane.Nodes[^1].Position - before[^1];
        for (var i = 1; i < before.Length - 1; i++)
        {
            var share = i / (before.Length - 1f);
            if (movedStart)
                share = 1 - share;
            lane.Nodes[i].Position = before[i] + way * (share * share * (3 - 2 * share)); // both ends keep their directions
        }
        lane.CreatePath();
    }
}
