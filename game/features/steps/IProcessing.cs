namespace Streethaul.Features;

/// <summary>
/// One refinement of a freshly mapped tile. It reads the tile in <see cref="ProcessTile"/>, at the same time as the other
/// steps of its group, and writes into it only in <see cref="FinalizeProcessing"/>, which runs under the tile's lock.
/// </summary>
public interface IProcessing : IDisposable, ICloneable
{
    void ProcessTile(Tile tile, TileConfiguration configuration);
    void FinalizeProcessing(Tile tile);
    string StepTitle { get; }
    bool loggingStatus { get; set; }
}
