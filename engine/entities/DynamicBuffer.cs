namespace Streethaul.Entities;

/// <summary>A list of plain records that an entity has as a component.</summary>
public sealed class DynamicBuffer<T> : IEntityBuffer
{
    T[] items = [];

    public int Length { get; private set; }

    public ref T this[int index] => ref AsSpan()[index];

    public Span<T> AsSpan() => items.AsSpan(0, Length);

    public Span<T>.Enumerator GetEnumerator() => AsSpan().GetEnumerator();

    public void Add(in T item)
    {
        if (Length == items.Length)
            Array.Resize(ref items, Math.Max(2, Length * 2)); // Most buffers belong to nodes of walkways, which have two neighbours.
        items[Length++] = item;
    }

    public void Insert(int index, in T item)
    {
        Add(item);
        var moved = AsSpan()[index..];
        moved[..^1].CopyTo(moved[1..]);
        moved[0] = item;
    }

    /// <summary>Removes the first item that equals this one. Returns false if there is none.</summary>
    public bool Remove(T item)
    {
        var index = Array.IndexOf(items, item, 0, Length);
        if (index >= 0)
            RemoveAt(index);
        return index >= 0;
    }

    public void RemoveAt(int index)
    {
        AsSpan()[(index + 1)..].CopyTo(AsSpan()[index..]);
        items[--Length] = default!;
    }

    public void Clear()
    {
        AsSpan().Clear();
        Length = 0;
    }

    object IEntityBuffer.Copy(EntityMap? map)
    {
        var copy = new DynamicBuffer<T> { items = AsSpan().ToArray(), Length = Length };
        if (map is not null && Length > 0 && EntityFields.TranslationOf(typeof(T)) is { } translate)
            for (var i = 0; i < Length; i++)
                translate(copy.items, i, map);
        return copy;
    }
}

/// <summary>The operation on buffers that the storage needs, whatever records they hold.</summary>
interface IEntityBuffer
{
    /// <param name="map">The copied entities. References to them are replaced by references to their copies.</param>
    object Copy(EntityMap? map);
}
