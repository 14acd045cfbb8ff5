namespace Streethaul.VectorTiles;

/// <summary>
/// Reads protobuf fields from bytes that anybody may have written: every length is checked against what is left, so bad
/// input ends in an <see cref="InvalidDataException"/> and never in an endless or foreign read.
/// </summary>
ref struct ProtobufReader(ReadOnlySpan<byte> bytes)
{
    readonly ReadOnlySpan<byte> bytes = bytes;
    int position;

    public readonly bool AtEnd => position >= bytes.Length;
    public readonly int Left => bytes.Length - position;

    /// <summary>Field number and wire type as written, for example 3 &lt;&lt; 3 | 2 for field 3 with a length.</summary>
    public uint Key()
    {
        var key = Varint();
        return key is >= 8 and <= uint.MaxValue ? (uint)key : throw new InvalidDataException("a field without a number");
    }

    public ulong Varint()
    {
        // PERF: nearly all numbers of a tile are one or two bytes long
        if (position < bytes.Length && bytes[position] < 0x80)
            return bytes[position++];
        ulong value = 0;
        for (var shift = 0; shift < 70; shift += 7)
        {
            if (position >= bytes.Length)
                throw new InvalidDataException("it is cut off inside a number");
            var b = bytes[position++];
            value |= (ulong)(b & 0x7F) << shift;
            if (b < 0x80)
                return value;
        }
        throw new InvalidDataException("a number has no end");
    }

    public uint UInt32()
    {
        var value = Varint();
        return value <= uint.MaxValue ? (uint)value : throw new InvalidDataException("a number is too large");
    }

    /// <summary>A signed number whose sign stands in its lowest bit.</summary>
    public long ZigZag()
    {
        var value = Varint();
        return (long)(value >> 1) ^ -(long)(value & 1);
    }

    public ReadOnlySpan<byte> Bytes() => Take(Varint());

    public ReadOnlySpan<byte> Take(ulong length)
    {
        if (length > (ulong)Left)
            throw new InvalidDataException("a part is longer than what is left of it");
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
                throw new InvalidDataException("a field has an unknown form");
        }
    }
}
