using System.IO.Compression;

namespace Streethaul.VectorTiles;

/// <summary>Compresses and decompresses tiles in gzip format.</summary>
public static class Gzip
{
    // For an empty input, GZipStream writes nothing at all, not even a header. This is a valid gzip file of an empty input.
    static ReadOnlySpan<byte> PackedNothing => [0x1F, 0x8B, 8, 0, 0, 0, 0, 0, 0, 3, 3, 0, 0, 0, 0, 0, 0, 0, 0, 0];

    public static bool IsCompressed(ReadOnlySpan<byte> bytes) => bytes is [0x1F, 0x8B, ..];

    public static byte[] Pack(ReadOnlySpan<byte> bytes)
    {
        if (bytes.IsEmpty)
            return [.. PackedNothing];
        using var packed = new MemoryStream();
        using (var zip = new GZipStream(packed, CompressionLevel.SmallestSize, leaveOpen: true))
            zip.Write(bytes);
        return packed.ToArray();
    }

    /// <exception cref="InvalidDataException">The bytes are damaged, incomplete, or decompress to more than a tile can contain.</exception>
    public static unsafe byte[] Unpack(ReadOnlySpan<byte> bytes)
    {
        fixed (byte* start = bytes)
        {
            using var unzip = new GZipStream(new UnmanagedMemoryStream(start, bytes.Length), CompressionMode.Decompress);
            var unpacked = UnpackedTile.Read(unzip, ExpectedSize(bytes));
            CheckLength(bytes, unpacked.Length);
            return unpacked;
        }
    }

    // The last four bytes of a gzip file are the length of its decompressed contents. It may be wrong, so it is only used as a first size.
    // One byte more is reserved, because the buffer is enlarged when it is full.
    static int ExpectedSize(ReadOnlySpan<byte> bytes)
    {
        var promised = bytes.Length < 18 ? 0 : BitConverter.ToUInt32(bytes[^4..]);
        return (int)Math.Min(promised + 1L, Math.Max(1024, Math.Min((long)bytes.Length * 16, UnpackedTile.Largest)));
    }

    // GZipStream doesn't notice that bytes are missing at the end of the input.
    static void CheckLength(ReadOnlySpan<byte> bytes, int length)
    {
        if (bytes.Length < 18 || BitConverter.ToUInt32(bytes[^4..]) != (uint)length)
            throw new InvalidDataException("its compressed data is incomplete");
    }
}
