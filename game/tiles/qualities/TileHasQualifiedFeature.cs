namespace Streethaul.Tiles;

/// <summary>A test on one feature.</summary>
public abstract class FeatureCondition
{
    public abstract bool Check(Feature? input);
}

/// <summary>
/// A quality that a tile has when a feature of some slots passes all conditions. Shared by all tiles: it keeps nothing of them.
/// </summary>
public sealed class TileHasQualifiedFeature(FeatureSlot[] targetSlots, FeatureCondition[] conditions, eTileQuality tileQuality)
{
    public readonly eTileQuality tileQuality = tileQuality;

    /// <summary>A list of its own for every check.</summary>
    public bool Check(Tile tile, out List<Feature> qualifiedFeatures)
    {
        qualifiedFeatures = tile.GetFeatures<Feature>(targetSlots).FindAll(feature => Array.TrueForAll(conditions, c => c.Check(feature)));
        return qualifiedFeatures.Count > 0;
    }
}
