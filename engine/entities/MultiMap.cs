using System.Numerics;
using System.Runtime.CompilerServices;

namespace Streethaul.Entities;

/// <summary>
/// A map with several values per key, which is filled anew in every frame. Jobs add entries on several threads, <see cref="Build"/> sorts
/// them by key, and then any thread may read them. The values of a key come in the same order as in a <see cref="ParallelList{T}"/>.
/// </summary>
public sealed class MultiMap<TKey, TValue> where TKey : struct, IEquatable<TKey>
{
    internal struct Entry
    {
        internal TKey Key;
        internal TValue Value;
    }

    readonly ParallelList<Entry> added = new();

    /// <summary>
    /// All entries, sorted by the slot into which the hash of their key falls. PERF: linked lists were slower, since each step had to wait
    /// for the memory.
    /// </summary>
    Entry[] entries = [];

    /// <summary>The index of each slot's first entry. The last element is the number of entries.</summary>
    int[] starts = [0, 0];

    public int Count { get; private set; }

    /// <summary>Begins a new set of entries. The old ones can be read until <see cref="Build"/>.</summary>
    public void Clear() => added.Clear();

    /// <summary>Replaces all entries by those that the job adds.</summary>
    public void Refill<TJob>(Query source, TJob job) where TJob : IChunkJob
    {
        Clear();
        source.RunParallel(job);
        Build();
    }

    public void Add(TKey key, TValue value) => added.Add(new Entry { Key = key, Value = value });

    public void Build()
    {
        Count = added.Count;
        if (entries.Length < Count)
        {
            entries = new Entry[Count * 2];
            starts = new int[(int)BitOperations.RoundUpToPowerOf2((uint)Count * 2) + 1];
        }
        Array.Clear(starts);
        foreach (ref var entry in added)
            starts[Slot(entry.Key) + 1]++;
        var end = 0;
        foreach (ref var start in starts.AsSpan(1))
        {
            var count = start;
            start = end;
            end += count;
        }
        // During this loop, starts[slot + 1] is the index for the slot's next entry. At the end it is where the next slot starts.
        foreach (ref var entry in added)
            entries[starts[Slot(entry.Key) + 1]++] = entry;
    }

    public Values this[TKey key]
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get
        {
            var slot = Slot(key);
            var start = starts[slot];
            return new Values(entries.AsSpan(start, starts[slot + 1] - start), key);
        }
    }

    /// <summary>
    /// PERF: the factor gives neighbouring slots to neighbouring cells of a spatial hash map. So the processor has them in its cache
    /// together.
    /// </summary>
    int Slot(TKey key) => (int)((uint)key.GetHashCode() * 0x996D21F5u & (uint)(starts.Length - 2));

    public ref struct Values
    {
        readonly ReadOnlySpan<Entry> slot;
        readonly TKey key;
        int i = -1;

        internal Values(ReadOnlySpan<Entry> slot, TKey key)
        {
            this.slot = slot;
            this.key = key;
        }

        public readonly Values GetEnumerator() => this;

        public readonly ref readonly TValue Current => ref slot[i].Value;

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        public bool MoveNext()
        {
            while (++i < slot.Length)
                if (slot[i].Key.Equals(key))
                    return true;
            return false;
        }
    }
}
