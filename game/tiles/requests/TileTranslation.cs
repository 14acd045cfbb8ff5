using System.Buffers;
using System.Text;
using System.Text.Json;
using Streethaul.VectorTiles;

namespace Streethaul.Tiles;

/// <summary>Turns a tile's bytes into GeoJSON features. Both halves run on worker tasks.</summary>
sealed class TileTranslation(int column, int row) : IDisposable
{
    const string FeatureType = "Feature";

    VectorTile? tile;
    JsonDocument? document;
    byte[]? utf8;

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
        var (borrowed, length) = Encode(MapboxToGeoJsonOptimized.Write(tile!, MappingConstants.ZOOM_LEVEL, (ulong)column, (ulong)row, 0));
        var parsed = JsonDocument.Parse(borrowed.AsMemory(0, length));
        (tile, Decompressed) = (null, []);
        var all = parsed.RootElement.GetProperty("features");
        var (features, count) = (new JsonElement[all.GetArrayLength()], 0);
        foreach (var feature in all.EnumerateArray())
            if (feature.TryGetProperty("type", out var type) && type.ValueEquals(FeatureType)) features[count++] = feature;
        Array.Resize(ref features, count);
        // Only now: a request that is given up meanwhile would hand back memory that is still being written.
        (document, utf8, Features) = (parsed, borrowed, features);
    }

    /// <summary>PERF: into borrowed memory. As a text of its own a tile is megabytes, and a few of those set off a full collection.</summary>
    static (byte[] Bytes, int Length) Encode(StringBuilder text)
    {
        var (encoder, room, length) = (Encoding.UTF8.GetEncoder(), 0, 0);
        foreach (var chunk in text.GetChunks()) room += Encoding.UTF8.GetByteCount(chunk.Span);
        var bytes = ArrayPool<byte>.Shared.Rent(room);
        foreach (var chunk in text.GetChunks()) length += encoder.GetBytes(chunk.Span, bytes.AsSpan(length), flush: false);
        return (bytes, length);
    }

    /// <summary>The features can't be read afterwards.</summary>
    public void Dispose()
    {
        document?.Dispose();
        if (utf8 is not null) ArrayPool<byte>.Shared.Return(utf8);
        (Features, utf8) = ([], null);
    }
}
