using System.Numerics;
using System.Runtime.CompilerServices;

namespace Streethaul.Sim.Roads;

/// <summary>
/// A list of entries for each path. PERF: every car reads several of these lists in each step. So all entries lie in a few large arrays,
/// and an empty list needs only one look-up. The memory of removed paths is used again, so that changing roads produce no garbage.
/// </summary>
public sealed class PathLists<T>
{
    /// <summary>
    /// Entries in each array. A single growing array would delay a frame: copying a city's waypoints takes ten milliseconds and more.
    /// </summary>
    const int BlockSize = 1 << 14;

    /// <param name="Room">How many entries fit in: a power of two, or 0.</param>
    record struct Entries(T[]? Block, int Start, int Count, int Room);

    /// <summary>Free parts of the arrays. Index i has those with 2^i entries.</summary>
    readonly Stack<(T[] Block, int Start)>[] unused = [.. Enumerable.Range(0, 31).Select(_ => new Stack<(T[], int)>())];
    Entries[] lists = new Entries[PathGraphSystem.HashMapCapacity];
    T[] last = new T[BlockSize];
    int end;

    /// <summary>The entries of a path. The span is valid until entries are added to the path, or the path is removed.</summary>
    public Span<T> this[int path]
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get
        {
            if ((uint)path >= (uint)lists.Length)
                return default;
            ref readonly var list = ref lists[path];
            return list.Block.AsSpan(list.Start, list.Count);
        }
    }

    /// <summary>Reserves memory for the lists of this many paths.</summary>
    public void EnsureCapacity(int paths)
    {
        if (paths > lists.Length)
            Array.Resize(ref lists, paths);
    }

    /// <summary>Reserves memory for this many entries of a path in all.</summary>
    public void Reserve(int path, int capacity)
    {
        if (path >= lists.Length)
            EnsureCapacity(Math.Max(path + 1, lists.Length * 2));
        var old = lists[path];
        if (capacity <= old.Room)
            return;
        var room = (int)BitOperations.RoundUpToPowerOf2((uint)capacity);
        var (block, start) = Allocate(room);
        old.Block.AsSpan(old.Start, old.Count).CopyTo(block.AsSpan(start));
        Free(old);
        lists[path] = new Entries(block, start, old.Count, room);
    }

    public void Add(int path, params ReadOnlySpan<T> entries)
    {
        var count = this[path].Length;
        Reserve(path, count + entries.Length);
        lists[path].Count += entries.Length;
        entries.CopyTo(this[path][count..]);
    }

    /// <summary>Removes one entry. The others keep their order.</summary>
    public bool Remove(int path, T entry)
    {
        var entries = this[path];
        var index = entries.IndexOf(entry);
        if (index < 0)
            return false;
        entries[(index + 1)..].CopyTo(entries[index..]);
        lists[path].Count--;
        return true;
    }

    public void Clear(int path)
    {
        if ((uint)path >= (uint)lists.Length)
            return;
        Free(lists[path]);
        lists[path] = default;
    }

    (T[] Block, int Start) Allocate(int room)
    {
        if (unused[BitOperations.Log2((uint)room)].TryPop(out var free))
            return free;
        if (end + room > last.Length)
        {
            last = new T[Math.Max(room, BlockSize)];
            end = 0;
        }
        end += room;
        return (last, end - room);
    }

    void Free(Entries list)
    {
        if (list.Block is not null)
            unused[BitOperations.Log2((uint)list.Room)].Push((list.Block, list.Start));
    }
}
