/*
 * Links the crosswalks of neighbouring entrances by walkways that bend round the ring.
 * CreateCrosswalkPedestrianRing picks the pairs, GetPointsBetween works out points on an arc, and
 * Connect hands them to the creator with the two end nodes. A missing or disabled crosswalk leaves
 * the gaps on both its sides open.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Creates walkways round a roundabout, from crosswalk to crosswalk.</summary>
public static class RoundaboutWalkways
{
    internal static void CreateCrosswalkPedestrianRing(this Roundabout roundabout)
    {
        if (!roundabout.GenerateOuterPedestrianRing || roundabout.EntranceNodeCount < 2)
            return;
        foreach (var (entrance, next) in roundabout.GetNeighbours())
        {
            var first = roundabout.GetEntranceNode(entrance)?.TrafficNodeCrosswalk;
            var second = roundabout.GetEntranceNode(next)?.TrafficNodeCrosswalk;
            if (first is not { Enabled: true } || second is not { Enabled: true })
                continue;
            // Of a crosswalk's two ends, pedestrianNode1 lies towards the next entrance, and pedestrianNode2 towards the previous one.
            var isFar = Roundabout.Clamp(
                roundabout.EntranceNodes[next].CircularPosition - roundabout.EntranceNodes[entrance].CircularPosition) > 0.25f;
            Connect(roundabout, first.pedestrianNode1!, second.pedestrianNode2!, isFar);
        }
    }

    static void Connect(Roundabout roundabout, PedestrianNode start, PedestrianNode end, bool isFar)
    {
        var points = GetPointsBetween(roundabout, start.Transform.Position, end.Transform.Position, isFar);
        // Two points or fewer are dropped, and the ends are joined without points between them.
        roundabout.Creator.ConnectThrough(points.Count > 2 ? points : [], start, end, chanceToSpawn: 0);
    }

    static List<Vector3> GetPointsBetween(Roundabout roundabout, Vector3 start, Vector3 end, bool isFar)
    {
        var center = roundabout.Transform.Position;
        var radius =
            roundabout.InnerRadius + roundabout.InnerLaneWidth * 0.5f * roundabout.InnerLaneCount + roundabout.PedestrianRadiusOffset;
        var from = (start - center).Flat().Normalized();
        var turn = Angles.Turn(from, (end - center).Flat());
        // For example, 150 becomes -210. Near pairs keep a positive turn, or a small step back
        // would become almost a full circle.
        if (isFar && turn > 0)
            turn -= 360; // the walkway is longer than half the ring
        var count = MathF.Ceiling(radius * Rotations.Radians(MathF.Abs(turn)) / roundabout.PedestrianNodeSpacing);
        // A spacing of 0 can give infinity, and the loop below would go on adding points.
        if (!float.IsFinite(count))
            count = 1;
        List<Vector3> points = [];
        // Both ends are left out: radius 15, a turn of 90 and spacing 5 give 23.6 / 5, so 5
        // sections and 4 points.
        for (var i = 1; i < count; i++)
        {
            var part = i / count;
            var point = center + Vector3.Transform(from, Rotations.Yaw(turn * part)) * radius;
            points.Add(point with { Y = float.Lerp(start.Y, end.Y, part) });
        }
        return points;
    }
}
