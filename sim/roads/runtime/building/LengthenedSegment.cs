namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// A segment of a street's line, lengthened a little to search for crossings. So a crossing is also found where one street ends just before
/// the other.
/// </summary>
readonly struct LengthenedSegment
{
    /// <summary>Metres added at the inner points of a line. Without them, a crossing exactly at such a point might be missed.</summary>
    const float Overlap = 0.01f;

    readonly Vector3 start, end;

    /// <param name="isFirst">True for the first segment of the line, whose start is lengthened by <paramref name="lengthenLine"/>.</param>
    /// <param name="isLast">True for the last segment of the line, whose end is lengthened by <paramref name="lengthenLine"/>.</param>
    /// <param name="lengthenLine">Length in metres.</param>
    /// <param name="overlap">Length that is added at all other points, in metres.</param>
    public LengthenedSegment(Vector3 start, Vector3 end, bool isFirst, bool isLast, float lengthenLine, float overlap = Overlap)
    {
        var direction = (end - start).Normalized();
        this.start = start - direction * (isFirst ? lengthenLine : overlap);
        this.end = end + direction * (isLast ? lengthenLine : overlap);
    }

    /// <summary>The point on the ground at which both segments cross, or null.</summary>
    public Vector3? FindCrossing(in LengthenedSegment other) => VectorExtensions.FindCrossing(start, end, other.start, other.end);
}
