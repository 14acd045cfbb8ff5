namespace Streethaul.VectorTiles;

/// <summary>Reads a decompressed tile from a stream, up to a maximum length.</summary>
static class UnpackedTile
{
    /// <summary>
    /// Maximum length in bytes. Real tiles are much smaller, so longer data is faulty, or an attack that tries to fill the memory.
    /// </summary>
    public const int Largest = 64 << 20;

    /// <exception cref="InvalidDataException">The stream contains more than the maximum.</exception>
    public static byte[] Read(Stream stream, int expectedSize)
    {
        var buffer = new byte[expectedSize];
        var length = 0;
        while (stream.Read(buffer.AsSpan(length)) is > 0 and var read)
        {
            length += read;
            if (length > Largest)
                throw new InvalidDataException("it unpacks to far too much");
            if (length == buffer.Length)
                Array.Resize(ref buffer, buffer.Length * 2);
        }
        if (length != buffer.Length)
            Array.Resize(ref buffer, length);
        return buffer;
    }
}
