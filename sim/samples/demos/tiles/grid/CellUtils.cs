namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// Converts between positions and cells. The middle of a cell, not its corner, lies on a multiple of the tile size. Heights are ignored.
/// </summary>
public static class CellUtils
{
    public static Cell WorldToTile(Vector3 position, float tileSize) => new(Round(position.X / tileSize), Round(position.Z / tileSize));

    public static Vector3 TileToWorld(Cell cell, float tileSize) => new(cell.X * tileSize, 0, cell.Y * tileSize);

    /// <summary>The offset from the middle of an object's lower left cell to the middle of the object.</summary>
    public static Vector3 GetOffsetFromMapTileCenter(Cell cellSize, float tileSize) =>
        new((cellSize.X - 1) * tileSize / 2, 0, (cellSize.Y - 1) * tileSize / 2);

    public static Cell GetLeftBottomCellFromObjectPosition(Vector3 position, Cell cellSize, float tileSize) =>
        WorldToTile(position - GetOffsetFromMapTileCenter(cellSize, tileSize), tileSize);

    public static Vector3 GetObjectPositionFromLeftBottomCell(Cell leftBottom, Cell cellSize, float tileSize) =>
        TileToWorld(leftBottom, tileSize) + GetOffsetFromMapTileCenter(cellSize, tileSize);

    /// <summary>The position nearest to this one at which the object's cells lie exactly on cells of the grid.</summary>
    public static Vector3 GetRoundedObjectPosition(Vector3 position, Cell cellSize, float tileSize) =>
        GetRoundedObjectPosition(position, cellSize, tileSize, out _);

    public static Vector3 GetRoundedObjectPosition(Vector3 position, Cell cellSize, float tileSize, out Cell leftBottom)
    {
        leftBottom = GetLeftBottomCellFromObjectPosition(position, cellSize, tileSize);
        return GetObjectPositionFromLeftBottomCell(leftBottom, cellSize, tileSize);
    }

    /// <summary>Halves are rounded to the even number.</summary>
    internal static int Round(float value) => (int)Math.Round((double)value, MidpointRounding.ToEven);
}
