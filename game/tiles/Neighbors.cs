namespace Streethaul.Tiles;

// PERF: neighbours are looked up in the grid each time. Stored as lists, those of a dense tile took five million numbers.

/// <summary>
/// Enumerates the neighbours of one feature, as indexes in the snapshot. They come in the order of the cells through which the feature's
/// outline passes, and each neighbour comes once.
/// </summary>
public ref struct Neighbors
{
    readonly NeighborGrid grid;
    readonly int feature;
    readonly SlotRange range;
    ReadOnlySpan<int> rest;
    int nthCell = -1;

    internal Neighbors(NeighborGrid grid, int feature, SlotRange range)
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
