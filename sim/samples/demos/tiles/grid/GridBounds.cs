namespace Streethaul.Sim.Samples.Demos;

/// <summary>Decides on which cells the player can build.</summary>
public abstract class GridBoundsBase : SceneComponent
{
    public TileSettings? tileSettings;

    public bool HasSettings => tileSettings is not null;
    public float TileSize => tileSettings!.tileSize;

    public virtual bool IsAvailable(Vector3 position, Cell cellSize) =>
        cellSize.From(CellUtils.GetLeftBottomCellFromObjectPosition(position, cellSize, TileSize)).All(IsAvailable);

    public abstract bool IsAvailable(Cell cell);
}

/// <summary>
/// A rectangle with the object at its middle. Cells at its edges can't be used: a row of 50 or 51 cells has 49 usable ones.
/// </summary>
public sealed class GridBounds : GridBoundsBase
{
    public Cell mapSize = new(50, 50);

    Vector3 Centre => CellUtils.GetRoundedObjectPosition(Transform.Position, mapSize, TileSize);

    public override bool IsAvailable(Cell cell)
    {
        var offset = cell - CellUtils.WorldToTile(Centre, TileSize);
        return Math.Abs(offset.X) < mapSize.X / 2 && Math.Abs(offset.Y) < mapSize.Y / 2;
    }

    protected override void LateFrame()
    {
        if (DebugDraw.IsOn && HasSettings)
            DebugDraw.Box(new Bounds(Centre, new Vector3(mapSize.X, 0, mapSize.Y) * TileSize + new Vector3(0, 5, 0)), Color.White);
    }
}
