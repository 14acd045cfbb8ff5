namespace Streethaul.Sim.Samples.Demos;

/// <summary>A square of the grid: X counts east, Y north. Also the size of something in such squares.</summary>
public readonly record struct Cell(int X, int Y)
{
    public static readonly Cell One = new(1, 1);

    public static Cell operator +(Cell a, Cell b) => new(a.X + b.X, a.Y + b.Y);
    public static Cell operator -(Cell a, Cell b) => new(a.X - b.X, a.Y - b.Y);

    /// <summary>Column by column, of a rectangle whose size this is.</summary>
    public IEnumerable<Cell> From(Cell leftBottom)
    {
        for (int x = 0; x < X; x++)
            for (int y = 0; y < Y; y++)
                yield return leftBottom + new Cell(x, y);
    }
}
