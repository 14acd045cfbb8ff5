namespace Streethaul.VectorTiles;

/// <summary>
/// Reads protobuf fields. The bytes may come from anywhere, so every length is checked: for faulty input an
/// <see cref="InvalidDataException"/> is thrown, and the reader never reads beyond the end or loops forever.
/// </summary>
ref struct ProtobufReader(ReadOnlySpan<byte> bytes)
{
    readonly ReadOnlySpan<byte> bytes = bytes;
    int position;

    public readonly bool AtEnd => position >= bytes.Length;
    public readonly int Left => bytes.Length - position;

    /// <summary>
    /// Reads the field number and wire type as one number: for example 3 &lt;&lt; 3 | 2 is field 3 with the type "bytes".
    /// </summary>
    public uint Key()
    {
        var key = Varint();
        return key is >= 8 and <= uint.MaxValue ? (uint)key : throw new InvalidDataException("a field has no number");
    }

    public ulong Varint()
    {
        // PERF: nearly all numbers of a tile are one or two bytes long, and those of one byte need no loop.
        if (position < bytes.Length && bytes[position] < 0x80)
            return bytes[position++];
        ulong value = 0;
        for (var shift = 0; shift < 70; shift += 7)
        {
            if (position >= bytes.Length)
                throw new InvalidDataException("it ends inside a number");
            var b = bytes[position++];
            value |= (ulong)(b & 0x7F) << shift;
            if (b < 0x80)
                return value;
        }
        throw new InvalidDataException("a number is too long");
    }

    public uint UInt32()
    {
        var value = Varint();
        return value <= uint.MaxValue ? (uint)value : throw new InvalidDataException("a number is too large");
    }

    /// <summary>Reads a signed number whose lowest bit is the sign.</summary>
    public long ZigZag()
    {
        var value = Varint();
        return (long)(value >> 1) ^ -(long)(value & 1);
    }

    public ReadOnlySpan<byte> Bytes() => Take(Varint());

    public ReadOnlySpan<byte> Take(ulong length)
    {
        if (length > (ulong)Left)
            throw new InvalidDataException("a part is longer than the rest of the data");
        position += (int)length;
        return bytes.Slice(position - (int)length, (int)length);
    }

    public void Skip(uint key)
    {
        switch (key & 7)
        {
            case 0:
                Varint();
                break;
            case 1:
                Take(8);
                break;
            case 2:
                Bytes();
                break;
            case 5:
                Take(4);
                break;
            default:
                throw new InvalidDataException("a field has an unknown type");
        }
    }
}
