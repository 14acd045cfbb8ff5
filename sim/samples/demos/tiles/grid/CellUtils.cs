namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// Between places in the world and cells. The middle of a cell, not its corner, lies on a multiple of the tile size. Heights don't count.
/// </summary>
public static class CellUtils
{
    public static Cell WorldToTile(Vector3 position, float tileSize) => new(Round(position.X / tileSize), Round(position.Z / tileSize));

    public static Vector3 TileToWorld(Cell cell, float tileSize) => new(cell.X * tileSize, 0, cell.Y * tileSize);

    /// <summary>From the middle of an object's left bottom cell to its own middle.</summary>
    public static Vector3 GetOffsetFromMapTileCenter(Cell cellSize, float tileSize) =>
        new((cellSize.X - 1) * tileSize / 2, 0, (cellSize.Y - 1) * tileSize / 2);

    public static Cell GetLeftBottomCellFromObjectPosition(Vector3 position, Cell cellSize, float tileSize) =>
        WorldToTile(position - GetOffsetFromMapTileCenter(cellSize, tileSize), tileSize);

    public static Vector3 GetObjectPositionFromLeftBottomCell(Cell leftBottom, Cell cellSize, float tileSize) =>
        TileToWorld(leftBottom, tileSize) + GetOffsetFromMapTileCenter(cellSize, tileSize);

    /// <summary>Where an object stands if its cells are to lie on those of the grid.</summary>
    public static Vector3 GetRoundedObjectPosition(Vector3 position, Cell cellSize, float tileSize) =>
        GetRoundedObjectPosition(position, cellSize, tileSize, out _);

    public static Vector3 GetRoundedObjectPosition(Vector3 position, Cell cellSize, float tileSize, out Cell leftBottom)
    {
        leftBottom = GetLeftBottomCellFromObjectPosition(position, cellSize, tileSize);
        return GetObjectPositionFromLeftBottomCell(leftBottom, cellSize, tileSize);
    }

    /// <summary>Halves go to the even neighbour.</summary>
    internal static int Round(float value) => (int)Math.Round((double)value, MidpointRounding.ToEven);
}
