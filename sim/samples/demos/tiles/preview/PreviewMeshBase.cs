namespace Streethaul.Sim.Samples.Demos;

/// <summary>The preview of a tile. It has a position and sides like a tile, but no road.</summary>
public abstract class PreviewMeshBase : IRoadTile
{
    Color initialColor;

    public virtual ConnectDirection CurrentFlags => FlagUtils.Join(ConnectionFlagArray);
    public virtual RecalculationType Type => RecalculationType;
    public virtual int Page { get; protected set; }
    public TemplateType TemplateType { get; protected init; }
    public int Variant { get; protected init; }
    public SideOfOtherPage SideOfOtherPage { get; protected init; }
    public int PageAt(ConnectDirection side) => SideOfOtherPage.PageAt(side, Rotation, Page);

    public virtual Vector3 Position { get; set; }
    public virtual Quaternion Rotation { get; set; } = Quaternion.Identity;
    public virtual float TileSize { get; set; }
    public virtual RecalculationType RecalculationType { get; set; }

    /// <summary>The size before the preview is rotated.</summary>
    public virtual Cell CellSize { get; set; }
    public virtual ConnectDirection[]? ConnectionFlagArray { get; set; }

    /// <summary>Whether the preview is shown in the colour for tiles that can be placed here.</summary>
    public virtual bool IsEnabled { get; set; } = true;
    public virtual bool IsVisible { get; set; } = true;
    public virtual Color AvailableColor { get; set; } = Color.White;
    public virtual Color NotAvailableColor { get; set; } = Color.Red;

    public virtual bool IsRendered => IsVisible;
    public abstract PropertyId CurrentColorID { get; }

    public bool IsRotated => Footprint.IsRotated(Rotation);
    public Cell CurrentCellSize => Footprint.SizeOf(CellSize, Rotation);
    public Cell LeftBottom => CellUtils.GetLeftBottomCellFromObjectPosition(Position, CurrentCellSize, TileSize);

    public virtual void SetMaterial(Material material)
    {
        SetMaterialInternal(material);
        initialColor = RoundToBytes(material.GetColor(CurrentColorID));
    }

    /// <summary>Colours the material. It affects all previews with the same material.</summary>
    public virtual void SwitchAvailableState(bool available)
    {
        if (available == IsEnabled)
            return;
        IsEnabled = available;
        SetColorInternal(RoundToBytes(available ? AvailableColor : NotAvailableColor).WithAlpha(initialColor.A));
    }

    public virtual void SwitchVisibleState(bool isVisible) => IsVisible = isVisible;

    /// <summary>Rotates the preview about its own axes, by angles in degrees.</summary>
    public void Rotate(Vector3 euler) => Rotate(Rotations.Euler(euler));
    public void Rotate(Quaternion turn) => Rotation *= turn;

    public void SetY(float value) => Position = Position with { Y = value };

    protected virtual void SetMaterialInternal(Material material) { }
    protected virtual void SetColorInternal(Color color) { }

    /// <summary>Rounds the colour to 8 bits per channel.</summary>
    static Color RoundToBytes(Color color)
    {
        return new(Rounded(color.R), Rounded(color.G), Rounded(color.B), Rounded(color.A));

        static float Rounded(float value) => MathF.Round(Math.Clamp(value, 0, 1) * 255, MidpointRounding.ToEven) / 255;
    }
}
