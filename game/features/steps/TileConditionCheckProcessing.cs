namespace Streethaul.Features;

/// <summary>
/// Checks whether the tile has a certain <see cref="eTileQuality"/>. If so, stores the quality with the features that fulfil its
/// conditions.
/// </summary>
public sealed class TileConditionCheckProcessing(TileHasQualifiedFeature checkedCondition) : TileStep
{
    List<Feature> qualifiedFeatures = [];

    public override string StepTitle => "Conditions checking step";

    public override void ProcessTile(Tile tile, TileConfiguration configuration) => checkedCondition.Check(tile, out qualifiedFeatures);

    public override void FinalizeProcessing(Tile tile)
    {
        if (qualifiedFeatures.Count > 0)
            tile.tileQualityManager.AddMarker(checkedCondition.tileQuality, qualifiedFeatures);
    }

    public override object Clone() => new TileConditionCheckProcessing(checkedCondition);
}
