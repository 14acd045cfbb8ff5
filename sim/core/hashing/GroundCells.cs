namespace Streethaul.Sim;

/// <summary>
/// The keys of all grid cells in a rectangle on the ground, to search a spatial hash map for what is near. All cells are those at height 0,
/// so the map must be filled with positions at this height.
/// </summary>
public readonly struct GroundCells
{
    readonly int x, z, columns, rows;

    GroundCells(int x, int z, int columns, int rows)
    {
        this.x = x;
        this.z = z;
        this.columns = columns;
        this.rows = rows;
    }

    /// <summary>The cell of the position, and its eight neighbours.</summary>
    public static GroundCells Around(Vector3 position, float cellSize = HashMapHelper.DEFAULT_CELL_RADIUS) =>
        Around(HashMapHelper.GetHashPosition(position, cellSize));

    /// <param name="reach">How many cells are added on each side.</param>
    public static GroundCells Around(HashCell middle, int reach = 1) =>
        new(middle.X - reach, middle.Z - reach, 2 * reach + 1, 2 * reach + 1);

    /// <param name="least">The corner with the smaller x and z.</param>
    /// <param name="most">The opposite corner.</param>
    public static GroundCells Between(Vector3 least, Vector3 most)
    {
        var first = HashMapHelper.GetHashPosition(least);
        var last = HashMapHelper.GetHashPosition(most);
        return new(first.X, first.Z, last.X - first.X + 1, last.Z - first.Z + 1);
    }

    public Enumerator GetEnumerator() => new(this);

    public struct Enumerator
    {
        readonly GroundCells cells;
        int column, row = -1;

        internal Enumerator(GroundCells cells) => this.cells = cells;

        public readonly int Current => HashMapHelper.GetHashMapPositionWithCell(new HashCell(cells.x + column, 0, cells.z + row));

        public bool MoveNext()
        {
            row++;
            if (row == cells.rows)
            {
                row = 0;
                column++;
            }
            return column < cells.columns;
        }
    }
}
