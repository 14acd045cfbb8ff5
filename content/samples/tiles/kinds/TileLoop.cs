using Streethaul.Sim;
using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>
/// A loop at the end of a road, where cars turn round. It consists of two paths with a node between them. On a single path back to its own
/// beginning, cars would always be close to its end, and would stop at the first bend for the traffic light behind the loop. Coordinates
/// are metres relative to the tile.
/// </summary>
static class TileLoop
{
    const float Top = 7, Width = 11;
    const float Speed = 25; // km/h

    /// <summary>Points of the walkway round the right half of the loop. The left half is mirrored.</summary>
    static readonly Vector3[] walkway = [new(6.2f, 0, -7), new(8.5f, 0, -2), new(8.4f, 0, 3), new(5.6f, 0, 8), new(0, 0, 10.2f)];

    public static void Lay(RoadSegmentCreator road)
    {
        road.EnsureTrafficNodes(1);
        var end = road.createdTrafficNodes[0];
        var top = new Vector3(0, 0, Top);
        var turn = LoosePaths.AddNode(road.TrafficNodeParent.Object, top, -Vector3.UnitX);
        turn.TrafficLightCrossroad = road.trafficLightCrossroad;
        road.trafficLightCrossroad!.AddNode(turn);
        for (var lane = 0; lane < end.LaneCount; lane++)
        {
            LoosePaths.AddPath(end, lane, turn, 0, Bend(end.GetLanePosition(lane, leftLane: false), side: 1), Speed);
            LoosePaths.AddPath(turn, 0, end, lane, Bend(end.GetLanePosition(lane, leftLane: true), side: -1).Reverse(), Speed);
        }
        AddWalkway(road, end);

        IEnumerable<Vector3> Bend(Vector3 start, int side)
        {
            const int steps = 9;
            for (var i = 0; i <= steps; i++)
                yield return Bezier.CalculateQuadBezierPoint(
                    i / (float)steps,
                    start,
                    start + Vector3.UnitZ * 8,
                    top + Vector3.UnitX * (side * Width),
                    top);
        }
    }

    static void AddWalkway(RoadSegmentCreator road, TrafficNode end)
    {
        var left = end.GetCrosswalkNode(0)!;
        var right = end.GetCrosswalkNode(1)!;
        if (left.Transform.Position.X > right.Transform.Position.X)
            (left, right) = (right, left);
        var last = right;
        foreach (var point in walkway)
            last = Add(point);
        foreach (var point in walkway.Reverse().Skip(1))
            last = Add(point with { X = -point.X });
        last.AddConnection(left);

        PedestrianNode Add(Vector3 place)
        {
            var node = PedestrianNodeUtils.InstantiateTemplate(
                road.Object.Scene,
                PedestrianNodeUtils.NodeTemplate,
                place,
                road.CornerNodes);
            node.AddConnection(last);
            return node;
        }
    }
}
