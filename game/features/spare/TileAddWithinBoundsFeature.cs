/*
 * Picks the features of type T that have a point in one of the tile's important areas and adds
 * them to another slot; ProcessTile only collects them in a field, and FinalizeProcessing changes
 * the tile.
 */
namespace Streethaul.Features;

/// <summary>Collects the features inside the route's boundary.</summary>
public sealed class TileAddWithinBoundsFeature<T>(FeatureSlot producedSlot, FeatureSlot consumedSlot) : TileStep where T : Feature
{
    readonly FeatureSlot _producedSlot = producedSlot, _consumedSlot = consumedSlot;
    List<T> withinBoundsFeatures = [];

    public override string StepTitle => $"Add within-bounds features of slot {_producedSlot} based on route boundary";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        withinBoundsFeatures = [];
        var features = tile.GetFeatures<T>(_consumedSlot) ?? [];
        // One point in the area is enough, so a feature that crosses its border is kept whole.
        // Without areas, the result is empty.
        foreach (var area in tile.GetFeatures<HighlightPolygon>(HighlightPolygon.ImportantAreaSlot) ?? [])
            withinBoundsFeatures.AddRange(
                features.FindAll(f => PolygonExtensions.PolygonContainsAtLeastOnePoint(area, f.featureWorldPoints)));
    }

    public override void FinalizeProcessing(Tile tile) => tile.AddFinalFeatures(_producedSlot, withinBoundsFeatures);

    public override object Clone() => new TileAddWithinBoundsFeature<T>(_producedSlot, _consumedSlot);
}
