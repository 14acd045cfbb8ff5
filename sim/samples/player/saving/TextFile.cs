namespace Streethaul.Sim.Samples;

/// <summary>The bytes of a saved record: one text, in a stream of objects that holds nothing else.</summary>
static class TextFile
{
    const byte EndOfStream = 11;
    const int MostLengthBytes = 5;

    /// <summary>
    /// The stream's own record with its kind, root object 1, no headers and
    /// version 1.0, then the kind and the number of the text that follows.
    /// </summary>
    static readonly byte[] header = [0, 1, 0, 0, 0, 0xFF, 0xFF, 0xFF, 0xFF, 1, 0, 0, 0, 0, 0, 0, 0, 6, 1, 0, 0, 0];

    public static byte[] Write(ReadOnlySpan<byte> text)
    {
        List<byte> file = [.. header];
        uint rest = (uint)text.Length;
        for (; rest >= 0x80; rest >>= 7)
            file.Add((byte)(rest | 0x80));
        file.Add((byte)rest);
        file.AddRange(text);
        file.Add(EndOfStream);
        return [.. file];
    }

    /// <exception cref="FormatException">It is another kind of file, or a part is missing.</exception>
    public static ReadOnlyMemory<byte> Read(ReadOnlyMemory<byte> file)
    {
        var bytes = file.Span;
        if (!bytes.StartsWith(header))
            throw new FormatException("it holds no text");
        int at = header.Length;
        long length = 0;
        for (int i = 0; ; i++)
        {
            if (i == MostLengthBytes || at == bytes.Length)
                throw new FormatException("the text has no length");
            byte next = bytes[at++];
            length |= (long)(next & 0x7F) << (7 * i);
            if (next < 0x80)
                break;
        }
        if (length != bytes.Length - at - 1 || bytes[^1] != EndOfStream)
            throw new FormatException("the text doesn't end where it should");
        return file.Slice(at, (int)length);
    }
}
