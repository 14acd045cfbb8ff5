using System.Text.Json;
using Streethaul.VectorTiles;

namespace Streethaul.Tiles;

/// <summary>Translates the bytes of a tile to GeoJSON features. It may run on worker tasks.</summary>
sealed class TileTranslation(int column, int row) : IDisposable
{
    const string FeatureType = "Feature";

    /// <summary>
    /// The GeoJSON text is written and read in parts of about this many bytes, so that a part fits into the first array of a
    /// <see cref="TextBytes"/>. As one text, a dense tile needed pooled arrays of up to four megabytes. After they were freed, their memory
    /// stayed unused.
    /// </summary>
    const int PartLength = 240_000;

    /// <summary>A part of the GeoJSON text. The document reads from the text's memory, so both are freed together.</summary>
    readonly record struct Part(JsonDocument Document, TextBytes Text);

    VectorTile? tile;
    Part[] parts = [];

    public byte[] Decompressed { get; private set; } = [];
    public JsonElement[] Features { get; private set; } = [];

    /// <summary>Does both steps, <see cref="Open"/> and <see cref="Translate()"/>.</summary>
    /// <exception cref="InvalidDataException">The bytes aren't a map tile.</exception>
    public void Translate(byte[] bytes)
    {
        Open(bytes);
        Translate();
    }

    /// <exception cref="InvalidDataException">The bytes aren't a map tile.</exception>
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
        Part[] read = [.. texts.Select(static text => new Part(JsonDocument.Parse(text.Written), text))];
        var features = new List<JsonElement>();
        foreach (var (document, _) in read)
            foreach (var feature in document.RootElement.GetProperty("features").EnumerateArray())
                if (feature.TryGetProperty("type", out var type) && type.ValueEquals(FeatureType))
                    features.Add(feature);
        // This is set last. If the request is cancelled earlier, Dispose must not return memory to the pool that is still being written.
        parts = read;
        Features = [.. features];
    }

    /// <summary>Frees the texts. The features can't be read afterwards.</summary>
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
