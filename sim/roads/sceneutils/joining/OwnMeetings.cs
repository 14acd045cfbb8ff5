namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Cuts a line into parts where it meets itself, like an 8. The parts can then meet each other like different lines.
/// </summary>
/// <param name="shortestLoop">In metres along the line. Places that are closer to each other belong to a bend.</param>
sealed class OwnMeetings(RoadSceneUtils.MultiSplineSettings settings, float shortestLoop)
{
    public const int New = -1;
    const int MinSegmentsOfLoop = 3;

    /// <param name="Origins">The index of each point in the whole line, or <see cref="New"/> where the line was cut.</param>
    public readonly record struct Part(List<Vector3> Points, List<int> Origins);

    /// <summary>Where the line is cut: the distance from its start in metres, and the position that all parts share there.</summary>
    readonly record struct Cut(float Along, Vector3 Position);

    readonly List<Cut> cuts = [];
    List<Vector3> line = [];
    float[] distances = [];

    float Length => distances[^1];

    /// <param name="canMeet">Tells whether a point can meet other points close to it. Crossings don't depend on this.</param>
    public List<Part> Divide(List<Vector3> whole, Predicate<int> canMeet)
    {
        if (whole.Count < 2)
            return [new Part(whole, [.. whole.Select(static _ => 0)])];
        cuts.Clear();
        line = whole;
        distances = new float[whole.Count];
        for (var i = 1; i < whole.Count; i++)
            distances[i] = distances[i - 1] + Vector3.Distance(whole[i - 1], whole[i]);
        if (settings.FindIntersectionPoints)
            FindCrossings();
        FindClosePoints(canMeet);
        if (cuts.TrueForAll(cut => cut.Along == 0 || cut.Along == Length) && cuts.Count > 0)
            AddCut(Length / 2, PlaceAt(Length / 2)); // a ring needs two parts, because a part isn't joined with itself
        return GetParts();
    }

    // ---- where the line meets itself ----

    void FindCrossings()
    {
        for (var i = 0; i + 2 < line.Count; i++)
        {
            var segment = Lengthen(i);
            for (var j = i + 2; j + 1 < line.Count; j++)
                if (segment.FindCrossing(Lengthen(j)) is { } crossing)
                    Meet(GetDistance(i, crossing), GetDistance(j, crossing));
        }
    }

    /// <summary>An end that stops just before the line should still meet it.</summary>
    LengthenedSegment Lengthen(int segment) => new(
        line[segment].Flat(),
        line[segment + 1].Flat(),
        isFirst: segment == 0,
        isLast: segment == line.Count - 2,
        settings.LengthenLine,
        overlap: 0);

    float GetDistance(int segment, Vector3 crossing)
    {
        var start = line[segment].Flat();
        var along = Vector3.Dot(crossing - start, (line[segment + 1].Flat() - start).Normalized());
        return Math.Clamp(distances[segment] + along, 0, Length);
    }

    void FindClosePoints(Predicate<int> canMeet)
    {
        int[] points = [.. Enumerable.Range(0, line.Count).Where(i => i == 0 || i == line.Count - 1 || canMeet(i))];
        foreach (var a in points)
            foreach (var b in points)
                if (a < b && AreClose(line[a], line[b]))
                    Meet(distances[a], distances[b]);
    }

    void Meet(float first, float second)
    {
        if (second - first < shortestLoop || !AreClose(PlaceAt(first), PlaceAt(second)))
            return; // a tight bend, or a bridge over the line itself
        var position = FindCut(first)?.Position ?? FindCut(second)?.Position ?? PlaceAt(first);
        AddCut(first, position);
        AddCut(second, position);
    }

    void AddCut(float along, Vector3 position)
    {
        if (FindCut(along) is not null)
            return;
        var reach = settings.IntersectionPointMergeDistance;
        cuts.Add(new(along < reach ? 0 : along > Length - reach ? Length : along, position));
    }

    Cut? FindCut(float along)
    {
        var found = cuts.FindIndex(cut => MathF.Abs(cut.Along - along) < settings.IntersectionPointMergeDistance);
        return found < 0 ? null : cuts[found];
    }

    bool AreClose(Vector3 a, Vector3 b) => Vector3.Distance(a, b) < settings.IntersectionPointMergeDistance;

    Vector3 PlaceAt(float along)
    {
        var segment = Math.Clamp(Array.FindLastIndex(distances, distance => distance <= along), 0, line.Count - 2);
        var length = Math.Max(distances[segment + 1] - distances[segment], 0.001f);
        return Vector3.Lerp(line[segment], line[segment + 1], Math.Min((along - distances[segment]) / length, 1));
    }

    // ---- the parts ----

    List<Part> GetParts()
    {
        List<Cut> ends = [.. cuts.OrderBy(cut => cut.Along)];
        if (ends.Count == 0 || ends[0].Along > 0)
            ends.Insert(0, new(0, line[0]));
        if (ends[^1].Along < Length)
            ends.Add(new(Length, line[^1]));
        return [.. ends.Zip(ends.Skip(1), GetPart)];
    }

    /// <summary>Leaves out points beside a cut, because they would be a second place to meet.</summary>
    Part GetPart(Cut start, Cut end)
    {
        var part = new Part([start.Position], [cuts.Contains(start) ? New : 0]);
        for (var i = 1; i < line.Count - 1; i++)
        {
            if (distances[i] <= start.Along || distances[i] >= end.Along || IsCut(start, line[i]) || IsCut(end, line[i]))
                continue;
            part.Points.Add(line[i]);
            part.Origins.Add(i);
        }
        part.Points.Add(end.Position);
        part.Origins.Add(cuts.Contains(end) ? New : line.Count - 1);
        if (start.Position == end.Position)
            MakeLoop(part);
        return part;
    }

    /// <summary>A part needs at least three segments to begin and end at the same position.</summary>
    static void MakeLoop(Part part)
    {
        while (part.Points.Count <= MinSegmentsOfLoop)
            for (var i = part.Points.Count - 1; i > 0; i--)
            {
                part.Points.Insert(i, (part.Points[i - 1] + part.Points[i]) / 2);
                part.Origins.Insert(i, New);
            }
    }

    bool IsCut(Cut cut, Vector3 point) => cuts.Contains(cut) && AreClose(cut.Position, point);
}
