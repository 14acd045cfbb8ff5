namespace Streethaul.Features;

/// <summary>
/// Empties slots that are no longer needed, to save memory. They hold half of all features of a dense tile, and several such tiles are
/// loaded.
/// </summary>
public sealed class TileForgetFeatures(params FeatureSlot[] slots) : TileStep
{
    public override string StepTitle => $"Forget features ({string.Join(", ", slots)})";

    public override void ProcessTile(Tile tile, TileConfiguration configuration) { }

    public override void FinalizeProcessing(Tile tile)
    {
        foreach (var slot in slots)
            tile.ReplaceFinalFeatures<Feature>(slot, []);
    }

    public override object Clone() => new TileForgetFeatures(slots);
}
