namespace Streethaul.Sim.Samples.Demos;

/// <summary>Stores which road piece lies on each cell.</summary>
public abstract class TileGridBase : SceneComponent
{
    public abstract float TileSize { get; }
    public abstract RuntimeSegment? TryToGetTile(Cell cell);

    /// <summary>Adds a tile to the grid. All cells that it covers must be free.</summary>
    public virtual void AddSegment(RuntimeRoadTile tile, Cell leftBottom, Cell cellSize)
    {
        foreach (var cell in cellSize.From(leftBottom))
            AddCell(tile, cell);
    }

    public virtual void RemoveSegment(RuntimeRoadTile tile, Cell leftBottom, Cell cellSize)
    {
        foreach (var cell in cellSize.From(leftBottom))
            RemoveCell(cell);
    }

    /// <summary>Returns the first road piece on the cells that an object of this size covers; null if they are free.</summary>
    public virtual RuntimeSegment? TryToGetFirstTile(Vector3 position, Cell cellSize)
    {
        foreach (var cell in cellSize.From(CellUtils.GetLeftBottomCellFromObjectPosition(position, cellSize, TileSize)))
            if (TryToGetTile(cell) is { } found)
                return found;
        return null;
    }

    protected abstract void AddCell(RuntimeRoadTile tile, Cell cell);
    protected abstract void RemoveCell(Cell cell);
}

public sealed class TileGrid : TileGridBase
{
    public sealed class RoadDictionary : AbstractSerializableDictionary<Cell, RuntimeSegment>;

    public TileSettings tileSettings = null!;
    public readonly RoadDictionary data = [];

    public override float TileSize => tileSettings.tileSize;

    public override RuntimeSegment? TryToGetTile(Cell cell) => data.GetValueOrDefault(cell);
    protected override void AddCell(RuntimeRoadTile tile, Cell cell) => data.Add(cell, tile.runtimeSegment);
    protected override void RemoveCell(Cell cell) => data.Remove(cell);
}
