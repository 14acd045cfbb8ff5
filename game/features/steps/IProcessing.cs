namespace Streethaul.Features;

/// <summary>
/// One processing step of a tile. <see cref="ProcessTile"/> runs at the same time as the other steps of its group, so it should only read
/// the tile. <see cref="FinalizeProcessing"/> may change the tile, because it is called while the tile is locked.
/// </summary>
public interface IProcessing : IDisposable, ICloneable
{
    void ProcessTile(Tile tile, TileConfiguration configuration);
    void FinalizeProcessing(Tile tile);
    string StepTitle { get; }
    bool loggingStatus { get; set; }
}
