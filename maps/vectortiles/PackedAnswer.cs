using System.IO.Compression;
using ZstdSharp;

namespace Streethaul.VectorTiles;

/// <summary>
/// A tile that a web server has compressed for the transfer, as its header says. Gzip isn't handled here, because <see cref="VectorTile"/>
/// recognises it by the first bytes.
/// </summary>
public sealed class PackedAnswer
{
    readonly byte[] bytes;
    readonly Func<Stream, Stream> open;

    PackedAnswer(byte[] bytes, Func<Stream, Stream> open)
    {
        this.bytes = bytes;
        this.open = open;
    }

    /// <summary>Returns null if the answer needn't be decompressed.</summary>
    /// <param name="encoding">The header "Content-Encoding" of the answer.</param>
    public static PackedAnswer? From(byte[] bytes, string? encoding) => encoding?.ToLowerInvariant() switch
    {
        "deflate" => new(bytes, static stream => new ZLibStream(stream, CompressionMode.Decompress)),
        "br" => new(bytes, static stream => new BrotliStream(stream, CompressionMode.Decompress)),
        "zstd" => new(bytes, static stream => new DecompressionStream(stream)),
        _ => null,
    };

    /// <exception cref="InvalidDataException">The answer decompresses to more than a tile can contain.</exception>
    public byte[] Unpack()
    {
        using var unpacked = open(new MemoryStream(bytes));
        return UnpackedTile.Read(unpacked, Math.Clamp(bytes.Length * 4, 1024, UnpackedTile.Largest));
    }
}
