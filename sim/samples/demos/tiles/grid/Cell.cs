namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// A square of the grid: X counts to the east, Y to the north. It is also used for sizes, which are counted in such squares.
/// </summary>
public readonly record struct Cell(int X, int Y)
{
    public static readonly Cell One = new(1, 1);

    public static Cell operator +(Cell a, Cell b) => new(a.X + b.X, a.Y + b.Y);
    public static Cell operator -(Cell a, Cell b) => new(a.X - b.X, a.Y - b.Y);
    public static implicit operator Cell((int X, int Z) tile) => new(tile.X, tile.Z);
    public static implicit operator (int X, int Z)(Cell cell) => (cell.X, cell.Y);

    /// <summary>All cells of a rectangle that has this size, column by column.</summary>
    public IEnumerable<Cell> From(Cell leftBottom)
    {
        for (var x = 0; x < X; x++)
            for (var y = 0; y < Y; y++)
                yield return leftBottom + new Cell(x, y);
    }
}
