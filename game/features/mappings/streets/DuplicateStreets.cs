namespace Streethaul.Features;

/// <summary>
/// Maps draw many streets more than once: whole, in pieces and beside each other. One line of each is kept, a named one first.
/// </summary>
static class DuplicateStreets
{
    const float OverlapDistance = 30, MostOverlap = 0.4f;

    public static List<Line> Drop(List<Line> lines)
    {
        // The sorting is stable, so the same tile always gives the same streets.
        var named = lines.OrderByDescending(static l => l.HasName).ThenByDescending(static l => l.distance);
        var different = Keep(named, LineMath.AreLinesEqual).OrderByDescending(static l => l.distance);
        return Keep(Keep(different, static (line, kept) => LineMath.IsLineSubsetOfOtherLine(line, kept) && LiesOn(line, kept)), Overlap);
    }

    /// <summary>A short street is near the one that it meets all along, so it must be nearer than a part of its own length.</summary>
    static bool Overlap(Line line, Line kept)
    {
        LineMath.IsLineSubsetOfOtherLine(line, kept, Math.Min(OverlapDistance, line.distance / 4), out var confidence);
        return confidence > MostOverlap && LiesOn(line, kept);
    }

    /// <summary>Streets that only part at a sharp angle are two: without one of them a way across the city would end on a lawn.</summary>
    static bool LiesOn(Line line, Line kept) => Array.TrueForAll(
        line.featureWorldPoints,
        point =>
            Array.Exists(
                kept.edges,
                edge => LineMath.ProjectPointOnEdgeAndClamp(edge, point).IsCloseToDistance(point, RoadConstants.roadWidth)));

    static List<Line> Keep(IEnumerable<Line> lines, Func<Line, Line, bool> repeats)
    {
        var kept = new List<Line>();
        foreach (var line in lines)
            if (!kept.Exists(other => repeats(line, other)))
                kept.Add(line);
        return kept;
    }
}
