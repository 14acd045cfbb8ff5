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
    const int BlockSize = 1 << BitsOfStart;
    const int BitsOfStart = 14;

    /// <summary>
    /// Where the entries of a path lie. PERF: only eight bytes, so that those of neighbouring paths, which a car needs too, mostly come
    /// from the memory with them.
    /// </summary>
    /// <param name="Place">The number of the array, and in the lowest bits the index of the first entry.</param>
    /// <param name="Size">The number of entries, and in the lowest bits the <see cref="Room"/>.</param>
    readonly record struct Entries(int Place, int Size)
    {
        const int BitsOfRoom = 5;

        internal int Block => Place >> BitsOfStart;
        internal int Start => Place & BlockSize - 1;
        internal int Count => Size >> BitsOfRoom;

        /// <summary>0 if there is no room. Otherwise, 2^(Room - 1) entries fit in.</summary>
        internal int Room => Size & (1 << BitsOfRoom) - 1;

        internal Entries With(int count) => new(Place, count << BitsOfRoom | Room);
    }

    /// <summary>The starts of free parts of the arrays. Index i has those with that <see cref="Entries.Room"/>.</summary>
    readonly Stack<int>[] unused = [.. Enumerable.Range(0, 32).Select(_ => new Stack<int>())];
    Entries[] lists = new Entries[PathGraphSystem.HashMapCapacity];
    T[][] blocks = [new T[BlockSize]];
    int end;

    /// <summary>The entries of a path. The span is valid until entries are added to the path, or the path is removed.</summary>
    public Span<T> this[int path]
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get
        {
            if ((uint)path >= (uint)lists.Length)
                return default;
            var list = lists[path];
            return blocks[list.Block].AsSpan(list.Start, list.Count);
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
        var room = capacity > 0 ? 1 + BitOperations.Log2(BitOperations.RoundUpToPowerOf2((uint)capacity)) : 0;
        if (room <= old.Room)
            return;
        var entries = this[path];
        lists[path] = new Entries(Allocate(room), room).With(old.Count);
        entries.CopyTo(this[path]);
        Free(old);
    }

    public void Add(int path, params ReadOnlySpan<T> entries)
    {
        var count = this[path].Length;
        Reserve(path, count + entries.Length);
        lists[path] = lists[path].With(count + entries.Length);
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
        lists[path] = lists[path].With(entries.Length - 1);
        return true;
    }

    public void Clear(int path)
    {
        if ((uint)path >= (uint)lists.Length)
            return;
        Free(lists[path]);
        lists[path] = default;
    }

    int Allocate(int room)
    {
        if (unused[room].TryPop(out var free))
            return free;
        var size = 1 << room - 1;
        if (end + size > blocks[^1].Length)
        {
            blocks = [.. blocks, new T[Math.Max(size, BlockSize)]];
            end = 0;
        }
        end += size;
        return blocks.Length - 1 << BitsOfStart | end - size;
    }

    void Free(Entries list)
    {
        if (list.Room > 0)
            unused[list.Room].Push(list.Place);
    }
}
