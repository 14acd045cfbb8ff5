namespace Streethaul.Tiles;

/// <summary>A condition that a feature may fulfil.</summary>
public abstract class FeatureCondition
{
    public abstract bool Check(Feature? input);
}

/// <summary>
/// Checks whether a tile has a certain quality: one of its features fulfils all conditions. All tiles share one object, so it keeps no
/// state.
/// </summary>
public sealed class TileHasQualifiedFeature(FeatureSlot[] targetSlots, FeatureCondition[] conditions, eTileQuality tileQuality)
{
    public readonly eTileQuality tileQuality = tileQuality;

    /// <summary>Also returns the features that fulfil the conditions, as a new list.</summary>
    public bool Check(Tile tile, out List<Feature> qualifiedFeatures)
    {
        qualifiedFeatures = tile.GetFeatures<Feature>(targetSlots).FindAll(feature => Array.TrueForAll(conditions, c => c.Check(feature)));
        return qualifiedFeatures.Count > 0;
    }
}
