namespace Streethaul.Geometry;

/// <summary>A list whose entries can be changed by reference. If it is kept and cleared after use, it needs no new memory.</summary>
sealed class GrowingArray<T>(int capacity = 64)
    where T : struct
{
    T[] items = new T[capacity];

    public int Count { get; private set; }
    public int Length => Count;

    /// <summary>The reference is valid until the next <see cref="Add"/>.</summary>
    public ref T this[int index] => ref items[index];

    public ReadOnlySpan<T> Items => items.AsSpan(0, Count);

    public int Add(in T item)
    {
        if (Count == items.Length)
            Array.Resize(ref items, items.Length * 2);
        items[Count] = item;
        return Count++;
    }

    public T RemoveLast() => items[--Count];

    public void Clear() => Count = 0;

    /// <summary>Replaces the contents by <paramref name="count"/> copies of the value.</summary>
    public void Fill(int count, T value)
    {
        if (items.Length < count)
            items = new T[Math.Max(count, items.Length * 2)];
        items.AsSpan(0, count).Fill(value);
        Count = count;
    }
}
