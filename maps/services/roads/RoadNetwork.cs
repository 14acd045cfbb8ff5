namespace Streethaul.Maps;

/// <summary>A position on the world map in tile units of zoom 14, so that the same spot is the same in every tile.</summary>
readonly record struct MapPoint(int X, int Y)
{
    public static double Distance(MapPoint a, MapPoint b) => Math.Sqrt(Square((double)a.X - b.X) + Square((double)a.Y - b.Y));

    static double Square(double x) => x * x;
}

/// <summary>A stretch of road between two junctions.</summary>
/// <param name="Dislike">How much longer than it is the road counts when routes are compared, at least 1.</param>
readonly record struct Road(int From, int To, int FirstPoint, int PointCount, double Length, float Dislike, bool IsOneWay)
{
    public double Cost => Length * Dislike;
}

/// <summary>A road in one of its directions, as it leaves a junction.</summary>
readonly record struct Exit(int Road, bool IsBackwards)
{
    /// <summary>Each road has two.</summary>
    public int Index => Road * 2 + (IsBackwards ? 1 : 0);
    public Exit Reversed => new(Road, !IsBackwards);
}

/// <summary>The drivable roads of a city as a graph. It never changes, so any number of threads can search it.</summary>
sealed class RoadNetwork
{
    /// <summary>
    /// Cosine of the turn, counted from going straight on, that a truck with its trailer only just gets round in a usual street.
    /// </summary>
    const double SharpestTurn = -0.45;

    /// <summary>Tile units that a truck rather drives farther than to turn more sharply: some 250 metres.</summary>
    const double SharpTurnCost = 1500;

    /// <summary>Tile units of a road that tell where it leads.</summary>
    const double FirstStretch = 25;

    readonly Exit[] exits;
    readonly int[] firstExit;
    readonly (double X, double Y)[] directions;

    public RoadNetwork(MapPoint[] junctions, Road[] roads, MapPoint[] points)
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
    public Road[] Roads { get; }

    /// <summary>The points of all roads one after another.</summary>
    public MapPoint[] Points { get; }

    public ReadOnlySpan<MapPoint> PointsOf(in Road road) => Points.AsSpan(road.FirstPoint, road.PointCount);
    public ReadOnlySpan<Exit> ExitsOf(int junction) => exits.AsSpan(firstExit[junction]..firstExit[junction + 1]);
    public int EndOf(Exit exit) => exit.IsBackwards ? Roads[exit.Road].From : Roads[exit.Road].To;

    public double TurnCost(Exit from, Exit to)
    {
        var back = directions[from.Reversed.Index];
        var on = directions[to.Index];
        return -(back.X * on.X + back.Y * on.Y) < SharpestTurn ? SharpTurnCost : 0;
    }

    (double X, double Y) FirstDirection(Exit exit)
    {
        var points = PointsOf(Roads[exit.Road]);
        var (first, step) = exit.IsBackwards ? (points.Length - 1, -1) : (0, 1);
        var last = first + step;
        while (last + step >= 0 && last + step < points.Length && MapPoint.Distance(points[first], points[last]) < FirstStretch)
            last += step;
        var length = Math.Max(MapPoint.Distance(points[first], points[last]), 1);
        return ((points[last].X - points[first].X) / length, (points[last].Y - points[first].Y) / length);
    }

    /// <summary>All exits in one row, sorted by junction, with the place where each junction's begin.</summary>
    static (int[] First, Exit[] Exits) ListExits(int junctions, Road[] roads)
    {
        var first = new int[junctions + 1];
        foreach (var road in roads)
        {
            first[road.From]++;
            if (!road.IsOneWay)
                first[road.To]++;
        }
        for (int i = 0, sum = 0; i <= junctions; i++)
            first[i] = sum += first[i];
        var exits = new Exit[first[junctions]];
        for (var i = roads.Length - 1; i >= 0; i--)
        {
            if (!roads[i].IsOneWay)
                exits[--first[roads[i].To]] = new(i, true);
            exits[--first[roads[i].From]] = new(i, false);
        }
        return (first, exits);
    }
}
