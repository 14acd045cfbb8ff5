namespace Streethaul.Tiles;

// PERF: found on the way through the grid. Written out, the lists of a dense tile were five million numbers.

/// <summary>The snapshot indexes of one feature's neighbours: cell by cell as its outline meets them, each neighbour once.</summary>
public ref struct Neighbors
{
    readonly NeighborGrid grid;
    readonly int feature;
    readonly (int Start, int Count) range;
    ReadOnlySpan<int> rest;
    int nthCell = -1;

    internal Neighbors(NeighborGrid grid, int feature, (int Start, int Count) range)
    {
        this.grid = grid;
        this.feature = feature;
        this.range = range;
    }

    public int Current { get; private set; }
    public readonly Neighbors GetEnumerator() => this;

    public bool MoveNext()
    {
        do
        {
            while (rest.IsEmpty)
            {
                if (++nthCell >= grid.CellCount(feature))
                    return false;
                rest = grid.InCell(feature, nthCell, range);
            }
            Current = rest[0];
            rest = rest[1..];
        }
        while (Current == feature || grid.ShareEarlierCell(feature, nthCell, Current));
        return true;
    }

    public readonly int[] ToArray()
    {
        var all = new List<int>();
        foreach (var index in this)
            all.Add(index);
        return [.. all];
    }
}
