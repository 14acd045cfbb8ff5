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

    /// <summary>
    /// All points of the lane move with its end. Otherwise it would get a corner there. Those of a turn only rise with it.
    /// </summary>
    public static void MoveNode(RoadSegmentCreator piece, TrafficNode node, Vector3 place, Quaternion rotation)
    {
        var lanes = piece.createdTrafficNodes.SelectMany(static start => start.Lanes).SelectMany(static lane => lane.paths)
            .Where(path => piece.createdTrafficNodes.Contains(path.ConnectedTrafficNode!))
            .Where(path => path.SourceTrafficNode == node || path.ConnectedTrafficNode == node)
            .Select(path => (Lane: path, Before: path.Nodes.Select(static point => point.Position).ToArray()))
            .ToArray();
        piece.MoveNode(node, place, rotation);
        foreach (var (lane, before) in lanes)
            MoveInnerPoints(lane, before, movedStart: lane.SourceTrafficNode == node);
    }

    /// <summary>
    /// Lets the lanes of a bent road that becomes free rise evenly. People walk on straight lines between the few nodes of its walkways.
    /// </summary>
    public static void RiseEvenly(RoadSegmentCreator road)
    {
        foreach (var lane in road.createdTrafficNodes.SelectMany(static start => start.Lanes).SelectMany(static lane => lane.paths))
        {
            var (start, rise) = (lane.Nodes[0].Position.Y, lane.Nodes[^1].Position.Y - lane.Nodes[0].Position.Y);
            if (rise == 0)
                continue;
            foreach (var (i, point) in lane.Nodes.Index())
                point.Position = point.Position with { Y = start + rise * i / (lane.Nodes.Count - 1) };
            lane.CreatePath();
        }
    }

    static void MoveInnerPoints(Path lane, Vector3[] before, bool movedStart)
    {
        var offset = movedStart ? lane.Nodes[0].Position - before[0] : lane.Nodes[^1].Position - before[^1];
        var aside = before.Length < FewestPoints ? Vector3.Zero : offset.OnGround();
        for (var i = 1; i < before.Length - 1; i++)
        {
            var share = i / (before.Length - 1f);
            if (movedStart)
                share = 1 - share;
            var turned = aside * SmoothStep.Of(share); // this keeps the directions at both ends
            // People walk on straight lines beside the road, so it rises evenly.
            lane.Nodes[i].Position = before[i] + turned + new Vector3(0, offset.Y * share, 0);
        }
        lane.CreatePath();
    }
}
