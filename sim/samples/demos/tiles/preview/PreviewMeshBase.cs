namespace Streethaul.Sim.Samples.Demos;

/// <summary>A tile that isn't there yet: it has a place and sides like a real one, but no road.</summary>
public abstract class PreviewMeshBase : IRoadTile
{
    Color initialColor;

    public virtual ConnectDirection CurrentFlags => FlagUtils.Join(ConnectionFlagArray);
    public virtual RecalculationType Type => RecalculationType;
    public virtual int Page { get; protected set; }

    public virtual Vector3 Position { get; set; }
    public virtual Quaternion Rotation { get; set; } = Quaternion.Identity;
    public virtual float TileSize { get; set; }
    public virtual RecalculationType RecalculationType { get; set; }

    /// <summary>Before it is turned.</summary>
    public virtual Cell CellSize { get; set; }
    public virtual ConnectDirection[]? ConnectionFlagArray { get; set; }

    /// <summary>Shows that the tile may stand here.</summary>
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
        initialColor = InBytes(material.GetColor(CurrentColorID));
    }

    /// <summary>Previews that share a material share the colour that was set last.</summary>
    public virtual void SwitchAvailableState(bool available)
    {
        if (available == IsEnabled)
            return;
        IsEnabled = available;
        SetColorInternal(InBytes(available ? AvailableColor : NotAvailableColor).WithAlpha(initialColor.A));
    }

    public virtual void SwitchVisibleState(bool isVisible) => IsVisible = isVisible;

    /// <summary>In the preview's own axes, in degrees.</summary>
    public void Rotate(Vector3 euler) => Rotate(Rotations.Euler(euler.X, euler.Y, euler.Z));
    public void Rotate(Quaternion turn) => Rotation *= turn;

    public void SetY(float value) => Position = Position with { Y = value };

    protected virtual void SetMaterialInternal(Material material) { }
    protected virtual void SetColorInternal(Color color) { }

    /// <summary>Rounded to what 8 bits can hold.</summary>
    static Color InBytes(Color color)
    {
        return new(Rounded(color.R), Rounded(color.G), Rounded(color.B), Rounded(color.A));

        static float Rounded(float value) => MathF.Round(Math.Clamp(value, 0, 1) * 255, MidpointRounding.ToEven) / 255;
    }
}
