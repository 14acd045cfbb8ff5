using Streethaul.Splines;

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Turns splines into the lines of a network of streets. Two streets meet wherever points of both are close together. So each crossing
/// becomes a point of both lines, and points that only define a curve are left out near other streets.
/// </summary>
/// <param name="shortestLoop">In metres. A shorter loop of a street is only a bend.</param>
sealed class SplineStreets(RoadSceneUtils.MultiSplineSettings settings, float spacing, float shortestLoop)
{
    /// <summary>The place is an index in the street's points; between two of them, it is a fraction.</summary>
    readonly record struct PointOnStreet(float Place, Vector3 Position);

    sealed class Street(Spline spline)
    {
        public readonly Spline Spline = spline;
        public readonly List<Vector3> Points = [];
        public readonly HashSet<int> Knots = [];
        public readonly List<PointOnStreet> Crossings = [];
    }

    /// <summary>A spline that meets itself becomes several lines.</summary>
    public List<(Spline Spline, List<Vector3> Line)> GetLines(List<Spline> splines)
    {
        List<Street> streets = [.. splines.Select(CreateStreet).SelectMany(Divide)];
        if (settings.FindIntersectionPoints)
            for (var i = 0; i < streets.Count; i++)
                for (var j = 0; j < i; j++)
                    if (streets[i].Spline != streets[j].Spline)
                        FindCrossings(streets[i], streets[j]);
        return [.. streets.Select(street => (street.Spline, GetLine(street, streets)))];
    }

    /// <summary>Uses the knots, and points on the curves between them.</summary>
    Street CreateStreet(Spline spline)
    {
        if (spline.IsCacheDirty)
            spline.RebuildCache();
        var street = new Street(spline);
        for (var i = 0; i + 1 < spline.SegmentCount; i++)
        {
            var knot = spline.GetSegmentAtIndex(i);
            var steps = knot.GetInterpolationType == InterpolationType.LINE ? 1 : Math.Max((int)(knot.Length / spacing), 1);
            street.Knots.Add(street.Points.Count);
            for (var step = 0; step < steps; step++)
                street.Points.Add(spline.GetPositionOnSegment(i, (float)step / steps, Space.World));
        }
        street.Points.Add(spline.GetPosition(1));
        return street;
    }

    IEnumerable<Street> Divide(Street whole)
    {
        foreach (var part in new OwnMeetings(settings, shortestLoop).Divide(whole.Points, whole.Knots.Contains))
        {
            var street = new Street(whole.Spline);
            street.Points.AddRange(part.Points);
            for (var i = 0; i < part.Points.Count; i++)
                if (whole.Knots.Contains(part.Origins[i]))
                    street.Knots.Add(i);
            foreach (var end in (int[])[0, part.Points.Count - 1])
                if (part.Origins[end] == OwnMeetings.New)
                    street.Crossings.Add(new PointOnStreet(end, part.Points[end]));
            yield return street;
        }
    }

    void FindCrossings(Street a, Street b)
    {
        for (var i = 0; i + 1 < a.Points.Count; i++)
        {
            var segment = Lengthen(a, i);
            for (var j = 0; j + 1 < b.Points.Count; j++)
            {
                if (segment.FindCrossing(Lengthen(b, j)) is not { } crossing)
                    continue;
                AddCrossing(a, i, crossing);
                AddCrossing(b, j, crossing);
            }
        }
    }

    LengthenedSegment Lengthen(Street street, int segment) => new(
        street.Points[segment].Flat(),
        street.Points[segment + 1].Flat(),
        isFirst: segment == 0,
        isLast: segment == street.Points.Count - 2,
        settings.LengthenLine);

    /// <summary>The crossing has no height, so that of the street is used.</summary>
    void AddCrossing(Street street, int segment, Vector3 crossing)
    {
        var start = street.Points[segment];
        var along = street.Points[segment + 1] - start;
        var share = Vector3.Dot(crossing - start.Flat(), along.Flat()) / along.Flat().LengthSquared();
        var position = start + along * share;
        if (!street.Crossings.Exists(other => AreClose(other.Position, position)))
            street.Crossings.Add(new PointOnStreet(segment + share, position));
    }

    List<Vector3> GetLine(Street street, List<Street> streets)
    {
        var start = street.Points[0];
        var end = street.Points[^1];
        var last = street.Points.Count - 1;
        List<Street> others = [.. streets.Where(other => other != street)];
        List<PointOnStreet> line = [new(0, MoveToCrossing(street, start)), new(last, MoveToCrossing(street, end))];
        line.AddRange(street.Crossings.Where(crossing => !AreClose(crossing.Position, start) && !AreClose(crossing.Position, end)));
        for (var i = 1; i < last; i++)
            if (IsKept(street, i, others))
                line.Add(new PointOnStreet(i, street.Points[i]));
        return [.. line.OrderBy(point => point.Place).Select(point => point.Position)];
    }

    /// <summary>A street that ends just before another one, or just behind it, ends on it.</summary>
    Vector3 MoveToCrossing(Street street, Vector3 end)
    {
        int crossing = street.Crossings.FindIndex(crossing => AreClose(crossing.Position, end));
        return crossing < 0 ? end : street.Crossings[crossing].Position;
    }

    /// <summary>A knot may meet another street, but beside a crossing, it would be a second place to meet.</summary>
    bool IsKept(Street street, int index, List<Street> others)
    {
        var point = street.Points[index];
        if (IsNearCrossing(street, point))
            return false;
        return street.Knots.Contains(index)
            || !others.Exists(other => IsNearCrossing(other, point) || other.Points.Exists(place => AreClose(place, point)));
    }

    bool IsNearCrossing(Street street, Vector3 point) => street.Crossings.Exists(crossing => AreClose(crossing.Position, point));

    bool AreClose(Vector3 a, Vector3 b) =>
        Vector3.DistanceSquared(a, b) < settings.IntersectionPointMergeDistance * settings.IntersectionPointMergeDistance;
}
