using System.Buffers;
using System.Text;

namespace Streethaul.Tiles;

/// <summary>
/// A growing UTF-8 text in a pooled array. A tile's text is megabytes long: a few new arrays of that size would start a full garbage
/// collection.
/// </summary>
sealed class TextBytes : IDisposable
{
    const int FirstCapacity = 1 << 18;

    byte[] bytes = ArrayPool<byte>.Shared.Rent(FirstCapacity);
    int length;

    public ReadOnlyMemory<byte> Written => bytes.AsMemory(0, length);

    public TextBytes Append(ReadOnlySpan<byte> text)
    {
        text.CopyTo(Reserve(text.Length));
        length += text.Length;
        return this;
    }

    public TextBytes Append(ReadOnlySpan<char> text)
    {
        length += Encoding.UTF8.GetBytes(text, Reserve(Encoding.UTF8.GetMaxByteCount(text.Length)));
        return this;
    }

    public TextBytes Append(byte character)
    {
        Reserve(1)[0] = character;
        length++;
        return this;
    }

    public TextBytes Append(ulong number)
    {
        number.TryFormat(Reserve(20), out var digits);
        length += digits;
        return this;
    }

    Span<byte> Reserve(int maximum)
    {
        if (length + maximum > bytes.Length)
        {
            var larger = ArrayPool<byte>.Shared.Rent(Math.Max(2 * bytes.Length, length + maximum));
            bytes.AsSpan(0, length).CopyTo(larger);
            ArrayPool<byte>.Shared.Return(bytes);
            bytes = larger;
        }
        return bytes.AsSpan(length);
    }

    public override string ToString() => Encoding.UTF8.GetString(Written.Span);

    /// <summary>Returns the array to the pool. The text must not be read afterwards, because the array may then hold another one.</summary>
    public void Dispose()
    {
        if (bytes.Length > 0)
            ArrayPool<byte>.Shared.Return(bytes);
        bytes = [];
        length = 0;
    }
}
