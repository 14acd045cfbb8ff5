namespace Streethaul.VectorTiles;

/// <summary>A position in a tile in tile units: x points east and y south, from the north-western corner.</summary>
public readonly record struct TilePoint(int X, int Y);

/// <summary>
/// The geometry of one feature. Each part is one point, one line or one ring. Both outer rings and holes are closed: their last point
/// repeats the first.
/// </summary>
public readonly ref struct TileGeometry
{
    readonly ReadOnlySpan<TilePoint> points;
    readonly ReadOnlySpan<int> partEnds;
    readonly int first;

    /// <param name="points">The points of all parts, one part after the other. It may also contain points of other features.</param>
    /// <param name="partEnds">For each part, the index after its last point in <paramref name="points"/>.</param>
    /// <param name="first">Index of the first part's first point.</param>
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

    /// <summary>The points of all parts, one part after the other.</summary>
    public ReadOnlySpan<TilePoint> Points => partEnds.IsEmpty ? default : points[first..partEnds[^1]];
}
