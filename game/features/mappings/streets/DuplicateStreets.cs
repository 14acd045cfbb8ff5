namespace Streethaul.Features;

/// <summary>
/// Removes duplicate streets. Maps contain many streets several times: as a whole, in pieces, or as parallel lines. A line with a name is
/// kept rather than one without.
/// </summary>
static class DuplicateStreets
{
    const float OverlapDistance = 30, MostOverlap = 0.4f;

    public static List<Line> Remove(List<Line> lines)
    {
        // OrderBy keeps the order of equal elements, so the same tile always gives the same streets.
        var named = lines.OrderByDescending(static l => l.HasName).ThenByDescending(static l => l.distance);
        var unequal = KeepDifferent(named, LineMath.AreLinesEqual).OrderByDescending(static l => l.distance);
        var different = KeepDifferent(unequal, static (line, kept) => LineMath.IsLineSubsetOfOtherLine(line, kept) && LiesOn(line, kept));
        return KeepDifferent(different, Overlap);
    }

    /// <summary>
    /// Two streets overlap where they are closer than <see cref="OverlapDistance"/>. For a short line, a quarter of its length is used
    /// instead. Otherwise a short side street would count as a duplicate, because all of it is near the street that it joins.
    /// </summary>
    static bool Overlap(Line line, Line kept)
    {
        LineMath.IsLineSubsetOfOtherLine(line, kept, Math.Min(OverlapDistance, line.distance / 4), out var confidence);
        return confidence > MostOverlap && LiesOn(line, kept);
    }

    /// <summary>
    /// True if every point of the line lies on the kept street. Two streets that fork at a sharp angle are near each other for a while, but
    /// both are needed: without one of them, a route would lead across a lawn.
    /// </summary>
    static bool LiesOn(Line line, Line kept) => Array.TrueForAll(
        line.featureWorldPoints,
        point =>
            Array.Exists(
                kept.edges,
                edge => LineMath.ProjectPointOnEdgeAndClamp(edge, point).IsCloseToDistance(point, RoadConstants.roadWidth)));

    static List<Line> KeepDifferent(IEnumerable<Line> lines, Func<Line, Line, bool> repeats)
    {
        var kept = new List<Line>();
        foreach (var line in lines)
            if (!kept.Exists(other => repeats(line, other)))
                kept.Add(line);
        return kept;
    }
}
