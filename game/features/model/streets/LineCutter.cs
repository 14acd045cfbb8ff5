using System.Numerics;

namespace Streethaul.Features;

/// <summary>Cuts a line into new ones at its splits.</summary>
static class LineCutter
{
    const float SamePointSquared = 0.1f;

    /// <summary>The splits must be in order, and include the start and the end of the line.</summary>
    public static List<Line> Cut(Line line, List<LineSplit> splits)
    {
        var pieces = new List<Line>();
        var points = new List<Vector3>();
        for (var i = 1; i < splits.Count; i++)
        {
            AddPointsBetween(line, splits[i - 1], splits[i], points);
            if (!RemoveRepeatedPoints(points))
                continue;
            pieces.Add(new Line(line, Smoothing.EnsureMinimumThreePoints(points)));
            points.Clear();
        }
        return pieces;
    }

    static void AddPointsBetween(Line line, LineSplit from, LineSplit to, List<Vector3> points)
    {
        points.Add(from.intersectionPoint);
        if (to.segmentIndex == from.segmentIndex + 1)
            points.Add(line.edges[from.segmentIndex].end);
        for (var i = from.segmentIndex + 1; i < to.segmentIndex; i++)
        {
            points.Add(line.edges[i].start);
            points.Add(line.edges[i].end);
        }
        points.Add(to.intersectionPoint);
    }

    /// <summary>
    /// If there are more than two points, removes those that are nearly equal to the point before them. Returns false if only one point is
    /// left.
    /// </summary>
    public static bool RemoveRepeatedPoints(List<Vector3> points)
    {
        if (points.Count < 3)
            return true;
        for (var i = points.Count - 1; i > 0; i--)
            if (points[i].IsCloseToSqrMagnitude(points[i - 1], SamePointSquared))
                points.RemoveAt(i);
        return points.Count > 1;
    }
}
