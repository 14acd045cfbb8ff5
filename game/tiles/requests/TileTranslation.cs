using System.Text.Json;
using Streethaul.VectorTiles;

namespace Streethaul.Tiles;

/// <summary>Turns a tile's bytes into GeoJSON features. Both halves run on worker tasks.</summary>
sealed class TileTranslation(int column, int row) : IDisposable
{
    const string FeatureType = "Feature";

    VectorTile? tile;
    JsonDocument? document;
    TextBytes? text;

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
        var written = MapboxToGeoJsonOptimized.Write(tile!, MappingConstants.ZOOM_LEVEL, (ulong)column, (ulong)row, 0);
        var parsed = JsonDocument.Parse(written.Written);
        (tile, Decompressed) = (null, []);
        var all = parsed.RootElement.GetProperty("features");
        var (features, count) = (new JsonElement[all.GetArrayLength()], 0);
        foreach (var feature in all.EnumerateArray())
            if (feature.TryGetProperty("type", out var type) && type.ValueEquals(FeatureType)) features[count++] = feature;
        Array.Resize(ref features, count);
        // Only now: a request that is given up meanwhile would hand back memory that is still being written.
        (document, text, Features) = (parsed, written, features);
    }

    /// <summary>The features can't be read afterwards.</summary>
    public void Dispose()
    {
        document?.Dispose();
        text?.Dispose();
        (Features, text) = ([], null);
    }
}
