namespace Streethaul.Features;

/// <summary>
/// What most steps have in common. A step keeps its results from <see cref="ProcessTile"/> to <see cref="FinalizeProcessing"/>.
/// </summary>
public abstract class TileStep : IProcessing
{
    public abstract string StepTitle { get; }
    public bool loggingStatus { get; set; }

    public abstract void ProcessTile(Tile tile, TileConfiguration configuration);
    public abstract void FinalizeProcessing(Tile tile);

    /// <summary>A step of the same settings without results.</summary>
    public abstract object Clone();

    public virtual void Dispose() { }
}
