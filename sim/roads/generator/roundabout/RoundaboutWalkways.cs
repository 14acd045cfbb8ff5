namespace Streethaul.Sim.Roads;

/// <summary>Leads people round a roundabout, from crosswalk to crosswalk.</summary>
public static class RoundaboutWalkways
{
    internal static void CreateCrosswalkPedestrianRing(this Roundabout roundabout)
    {
        int count = roundabout.EntranceNodeCount;
        if (!roundabout.GenerateOuterPedestrianRing || count < 2) return;
        for (int i = 0; i < count; i++)
        {
            TrafficNodeCrosswalk? first = roundabout.GetEntranceNode(i)?.TrafficNodeCrosswalk;
            TrafficNodeCrosswalk? second = roundabout.GetEntranceNode((i + 1) % count)?.TrafficNodeCrosswalk;
            if (first is not { Enabled: true } || second is not { Enabled: true }) continue;
            var (start, end) = GetClosestPedestrianNodePair(first, second);
            Connect(roundabout, start, end);
        }
    }

    static (PedestrianNode Start, PedestrianNode End) GetClosestPedestrianNodePair(TrafficNodeCrosswalk first, TrafficNodeCrosswalk second)
    {
        var pairs = from start in (PedestrianNode[])[first.pedestrianNode1!, first.pedestrianNode2!]
                    from end in (PedestrianNode[])[second.pedestrianNode1!, second.pedestrianNode2!]
                    select (start, end);
        return pairs.MinBy(pair => Vector3.DistanceSquared(pair.start.Transform.Position, pair.end.Transform.Position));
    }

    static void Connect(Roundabout roundabout, PedestrianNode start, PedestrianNode end)
    {
        List<Vector3> points = GetPointsBetween(roundabout, start.Transform.Position, end.Transform.Position);
        if (points.Count <= 2)
        {
            start.AddConnection(end);
            return;
        }
        RoadSegmentCreator creator = roundabout.Creator;
        List<PedestrianNode> nodes = PedestrianNodeUtils.CreateLineWithPoints(creator.Object.Scene, creator.GetPedestrianNodeTemplate(), points);
        foreach (PedestrianNode node in nodes) creator.RegisterCornerNode(node).ChanceToSpawn = 0;
        start.AddConnection(nodes[0]);
        nodes[^1].AddConnection(end);
    }

    static List<Vector3> GetPointsBetween(Roundabout roundabout, Vector3 start, Vector3 end)
    {
        Vector3 center = roundabout.Transform.Position;
        float radius = roundabout.InnerRadius + roundabout.InnerLaneWidth * 0.5f * roundabout.InnerLaneCount + roundabout.PedestrianRadiusOffset;
        Vector3 from = (start - center).Flat().Normalized();
        float turn = Angles.Turn(from, (end - center).Flat());
        int count = (int)MathF.Ceiling(radius * Rotations.Radians(MathF.Abs(turn)) / roundabout.PedestrianNodeSpacing);
        List<Vector3> points = [];
        for (int i = 1; i < count; i++)
        {
            float part = (float)i / count;
            Vector3 point = center + Vector3.Transform(from, Rotations.Yaw(turn * part)) * radius;
            points.Add(point with { Y = float.Lerp(start.Y, end.Y, part) });
        }
        return points;
    }
}
