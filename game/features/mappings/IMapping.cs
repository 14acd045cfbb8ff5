using System.Text.Json;

namespace Streethaul.Features;

/// <summary>
/// Converts the GeoJSON features of a tile into typed features of one kind. One mapping object must not work on two tiles at the same time.
/// </summary>
public interface IMapping : ICloneable
{
    bool LoggingStatus { get; set; }

    /// <summary>The number of GeoJSON features in the latest call of <see cref="CollectFeatures(JsonElement[], Tile)"/>.</summary>
    int MappedCount { get; }
    string MappingHeader { get; }
    bool IsRelevantFeature(JsonElement feature);

    /// <summary>Converts the features and adds them to the tile without a lock, so no other thread may use the tile meanwhile.</summary>
    void CollectFeatures(Tile tile, JsonElement[] features);

    /// <summary>
    /// Converts the features without adding them to the tile. Only the tile's centre is read, so other threads may use the tile meanwhile.
    /// </summary>
    IReadOnlyList<Feature> CollectFeatures(JsonElement[] features, Tile tile);
    FeatureSlot GetFeatureSlot();
    void AssignFeaturesToTile<T>(Tile tile, FeatureSlot slot, IReadOnlyList<T> features) where T : Feature;

    /// <summary>Counts how often each property occurs with each value, for statistics.</summary>
    Dictionary<string, int> CountFeatures(JsonElement[] features);
    bool IsCountable(JsonElement feature);
}
