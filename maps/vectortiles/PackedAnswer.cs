using System.IO.Compression;
using ZstdSharp;

namespace Streethaul.VectorTiles;

/// <summary>A tile that a web server has packed for the way. Gzip isn't among these: a tile's first bytes tell it.</summary>
public sealed class PackedAnswer
{
    readonly byte[] bytes;
    readonly Func<Stream, Stream> open;

    PackedAnswer(byte[] bytes, Func<Stream, Stream> open)
    {
        this.bytes = bytes;
        this.open = open;
    }

    /// <summary>Null where nothing is to be done.</summary>
    /// <param name="encoding">The answer's Content-Encoding.</param>
    public static PackedAnswer? From(byte[] bytes, string? encoding) => encoding?.ToLowerInvariant() switch
    {
        "deflate" => new(bytes, static stream => new ZLibStream(stream, CompressionMode.Decompress)),
        "br" => new(bytes, static stream => new BrotliStream(stream, CompressionMode.Decompress)),
        "zstd" => new(bytes, static stream => new DecompressionStream(stream)),
        _ => null,
    };

    /// <exception cref="InvalidDataException">It unpacks to more than any tile holds.</exception>
    public byte[] Unpack()
    {
        using var unpacked = open(new MemoryStream(bytes));
        return UnpackedTile.Read(unpacked, Math.Clamp(bytes.Length * 4, 1024, UnpackedTile.Largest));
    }
}
