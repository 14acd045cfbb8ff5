namespace Streethaul.Sim.Roads;

/// <summary>
/// Some entries for each path. PERF: every car looks into several of these each step, mostly to find nothing, so a path without entries costs
/// no jump through memory and one with entries a single one. Arrays of removed paths are filled again: streets that come and go leave no garbage.
/// </summary>
public sealed class PathLists<T>
{
    struct Entries
    {
        public T[]? Items;
        public int Count;
    }

    readonly Stack<T[]> unused = new();
    Entries[] lists = new Entries[PathGraphSystem.HashMapCapacity];

    /// <summary>Valid until the path's entries are edited.</summary>
    public Span<T> this[int path] => (uint)path < (uint)lists.Length ? new Span<T>(lists[path].Items, 0, lists[path].Count) : default;

    /// <summary>Makes room for so many entries in all.</summary>
    public void Reserve(int path, int capacity)
    {
        if (path >= lists.Length) Array.Resize(ref lists, Math.Max(path + 1, lists.Length * 2));
        ref Entries list = ref lists[path];
        list.Items ??= unused.TryPop(out var items) ? items : new T[capacity];
        if (list.Items.Length < capacity) Array.Resize(ref list.Items, Math.Max(capacity, list.Items.Length * 2));
    }

    public void Add(int path, params ReadOnlySpan<T> entries)
    {
        int count = this[path].Length;
        Reserve(path, count + entries.Length);
        lists[path].Count += entries.Length;
        entries.CopyTo(this[path][count..]);
    }

    /// <summary>Takes out one entry. The others keep their order.</summary>
    public bool Remove(int path, T entry)
    {
        Span<T> entries = this[path];
        int place = entries.IndexOf(entry);
        if (place < 0) return false;
        entries[(place + 1)..].CopyTo(entries[place..]);
        lists[path].Count--;
        return true;
    }

    public void Clear(int path)
    {
        if ((uint)path >= (uint)lists.Length || lists[path].Items is not { } items) return;
        unused.Push(items);
        lists[path] = default;
    }
}
