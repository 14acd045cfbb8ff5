/*
 * Appends keys, lengths and values to one array, and Clear keeps that array for reuse. Nested
 * messages are built in a writer of their own, because their length must be known before their
 * contents are written. Written is a view of the array, so use it before the next write or Clear.
 */
namespace Streethaul.VectorTiles;

/// <summary>Writes protobuf fields to a buffer that grows when needed.</summary>
sealed class ProtobufWriter
{
    byte[] bytes = new byte[256];
    int length;

    public ReadOnlySpan<byte> Written => bytes.AsSpan(0, length);
    public void Clear() => length = 0;

    public void Varint(ulong value)
    {
        // 64 bits in groups of 7 need at most 10 bytes.
        Reserve(10);
        // The lowest 7 bits come first, and bit 128 says that more follow: 300 becomes 172, 2.
        for (; value > 127; value >>= 7)
            bytes[length++] = (byte)(value | 128);
        bytes[length++] = (byte)value;
    }

    /// <summary>Writes a signed number with the sign in the lowest bit.</summary>
    public void ZigZag(long value) => Varint(ToZigZag(value));

    /// <summary>
    /// 0, -1, 1, -2 become 0, 1, 2, 3.
    /// </summary>
    public static ulong ToZigZag(long value) => (ulong)(value << 1 ^ value >> 63);

    public void Number(int field, ulong value)
    {
        Varint((ulong)field << 3);
        Varint(value);
    }

    public void Bytes(int field, ReadOnlySpan<byte> value)
    {
        Varint((ulong)field << 3 | 2);
        Varint((ulong)value.Length);
        Raw(value);
    }

    public void Fixed(int field, ReadOnlySpan<byte> value)
    {
        // The value must have 4 or 8 bytes, because the wire type is chosen by its length.
        Varint((ulong)field << 3 | (value.Length == 4 ? 5u : 1u));
        Raw(value);
    }

    public void Append(ProtobufWriter other) => Raw(other.Written);

    void Raw(ReadOnlySpan<byte> value)
    {
        Reserve(value.Length);
        value.CopyTo(bytes.AsSpan(length));
        length += value.Length;
    }

    void Reserve(int more)
    {
        // Doubling alone may be too little for a long value.
        if (length + more > bytes.Length)
            Array.Resize(ref bytes, Math.Max(bytes.Length * 2, length + more));
    }
}
