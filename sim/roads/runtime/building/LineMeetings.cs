namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Finds the waypoints at which different lines meet.</summary>
static class LineMeetings
{
    public static void Find(List<RoadLine> lines, RawRoadSettings settings, Knots knots)
    {
        float mergeDistance = settings.IntersectionPointMergeDistance;
        float cellSize = mergeDistance + Math.Max(mergeDistance, settings.LengthenLine) + 0.1f;
        var grid = new LinePointGrid();
        foreach (RoadLine line in lines)
            for (int i = 0; i < line.Points.Count; i++)
                grid.Add(HashMapHelper.GetHashMapPosition(line.Points[i], cellSize), new LinePoint(line, i, line.Points[i]));

        List<int> cells = [];
        foreach (RoadLine line in lines)
            foreach (Vector3 point in line.Points)
            {
                cells.Clear();
                HashMapHelper.GetHashMapPosition9Cells(cells, point, cellSize, mergeDistance);
                foreach (int cell in cells)
                    foreach (LinePoint other in grid.In(cell))
                        // Each pair of points is found twice, but joined once.
                        if (other.Line.Id > line.Id && Vector3.DistanceSquared(other.Position, point) < mergeDistance * mergeDistance)
                            Meet(line, point, other, knots);
            }
    }

    static void Meet(RoadLine line, Vector3 point, LinePoint other, Knots knots)
    {
        line.IsIntersected = true;
        other.Line.IsIntersected = true;
        Knot here = knots.At(point);
        Knot there = knots.At(other.Position);
        here.IsMeeting = true;
        there.IsMeeting = true;
        if (here != there)
            here.MergeWith(there);
    }
}
