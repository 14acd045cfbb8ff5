/*
 * Puts the waypoints of all lines into a grid, then looks around each one for waypoints of other
 * lines within the merge distance. The outcome is left as flags and links on the lines and knots,
 * which decide later where lines are cut.
 */
namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Finds the waypoints at which different lines meet.</summary>
static class LineMeetings
{
    public static void Find(List<RoadLine> lines, RawRoadSettings settings, Knots knots)
    {
        var mergeDistance = settings.IntersectionPointMergeDistance;
        // The extra 0.1 keeps the cell size above zero even if both settings are 0. With a merge
        // distance of 5 and a lengthening of 2, a cell measures 10.1.
        var cellSize = mergeDistance + Math.Max(mergeDistance, settings.LengthenLine) + 0.1f;
        var grid = new LinePointGrid();
        foreach (var line in lines)
            for (var i = 0; i < line.Points.Count; i++)
                grid.Add(HashMapHelper.GetHashMapPosition(line.Points[i], cellSize), new LinePoint(line, i, line.Points[i]));

        List<int> cells = [];
        foreach (var line in lines)
            foreach (var point in line.Points)
            {
                cells.Clear();
                HashMapHelper.GetHashMapPosition9Cells(cells, point, cellSize, mergeDistance);
                foreach (var cell in cells)
                    foreach (var other in grid.In(cell))
                        // Each pair of points is found twice, but joined once.
                        if (other.Line.Id > line.Id && Vector3.DistanceSquared(other.Position, point) < mergeDistance * mergeDistance)
                            Meet(line, point, other, knots);
            }
    }

    static void Meet(RoadLine line, Vector3 point, LinePoint other, Knots knots)
    {
        line.IsIntersected = true;
        other.Line.IsIntersected = true;
        var here = knots.At(point);
        var there = knots.At(other.Position);
        here.IsMeeting = true;
        there.IsMeeting = true;
        // Points that round to the same centimetre already share one knot, which must not be
        // linked to itself.
        if (here != there)
            here.MergeWith(there);
    }
}
