using System.Text.Json;

namespace Streethaul.Features;

/// <summary>Turns the GeoJSON features of a tile into typed features of one kind. One object serves one tile at a time.</summary>
public interface IMapping : ICloneable
{
    bool LoggingStatus { get; set; }

    /// <summary>How many GeoJSON features the latest collection was given.</summary>
    int MappedCount { get; }
    string MappingHeader { get; }
    bool IsRelevantFeature(JsonElement feature);

    /// <summary>Collects and adds to the tile at once, for callers that own the tile alone.</summary>
    void CollectFeatures(Tile tile, JsonElement[] features);

    /// <summary>Reads nothing of the tile but its centre.</summary>
    IReadOnlyList<Feature> CollectFeatures(JsonElement[] features, Tile tile);
    FeatureSlot GetFeatureSlot();
    void AssignFeaturesToTile<T>(Tile tile, FeatureSlot slot, IReadOnlyList<T> features) where T : Feature;

    /// <summary>How often each property text occurs, for statistics.</summary>
    Dictionary<string, int> CountFeatures(JsonElement[] features);
    bool IsCountable(JsonElement feature);
}
