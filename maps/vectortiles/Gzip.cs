using System.IO.Compression;

namespace Streethaul.VectorTiles;

/// <summary>Packs and unpacks tile bodies.</summary>
public static class Gzip
{
    // GZipStream writes nothing at all, not even a header, when it was given nothing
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

    /// <exception cref="InvalidDataException">The bytes are damaged, cut off or unpack to more than any tile holds.</exception>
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

    // The last four bytes of a gzip file say how long its contents are. It is only a hint: one more byte than that avoids growing.
    static int ExpectedSize(ReadOnlySpan<byte> bytes)
    {
        var promised = bytes.Length < 18 ? 0 : BitConverter.ToUInt32(bytes[^4..]);
        return (int)Math.Min(promised + 1L, Math.Max(1024, Math.Min((long)bytes.Length * 16, UnpackedTile.Largest)));
    }

    // GZipStream takes a body that stops early for a complete one
    static void CheckLength(ReadOnlySpan<byte> bytes, int length)
    {
        if (bytes.Length < 18 || BitConverter.ToUInt32(bytes[^4..]) != (uint)length)
            throw new InvalidDataException("its compressed data is cut off");
    }
}
