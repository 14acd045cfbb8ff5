/*
 * Turns a tile's GeoJSON features into typed ones, while derived classes decide which to take and
 * how to convert them. Both CollectFeatures overloads convert through CollectFeaturesInternal,
 * which calls Map for each feature and passes the whole list to CleanUp. One returns the result,
 * the other hands it to AssignFeaturesToTile. CountFeatures works apart from this and gathers
 * statistics.
 */
using System.Text.Json;

namespace Streethaul.Features;

/// <summary>What all mappings have in common: a mapping says which GeoJSON features it takes and what it makes of one.</summary>
public abstract class FeatureMapping<T>(FeatureSlot mappedSlot, string header) : IMapping where T : Feature
{
    protected readonly FeatureSlot mappedSlot = mappedSlot;

    public bool LoggingStatus { get; set; }
    public int MappedCount { get; private set; }
    public string MappingHeader => header;
    public FeatureSlot GetFeatureSlot() => mappedSlot;

    public abstract bool IsRelevantFeature(JsonElement feature);
    public virtual bool IsCountable(JsonElement feature) => IsRelevantFeature(feature);

    /// <summary>Adds what the feature becomes: nothing, one or several.</summary>
    protected abstract void Map(JsonElement feature, Tile tile, SceneOrigin origin, List<T> into);

    /// <summary>
    /// Gets all results together, so an override can filter or merge across features. By default
    /// the list itself is returned, not a copy.
    /// </summary>
    protected virtual IReadOnlyList<T> CleanUp(List<T> mapped) => mapped;

    IReadOnlyList<T> CollectFeaturesInternal(JsonElement[] features, Tile tile)
    {
        // Counts the input, not the results, as Map may add none or several for one feature.
        MappedCount = features.Length;
        var (origin, mapped) = (TileData.Origin, new List<T>());
        foreach (var feature in features) Map(feature, tile, origin, mapped);
        return CleanUp(mapped);
    }

    public IReadOnlyList<Feature> CollectFeatures(JsonElement[] features, Tile tile) => CollectFeaturesInternal(features, tile);

    public void CollectFeatures(Tile tile, JsonElement[] features) => AssignFeaturesToTile(tile, mappedSlot, CollectFeaturesInternal(features, tile));

    public virtual void AssignFeaturesToTile<TFeature>(Tile tile, FeatureSlot slot, IReadOnlyList<TFeature> features) where TFeature : Feature =>
        tile.AddFinalFeatures(slot, features);

    public virtual Dictionary<string, int> CountFeatures(JsonElement[] features)
    {
        var counts = new Dictionary<string, int>();
        // The key is the property's JSON text, name and value together, such as "class":"path".
        // Texts containing "id" in quotes are left out, since ids would mostly get an entry each.
        foreach (var feature in features)
            foreach (var property in feature.GetProperty("properties").EnumerateObject())
                if (property.ToString() is var text && !text.Contains("\"id\"")) counts[text] = counts.GetValueOrDefault(text) + 1;
        return counts;
    }

    public abstract object Clone();
}
