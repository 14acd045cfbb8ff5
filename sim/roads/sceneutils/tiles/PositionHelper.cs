namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Aligns objects with a grid of square tiles on the ground. An object covers a number of tiles along x and along z, and its position is
/// the middle of them. The middle of a tile, not its corner, lies on a multiple of the tile size.
/// </summary>
public static class PositionHelper
{
    /// <summary>The nearest tile. Halfway between two, it is the even one.</summary>
    public static (int X, int Z) WorldToTile(Vector3 position, float tileSize) =>
        ((int)MathF.Round(position.X / tileSize), (int)MathF.Round(position.Z / tileSize));

    public static Vector3 TileToWorld((int X, int Z) cell, float tileSize) => new(cell.X * tileSize, 0, cell.Z * tileSize);

    public static Vector3 GetFlooredPosition(Vector3 position, float tileSize) => TileToWorld(WorldToTile(position, tileSize), tileSize);

    /// <summary>Offset from an object's first tile, the one with the lowest x and z, to its middle.</summary>
    public static Vector3 GetOffsetFromMapTileCenter((int X, int Z) size, float tileSize) =>
        new((size.X - 1) * tileSize * 0.5f, 0, (size.Z - 1) * tileSize * 0.5f);

    public static (int X, int Z) GetLeftBottomCellFromObjectPosition(Vector3 objectPosition, (int X, int Z) size, float tileSize) =>
        WorldToTile(objectPosition - GetOffsetFromMapTileCenter(size, tileSize), tileSize);

    public static Vector3 GetObjectPositionFromLeftBottomCell((int X, int Z) cell, (int X, int Z) size, float tileSize) =>
        TileToWorld(cell, tileSize) + GetOffsetFromMapTileCenter(size, tileSize);

    /// <summary>The nearest position at which the object covers whole tiles, at height 0.</summary>
    public static Vector3 GetFlooredObjectPosition(Vector3 objectPosition, (int X, int Z) size, float tileSize) =>
        GetObjectPositionFromLeftBottomCell(GetLeftBottomCellFromObjectPosition(objectPosition, size, tileSize), size, tileSize);

    public static (int X, int Z) GetObjectPositionCellFromObjectPosition(Vector3 objectPosition, (int X, int Z) size, float tileSize) =>
        WorldToTile(GetFlooredObjectPosition(objectPosition, size, tileSize), tileSize);

    /// <summary>Like <see cref="GetFlooredObjectPosition"/>, but keeps the height.</summary>
    public static Vector3 RoundPositionToTile(Vector3 position, (int X, int Z) size, float tileSize) =>
        GetFlooredObjectPosition(position, size, tileSize) with { Y = position.Y };

    public static void RoundObjectPositionToTile(Transform transform, (int X, int Z) size, float tileSize) =>
        transform.Position = RoundPositionToTile(transform.Position, size, tileSize);
}
