namespace Streethaul.VectorTiles;

/// <summary>
/// An array that grows as items are added, and can be used directly afterwards. It isn't created with the length that a tile announces,
/// because that may be false and huge.
/// </summary>
struct TileDataBuffer<T>(int capacity)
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
