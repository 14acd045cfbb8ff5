using System.Numerics;

namespace Streethaul.Sim.Roads;

/// <summary>
/// Some entries for each path. PERF: every car looks into several of these each step. So all of them lie in one array, and a path without
/// entries costs no second look. The room of removed paths is filled again: streets that come and go leave no garbage.
/// </summary>
public sealed class PathLists<T>
{
    /// <param name="Room">How many entries fit in; a power of two, or 0.</param>
    record struct Entries(int Start, int Count, int Room);

    /// <summary>Where room is free, by the power of two that it has.</summary>
    readonly Stack<int>[] unused = [.. Enumerable.Range(0, 31).Select(_ => new Stack<int>())];
    Entries[] lists = new Entries[PathGraphSystem.HashMapCapacity];
    T[] items = new T[PathGraphSystem.HashMapCapacity];
    int end;

    /// <summary>Valid until entries are added to any path.</summary>
    public Span<T> this[int path] => (uint)path < (uint)lists.Length ? items.AsSpan(lists[path].Start, lists[path].Count) : default;

    /// <summary>Makes room for so many entries in all.</summary>
    public void Reserve(int path, int capacity)
    {
        if (path >= lists.Length) Array.Resize(ref lists, Math.Max(path + 1, lists.Length * 2));
        Entries old = lists[path];
        if (capacity <= old.Room) return;
        int room = (int)BitOperations.RoundUpToPowerOf2((uint)capacity);
        int start = TakeRoom(room);
        items.AsSpan(old.Start, old.Count).CopyTo(items.AsSpan(start));
        GiveBack(old);
        lists[path] = new Entries(start, old.Count, room);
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
        if ((uint)path >= (uint)lists.Length) return;
        GiveBack(lists[path]);
        lists[path] = default;
    }

    int TakeRoom(int room)
    {
        if (unused[BitOperations.Log2((uint)room)].TryPop(out int start)) return start;
        start = end;
        end += room;
        if (end > items.Length) Array.Resize(ref items, Math.Max(end, items.Length * 2));
        return start;
    }

    void GiveBack(Entries list)
    {
        if (list.Room > 0) unused[BitOperations.Log2((uint)list.Room)].Push(list.Start);
    }
}
