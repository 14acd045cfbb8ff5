namespace Streethaul.Maps;

/// <summary>A route from one point on a road to another.</summary>
/// <param name="Roads">The roads in their order. The route uses only a part of the first and of the last one.</param>
/// <param name="Cost">Length in tile units. Roads that trucks should avoid count as longer than they are.</param>
sealed record Route(PointOnRoad Start, PointOnRoad Goal, List<DirectedRoad> Roads, double Cost)
{
    /// <summary>The line of the route in tile units of the world map, without repeated points.</summary>
    public List<(double X, double Y)> Line(RoadNetwork network)
    {
        var line = new List<(double X, double Y)> { (Start.X, Start.Y) };
        for (var i = 0; i < Roads.Count; i++)
            AddBends(network, Roads[i], isFirst: i == 0, isLast: i == Roads.Count - 1, line);
        if (line.Count == 1 || line[^1] != (Goal.X, Goal.Y))
            line.Add((Goal.X, Goal.Y));
        return line;
    }

    void AddBends(RoadNetwork network, DirectedRoad exit, bool isFirst, bool isLast, List<(double X, double Y)> line)
    {
        var points = network.PointsOf(network.Roads[exit.Road]);
        var (first, last, step) = exit.IsBackwards ? (points.Length - 1, 0, -1) : (0, points.Length - 1, 1);
        // A segment has the index of its first point, as seen in the road's own direction.
        if (isFirst)
            first = exit.IsBackwards ? Start.Segment : Start.Segment + 1;
        if (isLast)
            last = exit.IsBackwards ? Goal.Segment + 1 : Goal.Segment;
        for (var i = first; (last - i) * step >= 0; i += step)
            if (line[^1] != (points[i].X, points[i].Y))
                line.Add((points[i].X, points[i].Y));
    }
}
