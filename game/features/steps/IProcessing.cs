namespace Streethaul.Features;

/// <summary>
/// One processing step of a tile. <see cref="ProcessTile"/> reads the tile while the other steps of its group do the same. Only
/// <see cref="FinalizeProcessing"/> may change the tile: it is called while the tile is locked.
/// </summary>
public interface IProcessing : IDisposable, ICloneable
{
    void ProcessTile(Tile tile, TileConfiguration configuration);
    void FinalizeProcessing(Tile tile);
    string StepTitle { get; }
    bool loggingStatus { get; set; }
}
