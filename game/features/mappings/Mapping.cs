using System.Text.Json;

namespace Streethaul.Features;

/// <summary>What all mappings have in common: a title, a slot, a selection, and a loop over the features that passed it.</summary>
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
        Survey(features);
        var origin = TileData.Origin;
        var result = new List<Feature>();
        foreach (var feature in features)
            TryCollect(feature, origin, tile, result);
        return Finish(result);
    }

    /// <summary>
    /// The map comes from outside: one feature that can't be read or built must not cost the tile all others of its kind.
    /// </summary>
    void TryCollect(JsonElement feature, SceneOrigin origin, Tile tile, List<Feature> result)
    {
        try
        {
            Collect(new MapFeature(feature, origin), tile, result);
        }
        catch (Exception e)
        {
            Log.WarnOnce($"Map tile {tile.TileID}: {header} leaves out a feature ({e.GetType().Name}).");
        }
    }

    /// <summary>A first look at everything that will be collected.</summary>
    protected virtual void Survey(JsonElement[] features) { }

    /// <summary>Adds what one feature of the map becomes.</summary>
    protected abstract void Collect(in MapFeature feature, Tile tile, List<Feature> result);

    /// <summary>A last look at everything that was collected.</summary>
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
