namespace Streethaul.VectorTiles;

/// <summary>Position inside a tile in whole tile units: x eastwards, y southwards from the north-western corner.</summary>
public readonly record struct TilePoint(int X, int Y);

/// <summary>
/// The parts of one feature: one point each, one line each, or one ring each (outer rings and holes alike, closed by
/// repeating the first point).
/// </summary>
public readonly ref struct TileGeometry
{
    readonly ReadOnlySpan<TilePoint> points;
    readonly ReadOnlySpan<int> partEnds;
    readonly int first;

    /// <param name="points">Holds the points of all parts one after another, and maybe those of other features.</param>
    /// <param name="partEnds">For each part the index in <paramref name="points"/> at which it ends.</param>
    /// <param name="first">Where the first part begins.</param>
    public TileGeometry(ReadOnlySpan<TilePoint> points, ReadOnlySpan<int> partEnds, int first = 0)
    {
        this.points = points;
        this.partEnds = partEnds;
        this.first = first;
    }

    public int PartCount => partEnds.Length;

    public ReadOnlySpan<TilePoint> this[int part]
    {
        get
        {
            var start = part == 0 ? first : partEnds[part - 1];
            return points[start..partEnds[part]];
        }
    }

    /// <summary>The points of all parts in one row.</summary>
    public ReadOnlySpan<TilePoint> Points => partEnds.IsEmpty ? default : points[first..partEnds[^1]];
}
