namespace Streethaul.Maps;

/// <summary>A point on a road. Its position and all lengths are in tile units.</summary>
/// <param name="Segment">Index of the last point of the road's line before this point.</param>
/// <param name="Along">Length of the road from its start to this point.</param>
/// <param name="DistanceToRoad">Distance between the requested position and this point.</param>
readonly record struct PointOnRoad(int Road, int Segment, double X, double Y, double Along, double DistanceToRoad)
{
    /// <summary>
    /// Finds the point on any road that is nearest to a position. It tests every segment, which takes a fifth of a millisecond in a large
    /// city.
    /// </summary>
    public static PointOnRoad Nearest(RoadNetwork network, double x, double y)
    {
        var bestRoad = -1;
        var bestSegment = 0;
        var bestShare = 0.0;
        var best = double.MaxValue;
        for (var r = 0; r < network.Roads.Length; r++)
        {
            var points = network.PointsOf(network.Roads[r]);
            for (var i = 1; i < points.Length; i++)
            {
                double ax = points[i - 1].X, ay = points[i - 1].Y, dx = points[i].X - ax, dy = points[i].Y - ay;
                var share = Math.Clamp(((x - ax) * dx + (y - ay) * dy) / Math.Max(dx * dx + dy * dy, 1), 0, 1);
                var (offsetX, offsetY) = (ax + share * dx - x, ay + share * dy - y);
                var squared = offsetX * offsetX + offsetY * offsetY;
                if (squared < best)
                {
                    bestRoad = r;
                    bestSegment = i - 1;
                    bestShare = share;
                    best = squared;
                }
            }
        }
        return bestRoad < 0 ? new(-1, 0, x, y, 0, double.PositiveInfinity) : On(network, bestRoad, bestSegment, bestShare, Math.Sqrt(best));
    }

    static PointOnRoad On(RoadNetwork network, int road, int segment, double share, double distanceToRoad)
    {
        var points = network.PointsOf(network.Roads[road]);
        double along = 0;
        for (var i = 1; i <= segment; i++)
            along += MapPoint.Distance(points[i - 1], points[i]);
        var a = points[segment];
        var b = points[segment + 1];
        return new(
        road,
        segment,
        a.X + share * (b.X - a.X),
        a.Y + share * (b.Y - a.Y),
        along + share * MapPoint.Distance(a, b),
        distanceToRoad);
    }
}
