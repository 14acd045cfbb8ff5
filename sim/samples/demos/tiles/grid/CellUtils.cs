using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>Like <see cref="PositionHelper"/>, but for cells.</summary>
public static class CellUtils
{
    public static Cell WorldToTile(Vector3 position, float tileSize) => PositionHelper.WorldToTile(position, tileSize);
    public static Vector3 TileToWorld(Cell cell, float tileSize) => PositionHelper.TileToWorld(cell, tileSize);

    public static Vector3 GetOffsetFromMapTileCenter(Cell cellSize, float tileSize) =>
        PositionHelper.GetOffsetFromMapTileCenter(cellSize, tileSize);

    public static Cell GetLeftBottomCellFromObjectPosition(Vector3 position, Cell cellSize, float tileSize) =>
        PositionHelper.GetLeftBottomCellFromObjectPosition(position, cellSize, tileSize);

    public static Vector3 GetObjectPositionFromLeftBottomCell(Cell leftBottom, Cell cellSize, float tileSize) =>
        PositionHelper.GetObjectPositionFromLeftBottomCell(leftBottom, cellSize, tileSize);

    public static Vector3 GetRoundedObjectPosition(Vector3 position, Cell cellSize, float tileSize) =>
        PositionHelper.GetFlooredObjectPosition(position, cellSize, tileSize);

    public static Vector3 GetRoundedObjectPosition(Vector3 position, Cell cellSize, float tileSize, out Cell leftBottom)
    {
        leftBottom = GetLeftBottomCellFromObjectPosition(position, cellSize, tileSize);
        return GetObjectPositionFromLeftBottomCell(leftBottom, cellSize, tileSize);
    }
}
