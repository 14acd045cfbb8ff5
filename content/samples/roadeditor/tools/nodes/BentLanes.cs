using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>
/// Moves nodes of free pieces, also of those that were once bent roads. Their lanes have a point every few metres, but no longer a middle
/// line that shapes them.
/// </summary>
static class BentLanes
{
    /// <summary>Lanes with fewer points are simple turns.</summary>
    const int FewestPoints = 5;

    /// <summary>All points of the lane move with its end. Otherwise it would get a corner there.</summary>
    public static void MoveNode(RoadSegmentCreator piece, TrafficNode node, Vector3 place, Quaternion rotation)
    {
        var lanes = piece.createdTrafficNodes.SelectMany(static start => start.Lanes).SelectMany(static lane => lane.paths)
            .Where(path => path.Nodes.Count >= FewestPoints && piece.createdTrafficNodes.Contains(path.ConnectedTrafficNode!))
            .Where(path => path.SourceTrafficNode == node || path.ConnectedTrafficNode == node)
            .Select(path => (Lane: path, Before: path.Nodes.Select(static point => point.Position).ToArray()))
            .ToArray();
        piece.MoveNode(node, place, rotation);
        foreach (var (lane, before) in lanes)
            MoveInnerPoints(lane, before, movedStart: lane.SourceTrafficNode == node);
    }

    static void MoveInnerPoints(Path lane, Vector3[] before, bool movedStart)
    {
        var offset = movedStart ? lane.Nodes[0].Position - before[0] : lane.Nodes[^1].Position - before[^1];
        for (var i = 1; i < before.Length - 1; i++)
        {
            var share = i / (before.Length - 1f);
            if (movedStart)
                share = 1 - share;
            lane.Nodes[i].Position = before[i] + offset * SmoothStep.Of(share); // this keeps the directions at both ends
        }
        lane.CreatePath();
    }
}
