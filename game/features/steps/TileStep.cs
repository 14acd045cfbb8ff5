namespace Streethaul.Features;

/// <summary>
/// Base of most processing steps. A step stores its results in fields between <see cref="ProcessTile"/> and <see
/// cref="FinalizeProcessing"/>.
/// </summary>
public abstract class TileStep : IProcessing
{
    public abstract string StepTitle { get; }
    public bool loggingStatus { get; set; }

    public abstract void ProcessTile(Tile tile, TileConfiguration configuration);
    public abstract void FinalizeProcessing(Tile tile);

    /// <summary>A new step with the same settings and without results.</summary>
    public abstract object Clone();

    public virtual void Dispose() { }
}
