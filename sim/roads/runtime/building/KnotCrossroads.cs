namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Joins the pieces that meet at a knot: three or more by a junction, two by a bend.</summary>
sealed class KnotCrossroads(RawRoadBuild build)
{
    // In degrees. Roads at a narrower angle count as if they had this one.
    const float NarrowestAngle = 10;

    readonly List<TrafficNodeData> ends = [];

    /// <param name="Cut">Metres by which the road has to be shortened at this end.</param>
    readonly record struct Overlap(TrafficNodeData End, float Cut);

    readonly List<Overlap> overlaps = [];
    RawRoadSettings Settings => build.Settings;

    public void BuildAt(Knot knot)
    {
        if (knot.IsMerged)
            return;
        FindEnds(knot);
        if (ends.Count < 2)
            return;
        var widest = ends.Max(static end => end.CalculatedRouteWidth);
        foreach (var end in ends)
            CutBack(end, (Settings.EndsBeforeWidestRoad ? widest : end.CalculatedRouteWidth) + Settings.IntersectionOffset);
        if (Settings.CheckOverlap)
            TrimOverlaps();

        var crossroad = build.Generator.GenerateAutoCrossroad(
            ends,
            Settings.LightStateContainer,
            build.SettingsFor(ends.Count),
            exists: true);
        build.AddResult(crossroad);
        for (var i = 0; i < ends.Count; i++)
            ends[i].ConnectedExternalNode = crossroad.Nodes[i];
    }

    /// <summary>
    /// Finds the ends of pieces at this knot and at its close knots, but not at knots that are close only to one of those.
    /// </summary>
    void FindEnds(Knot knot)
    {
        ends.Clear();
        for (var i = knot.Pieces.Count - 1; i >= 0; i--)
        {
            var piece = knot.Pieces[i];
            var isLoop = knot.MayLoop && Vector3.DistanceSquared(piece.Nodes[0].Position, piece.Nodes[1].Position) < 1;
            if (isLoop)
                piece.Nodes.ForEach(AddEnd);
            else
                AddEnd(piece, knot);
        }
        Merge(knot.CloseTo);
        Merge(knot.CloseBy);
    }

    void Merge(List<Knot> closeKnots)
    {
        for (var i = closeKnots.Count - 1; i >= 0; i--)
        {
            var other = closeKnots[i];
            if (other.Pieces.Count == 0)
                continue;
            other.IsMerged = true;
            for (var j = other.Pieces.Count - 1; j >= 0; j--)
                AddEnd(other.Pieces[j], other);
        }
    }

    void AddEnd(RuntimeSegmentCustom piece, Knot knot) =>
        AddEnd(RuntimeSegmentCustomExtension.NearestNode([piece], knot.Position)!);

    void AddEnd(TrafficNodeData end)
    {
        if (!ends.Contains(end))
            ends.Add(end);
    }

    static void CutBack(TrafficNodeData end, float distance) => RuntimeGenerationUtils.CutSegment(end.Owner!, end, distance);

    /// <summary>Shortens roads that overlap near the junction, because they meet at a narrow angle.</summary>
    void TrimOverlaps()
    {
        overlaps.Clear();
        foreach (var end in ends)
        {
            TrafficNodeData other = ends.Where(other => other != end)
                .MinBy(other => Vector3.DistanceSquared(other.Position, end.Position))!;
            var angle = Angles.Between(end.Forward, other.Forward);
            var distance = Vector3.Distance(end.Position, other.Position);
            var widths = end.CalculatedRouteWidth + other.CalculatedRouteWidth;
            if (angle >= Settings.WidestOverlapAngle || distance >= widths)
                continue;
            var slope = MathF.Tan(Rotations.Radians(Math.Max(angle, NarrowestAngle) / 2));
            var most = MathF.Min(Settings.LongestOverlapCut, Settings.MostOverlapShare * LengthOf(end.Owner!));
            overlaps.Add(new Overlap(end, MathF.Min(most, (widths * Settings.OverlapRate - distance) * 0.5f / slope)));
        }
        foreach (var (end, cut) in overlaps)
            CutBack(end, cut);
    }

    /// <summary>
    /// Returns the distance between the road's ends. It is never 0, because <see cref="RawRoadSettings.MostOverlapShare"/> may be infinite,
    /// and the product of both must be a number.
    /// </summary>
    static float LengthOf(RuntimeSegmentCustom road) => MathF.Max(0.01f, Vector3.Distance(road.Nodes[0].Position, road.Nodes[^1].Position));
}
