using System.Text;

namespace Streethaul.Sim.Samples;

/// <summary>The file format of saved records: a stream of serialized objects that contains a single text.</summary>
static class SavedTextFile
{
    const byte EndOfStream = 11;
    const int MostLengthBytes = 5;

    /// <summary>
    /// The record at the start of the stream: its kind (0), the id of the root object (1), no headers (-1) and version 1.0. It is followed
    /// by the kind (6) and the object id (1) of the text.
    /// </summary>
    static readonly byte[] header = [0, 1, 0, 0, 0, 0xFF, 0xFF, 0xFF, 0xFF, 1, 0, 0, 0, 0, 0, 0, 0, 6, 1, 0, 0, 0];

    public static byte[] Write(string content)
    {
        var text = Encoding.UTF8.GetBytes(content);
        List<byte> file = [.. header];
        var remaining = (uint)text.Length;
        for (; remaining >= 0x80; remaining >>= 7)
            file.Add((byte)(remaining | 0x80));
        file.Add((byte)remaining);
        file.AddRange(text);
        file.Add(EndOfStream);
        return [.. file];
    }

    /// <exception cref="FormatException">The file has another format, or it is incomplete.</exception>
    public static string Read(byte[] file)
    {
        ReadOnlySpan<byte> bytes = file;
        if (!bytes.StartsWith(header))
            throw new FormatException("it contains no text");
        var at = header.Length;
        long length = 0;
        for (var i = 0; ; i++)
        {
            if (i == MostLengthBytes || at == bytes.Length)
                throw new FormatException("the length of the text is missing");
            var next = bytes[at++];
            length |= (long)(next & 0x7F) << (7 * i);
            if (next < 0x80)
                break;
        }
        if (length != bytes.Length - at - 1 || bytes[^1] != EndOfStream)
            throw new FormatException("the length of the text is wrong");
        return Encoding.UTF8.GetString(bytes.Slice(at, (int)length));
    }
}
