namespace Streethaul.Maps;

/// <summary>A position on the world map in tile units of zoom 14, counted from the north-western corner of the world.</summary>
readonly record struct MapPoint(int X, int Y)
{
    public static double Distance(MapPoint a, MapPoint b) => Math.Sqrt(Square((double)a.X - b.X) + Square((double)a.Y - b.Y));

    static double Square(double x) => x * x;
}

/// <summary>A road between two junctions.</summary>
/// <param name="CostFactor">
/// Factor for the length when routes are compared, at least 1. It is higher for small streets, so that routes avoid them.
/// </param>
readonly record struct MapRoad(int From, int To, int FirstPoint, int PointCount, double Length, float CostFactor, bool IsOneWay)
{
    public double Cost => Length * CostFactor;
}

/// <summary>A road in one of its two directions.</summary>
readonly record struct DirectedRoad(int Road, bool IsBackwards)
{
    /// <summary>A number for arrays that have one entry for each direction of each road.</summary>
    public int Index => Road * 2 + (IsBackwards ? 1 : 0);
    public DirectedRoad Reversed => new(Road, !IsBackwards);
}

/// <summary>The roads of a city as a graph. It is never changed, so many threads can search it at the same time.</summary>
sealed class RoadNetwork
{
    /// <summary>
    /// Cosine of the sharpest turn that a truck with a trailer can take in a normal street. Going straight on is 1, turning back is -1.
    /// </summary>
    const double SharpestTurnCosine = -0.45;

    /// <summary>
    /// Additional cost of a sharper turn, in tile units, which are some 0.4 metres long. To avoid such a turn, a route makes a detour of up
    /// to 600 metres on main roads, or half as much on the smallest ones.
    /// </summary>
    const double SharpTurnCost = 1500;

    /// <summary>The direction of a road at a junction is measured over this length, in tile units.</summary>
    const double FirstStretch = 25;

    readonly DirectedRoad[] exits;
    readonly int[] firstExit;
    readonly (double X, double Y)[] directions;

    public RoadNetwork(MapPoint[] junctions, MapRoad[] roads, MapPoint[] points)
    {
        Junctions = junctions;
        Roads = roads;
        Points = points;
        (firstExit, exits) = ListExits(junctions.Length, roads);
        directions = [..
            from road in Enumerable.Range(0, roads.Length)
            from isBackwards in (bool[])[false, true]
            select FirstDirection(new(road, isBackwards))];
    }

    public MapPoint[] Junctions { get; }
    public MapRoad[] Roads { get; }

    /// <summary>The points of all roads, one road after the other.</summary>
    public MapPoint[] Points { get; }

    public ReadOnlySpan<MapPoint> PointsOf(in MapRoad road) => Points.AsSpan(road.FirstPoint, road.PointCount);
    public ReadOnlySpan<DirectedRoad> ExitsOf(int junction) => exits.AsSpan(firstExit[junction]..firstExit[junction + 1]);
    public int EndOf(DirectedRoad exit) => exit.IsBackwards ? Roads[exit.Road].From : Roads[exit.Road].To;

    public double TurnCost(DirectedRoad from, DirectedRoad to)
    {
        var back = directions[from.Reversed.Index];
        var on = directions[to.Index];
        return -(back.X * on.X + back.Y * on.Y) < SharpestTurnCosine ? SharpTurnCost : 0;
    }

    (double X, double Y) FirstDirection(DirectedRoad exit)
    {
        var points = PointsOf(Roads[exit.Road]);
        var (first, step) = exit.IsBackwards ? (points.Length - 1, -1) : (0, 1);
        var last = first + step;
        while (last + step >= 0 && last + step < points.Length && MapPoint.Distance(points[first], points[last]) < FirstStretch)
            last += step;
        var length = Math.Max(MapPoint.Distance(points[first], points[last]), 1);
        return ((points[last].X - points[first].X) / length, (points[last].Y - points[first].Y) / length);
    }

    /// <summary>Returns all exits sorted by junction, and the index at which those of each junction begin.</summary>
    static (int[] First, DirectedRoad[] Exits) ListExits(int junctions, MapRoad[] roads)
    {
        var first = new int[junctions + 1];
        foreach (var road in roads)
        {
            first[road.From]++;
            if (!road.IsOneWay)
                first[road.To]++;
        }
        for (var i = 1; i <= junctions; i++)
            first[i] += first[i - 1];
        // Each index is now the end of its junction's exits. They are entered from the last to the first, which moves it to their start.
        var exits = new DirectedRoad[first[junctions]];
        for (var i = roads.Length - 1; i >= 0; i--)
        {
            if (!roads[i].IsOneWay)
                exits[--first[roads[i].To]] = new(i, true);
            exits[--first[roads[i].From]] = new(i, false);
        }
        return (first, exits);
    }
}
