namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// A square piece of road that a player can put down. Templates carry it too:
/// switched off, they stand for all tiles that are made from them.
/// </summary>
public sealed class RuntimeRoadTile : SceneComponent, IRoadTile
{
    public TileSettings tileSettings = null!;
    public RuntimeSegment runtimeSegment = null!;
    public RuntimeRoadTileViewBase? runtimeRoadTileView;

    /// <summary>Before it is turned.</summary>
    public Cell cellSize = Cell.One;
    public TemplateType TemplateType;

    /// <summary>Before it is turned.</summary>
    public ConnectDirection ConnectionFlags;
    public RecalculationType RecalculationType;

    /// <summary>Makes further tiles like this one. Only templates have it.</summary>
    public Template? Copies;

    /// <summary>One side each, as the tile lies now.</summary>
    public ConnectDirection[]? ConnectionFlagArray { get; set; }

    /// <summary>Of the template.</summary>
    public int ID { get; set; }

    /// <summary>Of the variants of its type this template is the one that is offered.</summary>
    public bool Selected { get; set; }
    public int Variant { get; set; }
    public int Page { get; set; }

    public ConnectDirection CurrentFlags => FlagUtils.Join(ConnectionFlagArray);
    public RecalculationType Type => RecalculationType;

    public float TileSize => tileSettings.tileSize;
    public bool IsRotated => Footprint.IsRotated(Transform.Rotation);
    public Cell CurrentCellSize => Footprint.SizeOf(cellSize, Transform.Rotation);
    public Cell LeftBottom => CellUtils.GetLeftBottomCellFromObjectPosition(Transform.Position, CurrentCellSize, TileSize);

    protected override void Wake() => InitFlags();

    /// <summary>Debug lines show the tile's size, and a ball at each side on which it joins others.</summary>
    protected override void EachFrame()
    {
        if (!DebugDraw.IsOn)
            return;
        const float height = 2, radius = 0.5f;
        Vector3 size = new(TileSize * cellSize.X, height, TileSize * cellSize.Y);
        BoxCastExtension.DrawBox(Transform.Position, size / 2, Transform.Rotation, Color.White);
        foreach (ConnectDirection side in ConnectionFlags.GetFlags())
            DebugDraw.Sphere(
                Transform.Position + Vector3.Transform(GetOffset(side), Transform.Rotation) * TileSize / 2, radius, Color.White);
    }

    public void InitFlags() => ConnectionFlagArray ??= GetFlagArray();

    public ConnectDirection[] GetFlagArray() => [.. ConnectionFlags.GetFlags()];

    /// <summary>The way to a side, 1 m long; zero for what is no single side.</summary>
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
