using System.Text.Json;
using Streethaul.VectorTiles;

namespace Streethaul.Tiles;

/// <summary>Turns a tile's bytes into GeoJSON features. Both halves run on worker tasks.</summary>
sealed class TileTranslation(int column, int row) : IDisposable
{
    const string FeatureType = "Feature";

    /// <summary>
    /// Bytes of text that are read at once, somewhat less than a text has room for at first. In one
    /// piece, a dense tile borrowed arrays of one, two and four megabytes for its text, and as many to
    /// read it. Once the runtime let go of them, they left holes that nothing else filled.
    /// </summary>
    const int PartLength = 240_000;

    VectorTile? tile;
    (JsonDocument Document, TextBytes Text)[] parts = [];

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
        var texts = MapboxToGeoJsonOptimized.WriteParts(tile!, MappingConstants.ZOOM_LEVEL, (ulong)column, (ulong)row, 0, PartLength);
        tile = null;
        Decompressed = [];
        (JsonDocument Document, TextBytes Text)[] read = [.. texts.Select(text => (JsonDocument.Parse(text.Written), text))];
        var features = new List<JsonElement>();
        foreach (var (document, _) in read)
            foreach (var feature in document.RootElement.GetProperty("features").EnumerateArray())
                if (feature.TryGetProperty("type", out var type) && type.ValueEquals(FeatureType))
                    features.Add(feature);
        // Only now: a request that is given up meanwhile would hand back memory that is still being written.
        parts = read;
        Features = [.. features];
    }

    /// <summary>The features can't be read afterwards.</summary>
    public void Dispose()
    {
        foreach (var (document, text) in parts)
        {
            document.Dispose();
            text.Dispose();
        }
        parts = [];
        Features = [];
    }
}
