namespace Streethaul.Content;

/// <summary>Lines on the ground, which can be searched for the one nearest to a point or to another line.</summary>
public sealed class CentreLines
{
    const float Cell = 16;

    /// <summary>Distance in metres between the points of another line that are checked.</summary>
    const float Step = 1;

    readonly Dictionary<(int, int), List<(Vector2 From, Vector2 To)>> cells = [];

    public void Add(IReadOnlyList<Vector3> line)
    {
        for (var i = 1; i < line.Count; i++)
        {
            var from = Flat(line[i - 1]);
            var to = Flat(line[i]);
            var (low, high) = (CellOf(Vector2.Min(from, to)), CellOf(Vector2.Max(from, to)));
            for (var x = low.X; x <= high.X; x++)
                for (var y = low.Y; y <= high.Y; y++)
                {
                    if (!cells.TryGetValue((x, y), out var here))
                        cells[(x, y)] = here = [];
                    here.Add((from, to));
                }
        }
    }

    /// <summary>Returns the distance to the nearest line, or the limit if none is nearer.</summary>
    public float DistanceTo(Vector3 place, float limit) =>
        FindNearest(place, limit) is { } nearest ? Vector3.Distance(nearest, place) : limit;

    /// <summary>Returns the nearest point on any line, at the height of the place. Null if none is within the limit.</summary>
    public Vector3? FindNearest(Vector3 place, float limit)
    {
        var point = Flat(place);
        Vector2? nearest = null;
        var least = limit * limit;
        var (low, high) = (CellOf(point - new Vector2(limit)), CellOf(point + new Vector2(limit)));
        for (var x = low.X; x <= high.X; x++)
            for (var y = low.Y; y <= high.Y; y++)
                if (cells.TryGetValue((x, y), out var here))
                    foreach (var (from, to) in here)
                    {
                        var onLine = LineMath.NearestOnLine(point, from, to);
                        var distance = Vector2.DistanceSquared(point, onLine);
                        if (distance >= least)
                            continue;
                        least = distance;
                        nearest = onLine;
                    }
        return nearest is { } found ? new Vector3(found.X, place.Y, found.Y) : null;
    }

    /// <summary>
    /// Returns the point at which another line comes nearest to these, and the number of its piece. Null if none is within the limit.
    /// </summary>
    public (int Piece, Vector3 Place)? FindNearestOn(List<Vector3> other, float limit)
    {
        (int, Vector3)? nearest = null;
        for (var piece = 1; piece < other.Count; piece++)
        {
            var steps = MathF.Ceiling(Vector3.Distance(other[piece - 1], other[piece]) / Step);
            for (var i = 0; i <= steps; i++)
            {
                var place = Vector3.Lerp(other[piece - 1], other[piece], i / MathF.Max(steps, 1));
                var distance = DistanceTo(place, limit);
                if (distance >= limit)
                    continue;
                limit = distance;
                nearest = (piece, place);
            }
        }
        return nearest;
    }

    static Vector2 Flat(Vector3 point) => new(point.X, point.Z);
    static (int X, int Y) CellOf(Vector2 point) => ((int)MathF.Floor(point.X / Cell), (int)MathF.Floor(point.Y / Cell));
}
