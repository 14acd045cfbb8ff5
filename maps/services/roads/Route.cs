namespace Streethaul.Maps;

/// <summary>A way from one spot to another.</summary>
/// <param name="Roads">In order; the first and the last one are driven only in part.</param>
/// <param name="Cost">Length in tile units, longer for roads that trucks had better avoid.</param>
sealed record Route(RoadSpot Start, RoadSpot Goal, List<Exit> Roads, double Cost)
{
    /// <summary>The line to drive, in tile units of the world map, without repeated points.</summary>
    public List<(double X, double Y)> Line(RoadNetwork network)
    {
        var line = new List<(double X, double Y)> { (Start.X, Start.Y) };
        for (var i = 0; i < Roads.Count; i++)
            AddBends(network, Roads[i], isFirst: i == 0, isLast: i == Roads.Count - 1, line);
        if (line.Count == 1 || line[^1] != (Goal.X, Goal.Y))
            line.Add((Goal.X, Goal.Y));
        return line;
    }

    void AddBends(RoadNetwork network, Exit exit, bool isFirst, bool isLast, List<(double X, double Y)> line)
    {
        var points = network.PointsOf(network.Roads[exit.Road]);
        var back = exit.IsBackwards ? 1 : 0;
        var begin = isFirst ? Start.Segment + 1 - back : back * (points.Length - 1);
        var end = isLast ? Goal.Segment + back : (1 - back) * (points.Length - 1);
        for (var i = begin; exit.IsBackwards ? i >= end : i <= end; i += 1 - 2 * back)
            if (line[^1] != (points[i].X, points[i].Y))
                line.Add((points[i].X, points[i].Y));
    }
}
