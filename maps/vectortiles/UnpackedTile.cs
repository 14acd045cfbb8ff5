namespace Streethaul.VectorTiles;

/// <summary>Takes in what unpacking gives, as long as it can be a tile.</summary>
static class UnpackedTile
{
    /// <summary>Far beyond any real tile; a body that unpacks to more is an attack or an accident.</summary>
    public const int Largest = 64 << 20;

    /// <exception cref="InvalidDataException">There is more than any tile holds.</exception>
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
