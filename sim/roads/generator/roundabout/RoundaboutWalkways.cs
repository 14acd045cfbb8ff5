namespace Streethaul.Sim.Roads;

/// <summary>Creates walkways round a roundabout, from crosswalk to crosswalk.</summary>
public static class RoundaboutWalkways
{
    internal static void CreateCrosswalkPedestrianRing(this Roundabout roundabout)
    {
        int count = roundabout.EntranceNodeCount;
        if (!roundabout.GenerateOuterPedestrianRing || count < 2)
            return;
        for (int i = 0; i < count; i++)
        {
            TrafficNodeCrosswalk? first = roundabout.GetEntranceNode(i)?.TrafficNodeCrosswalk;
            TrafficNodeCrosswalk? second = roundabout.GetEntranceNode((i + 1) % count)?.TrafficNodeCrosswalk;
            if (first is not { Enabled: true } || second is not { Enabled: true })
                continue;
            // The first end of a crosswalk leads to the next entrance, the second one back.
            bool isFar = Roundabout.Clamp(
                roundabout.EntranceNodes[(i + 1) % count].CircularPosition - roundabout.EntranceNodes[i].CircularPosition) > 0.25f;
            Connect(roundabout, first.pedestrianNode1!, second.pedestrianNode2!, isFar);
        }
    }

    static void Connect(Roundabout roundabout, PedestrianNode start, PedestrianNode end, bool isFar)
    {
        List<Vector3> points = GetPointsBetween(roundabout, start.Transform.Position, end.Transform.Position, isFar);
        roundabout.Creator.ConnectThrough(points.Count > 2 ? points : [], start, end, chanceToSpawn: 0);
    }

    static List<Vector3> GetPointsBetween(Roundabout roundabout, Vector3 start, Vector3 end, bool isFar)
    {
        Vector3 center = roundabout.Transform.Position;
        float radius =
            roundabout.InnerRadius + roundabout.InnerLaneWidth * 0.5f * roundabout.InnerLaneCount + roundabout.PedestrianRadiusOffset;
        Vector3 from = (start - center).Flat().Normalized();
        float turn = Angles.Turn(from, (end - center).Flat());
        if (isFar && turn > 0)
            turn -= 360; // the walkway is longer than half the ring
        float count = MathF.Ceiling(radius * Rotations.Radians(MathF.Abs(turn)) / roundabout.PedestrianNodeSpacing);
        if (!float.IsFinite(count))
            count = 1;
        List<Vector3> points = [];
        for (int i = 1; i < count; i++)
        {
            float part = i / count;
            Vector3 point = center + Vector3.Transform(from, Rotations.Yaw(turn * part)) * radius;
            points.Add(point with { Y = float.Lerp(start.Y, end.Y, part) });
        }
        return points;
    }
}
