namespace Streethaul.Sim.Samples.Demos;

/// <summary>The data of a tile, or of a preview, that its neighbours need.</summary>
public interface IRoadTile
{
    /// <summary>The sides with roads after the rotation, each as an entry of its own.</summary>
    ConnectDirection[]? ConnectionFlagArray { get; }
    ConnectDirection CurrentFlags { get; }
    RecalculationType Type { get; }
    TemplateType TemplateType { get; }
    int Variant { get; }

    /// <summary>The page of the tile's template. Only tiles of the same page adapt their shapes to each other.</summary>
    int Page { get; }

    Cell LeftBottom { get; }
    Cell CurrentCellSize { get; }

    /// <summary>The page whose roads fit the tile at this side.</summary>
    int PageAt(ConnectDirection side);
}

/// <summary>A side, before the tile is rotated, at which the tile fits the roads of another page.</summary>
public readonly record struct SideOfOtherPage(ConnectDirection Side, int Page)
{
    /// <param name="own">The tile's own page, which fits all other sides.</param>
    internal int PageAt(ConnectDirection side, Quaternion rotation, int own)
    {
        ConnectDirection[] turned = [Side];
        FlagUtils.ShiftFlags(turned, Footprint.QuarterTurnsOf(rotation));
        return turned[0] == side ? Page : own;
    }
}
