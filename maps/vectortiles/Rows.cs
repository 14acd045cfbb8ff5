namespace Streethaul.VectorTiles;

/// <summary>
/// A growing array whose storage can be kept afterwards. It grows with what was really read, never with what a tile promises.
/// </summary>
struct Rows<T>(int capacity)
{
    public T[] Items { get; private set; } = new T[Math.Max(capacity, 8)];
    public int Count { get; private set; }
    public readonly ReadOnlySpan<T> Span => Items.AsSpan(0, Count);

    public void Add(T item)
    {
        if (Count == Items.Length)
        {
            var larger = new T[Count * 2];
            Items.CopyTo(larger, 0);
            Items = larger;
        }
        Items[Count++] = item;
    }

    public void Clear() => Count = 0;
    public void Truncate(int count) => Count = count;
}
