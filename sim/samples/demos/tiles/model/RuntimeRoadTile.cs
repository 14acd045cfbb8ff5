namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// A road piece that the player can place on the grid. It covers one cell or more. Templates have this component too: they are disabled
/// objects with the data of all tiles that are made from them.
/// </summary>
public sealed class RuntimeRoadTile : SceneComponent, IRoadTile
{
    public TileSettings tileSettings = null!;
    public RuntimeSegment runtimeSegment = null!;
    public RuntimeRoadTileViewBase? runtimeRoadTileView;

    /// <summary>The size of the tile before it is rotated.</summary>
    public Cell cellSize = Cell.One;
    public TemplateType TemplateType { get; set; }

    /// <summary>The sides with roads before the tile is rotated.</summary>
    public ConnectDirection ConnectionFlags;
    public RecalculationType RecalculationType;
    public SideOfOtherPage SideOfOtherPage;

    /// <summary>Makes new tiles of this kind. Only templates have it.</summary>
    public Template? Copies;

    public ConnectDirection[]? ConnectionFlagArray { get; set; }

    /// <summary>The id of the tile's template.</summary>
    public int ID { get; set; }

    /// <summary>Whether this variant of its type is the selected one. Only templates use it.</summary>
    public bool Selected { get; set; }
    public int Variant { get; set; }
    public int Page { get; set; }

    public ConnectDirection CurrentFlags => FlagUtils.Join(ConnectionFlagArray);
    public RecalculationType Type => RecalculationType;
    public int PageAt(ConnectDirection side) => SideOfOtherPage.PageAt(side, Transform.Rotation, Page);

    public float TileSize => tileSettings.tileSize;
    /// <summary>The direction in quarter turns, clockwise from north, from 0 to 3.</summary>
    public int QuarterTurns => Footprint.QuarterTurnsOf(Transform.Rotation);
    public bool IsRotated => Footprint.IsRotated(Transform.Rotation);
    public Cell CurrentCellSize => Footprint.SizeOf(cellSize, Transform.Rotation);
    public Cell LeftBottom => CellUtils.GetLeftBottomCellFromObjectPosition(Transform.Position, CurrentCellSize, TileSize);

    protected override void Wake() => InitFlags();

    /// <summary>Draws debug lines: the size of the tile, and a sphere at each side with a road.</summary>
    protected override void EachFrame()
    {
        if (!DebugDraw.IsOn)
            return;
        const float height = 2, radius = 0.5f;
        Vector3 size = new(TileSize * cellSize.X, height, TileSize * cellSize.Y);
        BoxCastExtension.DrawBox(Transform.Position, size / 2, Transform.Rotation, Color.White);
        foreach (var side in ConnectionFlags.GetFlags())
            DebugDraw.Sphere(
                Transform.Position + Vector3.Transform(GetOffset(side), Transform.Rotation) * TileSize / 2, radius, Color.White);
    }

    public void InitFlags() => ConnectionFlagArray ??= GetFlagArray();

    public ConnectDirection[] GetFlagArray() => [.. ConnectionFlags.GetFlags()];

    /// <summary>The unit vector that points to a side. Zero for a value that isn't exactly one side.</summary>
    public static Vector3 GetOffset(ConnectDirection side) => CellUtils.TileToWorld(FlagUtils.OffsetOf(side), 1);

    public void PlaceSegment() => runtimeSegment.PlaceSegment();
    public void RemoveSegment() => runtimeSegment.RemoveSegment();

    public void SwitchAvailableState(bool available) => runtimeRoadTileView?.SwitchAvailableState(available);
    public void SwitchVisibleState(bool isVisible) => runtimeRoadTileView?.SwitchVisibleState(isVisible);
    public void SetMaterial(Material material) => runtimeRoadTileView?.SetMaterial(material);
    public void ResetMaterial() => runtimeRoadTileView?.ResetMaterial();

    public bool Preview
    {
        get => runtimeRoadTileView!.Preview;
        set
        {
            if (runtimeRoadTileView is { } view)
                view.Preview = value;
        }
    }
}
