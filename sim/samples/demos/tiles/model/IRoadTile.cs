namespace Streethaul.Sim.Samples.Demos;

/// <summary>The data of a tile, or of a preview, that its neighbours need.</summary>
public interface IRoadTile
{
    ConnectDirection CurrentFlags { get; }
    RecalculationType Type { get; }

    /// <summary>The page of the tile's template. Only tiles of the same page adapt their shapes to each other.</summary>
    int Page { get; }
}
