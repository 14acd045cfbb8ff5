namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Finds where lines cross without sharing a point, and gives both lines a point there. The points are inserted after the search,
/// because each one changes the indexes of the segments behind it.
/// </summary>
sealed class LineCrossings(RawRoadSettings settings)
{
    readonly record struct Segment(RoadLine Line, int Index);

    readonly LinePointGrid grid = new();
    readonly HashSet<(Segment, Segment)> compared = [];
    readonly Dictionary<Segment, List<Vector3>> newPoints = [];

    public void AddTo(List<RoadLine> lines)
    {
        var interval = settings.FindIntersectionInterval;
        foreach (var line in lines)
        {
            var collector = new PointCollector(this, line);
            RoadUtils.IterateAlongRoad(line.Points, interval, ref collector, notifyLastIndex: true);
        }
        foreach (var line in lines)
        {
            var search = new CrossingSearch(this, line);
            RoadUtils.IterateAlongRoad(line.Points, interval * 0.5f, ref search, notifyLastIndex: true);
        }
        foreach (var (segment, points) in newPoints.OrderByDescending(static found => found.Key.Index))
        {
            var start = segment.Line.Points[segment.Index];
            segment.Line.Points.InsertRange(segment.Index + 1, points.OrderBy(point => Vector3.DistanceSquared(point, start)));
        }
    }

    int CellOf(Vector3 position) => HashMapHelper.GetHashMapPosition(position.Flat(), settings.FindIntersectionInterval);

    /// <summary>Where two lines cross near the border of a cell, their points may lie in different cells.</summary>
    HashKeys CellsAround(Vector3 position) =>
        HashMapHelper.GetHashMapPosition9Cells(position.Flat(), settings.FindIntersectionInterval, settings.FindIntersectionInterval);

    readonly struct PointCollector(LineCrossings crossings, RoadLine line) : RoadUtils.IRoadProcessor
    {
        public void Process(Vector3 position, int waypointIndex) =>
            crossings.grid.Add(crossings.CellOf(position), new LinePoint(line, waypointIndex, position));
    }

    readonly struct CrossingSearch(LineCrossings crossings, RoadLine line) : RoadUtils.IRoadProcessor
    {
        public void Process(Vector3 position, int waypointIndex)
        {
            foreach (var cell in crossings.CellsAround(position))
                foreach (var other in crossings.grid.In(cell))
                    if (other.Line != line)
                        crossings.Compare(new Segment(line, waypointIndex), new Segment(other.Line, other.Index));
        }
    }

    void Compare(Segment a, Segment b)
    {
        if (a.Line.Id > b.Line.Id)
            (a, b) = (b, a);
        if (!compared.Add((a, b)) || EndsMeet(a, b))
            return;
        if (Lengthen(a).FindCrossing(Lengthen(b)) is not { } crossing)
            return;
        AddPoint(a, crossing);
        AddPoint(b, crossing);
    }

    /// <summary>Whether one line starts so close to an end of the other that they are joined there anyway.</summary>
    bool EndsMeet(Segment a, Segment b) =>
        IsFirst(a) && IsAtLineEnd(b, Start(a)) || IsLast(a) && IsFirst(b) && AreClose(End(a), Start(b));

    bool IsAtLineEnd(Segment segment, Vector3 place) =>
        IsFirst(segment) && AreClose(place, Start(segment)) || IsLast(segment) && AreClose(place, End(segment));

    LengthenedSegment Lengthen(Segment segment) =>
        new(Start(segment), End(segment), IsFirst(segment), IsLast(segment), settings.LengthenLine);

    /// <summary>A crossing close to an existing point needs no new one, because the lines are joined at that point.</summary>
    void AddPoint(Segment segment, Vector3 crossing)
    {
        if (AreClose(Start(segment), crossing) || AreClose(End(segment), crossing))
            return;
        if (!newPoints.TryGetValue(segment, out var points))
            newPoints[segment] = points = [];
        if (!points.Exists(point => AreClose(point, crossing)))
            points.Add(crossing);
    }

    bool AreClose(Vector3 a, Vector3 b) =>
        Vector3.DistanceSquared(a, b) < settings.IntersectionPointMergeDistance * settings.IntersectionPointMergeDistance;

    static bool IsFirst(Segment segment) => segment.Index == 0;
    static bool IsLast(Segment segment) => segment.Index == segment.Line.Points.Count - 2;
    static Vector3 Start(Segment segment) => segment.Line.Points[segment.Index];
    static Vector3 End(Segment segment) => segment.Line.Points[segment.Index + 1];
}
