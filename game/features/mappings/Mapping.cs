using System.Text.Json;

namespace Streethaul.Features;

/// <summary>
/// Base of all mappings. Derived classes select the features of the map that they accept, and convert one feature at a time.
/// </summary>
public abstract class Mapping(string header, FeatureSlot mappedSlot, MapSelection relevant) : IMapping
{
    public bool LoggingStatus { get; set; }
    public int MappedCount { get; private set; }
    public string MappingHeader => header;
    public FeatureSlot GetFeatureSlot() => mappedSlot;
    public bool IsRelevantFeature(JsonElement feature) => relevant.Accepts(feature);
    public virtual bool IsCountable(JsonElement feature) => relevant.Accepts(feature);

    public void CollectFeatures(Tile tile, JsonElement[] features) =>
        AssignFeaturesToTile(tile, mappedSlot, CollectFeatures(features, tile));

    public IReadOnlyList<Feature> CollectFeatures(JsonElement[] features, Tile tile)
    {
        MappedCount = features.Length;
        Prepare(features);
        var origin = TileData.Origin;
        var result = new List<Feature>();
        foreach (var feature in features)
            TryCollect(feature, origin, tile, result);
        return Finish(result);
    }

    /// <summary>
    /// Skips a feature that can't be read or converted. Map data may contain errors, and one faulty feature must not cost the tile all
    /// others.
    /// </summary>
    void TryCollect(JsonElement feature, SceneOrigin origin, Tile tile, List<Feature> result)
    {
        try
        {
            Collect(new MapFeature(feature, origin), tile, result);
        }
        catch (Exception e)
        {
            Log.WarnOnce($"Map tile {tile.TileID}: {header} skips a feature ({e.GetType().Name}).");
        }
    }

    /// <summary>Called with all features before the first one is converted.</summary>
    protected virtual void Prepare(JsonElement[] features) { }

    /// <summary>Converts one feature of the map, and adds the results to <paramref name="result"/>.</summary>
    protected abstract void Collect(in MapFeature feature, Tile tile, List<Feature> result);

    /// <summary>Called with all converted features. May filter or replace them.</summary>
    protected virtual IReadOnlyList<Feature> Finish(List<Feature> collected) => collected;

    public virtual void AssignFeaturesToTile<T>(Tile tile, FeatureSlot slot, IReadOnlyList<T> features) where T : Feature =>
        tile.AddFinalFeatures(slot, features);

    public virtual Dictionary<string, int> CountFeatures(JsonElement[] features)
    {
        var counts = new Dictionary<string, int>();
        foreach (var feature in features)
            foreach (var property in feature.GetProperty("properties").EnumerateObject())
                if (IsCounted(property))
                    counts[property.ToString()] = counts.GetValueOrDefault(property.ToString()) + 1;
        return counts;
    }

    protected virtual bool IsCounted(JsonProperty property) => !property.ToString().Contains("\"id\"");

    public virtual object Clone()
    {
        var clone = (Mapping)MemberwiseClone();
        clone.MappedCount = 0;
        return clone;
    }
}
