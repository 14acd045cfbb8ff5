using System.Text.Json;
using Streethaul.VectorTiles;

namespace Streethaul.Tiles;

/// <summary>Turns a tile's bytes into GeoJSON features. Both halves run on worker tasks.</summary>
sealed class TileTranslation(int column, int row) : IDisposable
{
    const string FeatureType = "Feature";

    VectorTile? tile;
    JsonDocument? document;

    public byte[] Decompressed { get; private set; } = [];
    public JsonElement[] Features { get; private set; } = [];

    /// <exception cref="InvalidDataException">The bytes are no map tile.</exception>
    public void Open(byte[] bytes)
    {
        Decompressed = Gzip.IsCompressed(bytes) ? Gzip.Unpack(bytes) : bytes;
        tile = VectorTile.Read(Decompressed, $"{column}/{row}");
    }

    public void Translate()
    {
        var geoJson = MapboxToGeoJsonOptimized.ToGeoJson(tile!, MappingConstants.ZOOM_LEVEL, (ulong)column, (ulong)row, 0);
        tile = null;
        document = JsonDocument.Parse(geoJson);
        var features = new List<JsonElement>();
        foreach (var feature in document.RootElement.GetProperty("features").EnumerateArray())
            if (feature.TryGetProperty("type", out var type) && type.ValueEquals(FeatureType)) features.Add(feature);
        Features = [.. features];
    }

    /// <summary>The features can't be read afterwards.</summary>
    public void Dispose()
    {
        document?.Dispose();
        Features = [];
    }
}
