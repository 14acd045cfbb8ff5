using System.Numerics;
using System.Runtime.CompilerServices;

namespace Streethaul.Entities;

/// <summary>
/// Several values per key, rebuilt every frame: jobs add entries side by side, <see cref="Build"/> sorts them by key,
/// then any thread may look keys up. The values of a key come in the order of <see cref="ParallelList{T}"/>.
/// </summary>
public sealed class MultiMap<TKey, TValue> where TKey : struct, IEquatable<TKey>
{
    internal struct Entry
    {
        internal TKey Key;
        internal TValue Value;
    }

    readonly ParallelList<Entry> added = new();

    /// <summary>PERF: sorted by slot. With links from one entry to the next, each step of a look-up waited for the memory.</summary>
    Entry[] entries = [];

    /// <summary>Where the entries of each slot begin, and behind the last one where they end.</summary>
    int[] starts = [0, 0];

    public int Count { get; private set; }

    /// <summary>Starts anew; look-ups go on with the old entries until <see cref="Build"/>.</summary>
    public void Clear() => added.Clear();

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
        foreach (ref Entry entry in added)
            starts[Slot(entry.Key) + 1]++;
        int end = 0;
        foreach (ref int start in starts.AsSpan(1))
        {
            int count = start;
            start = end;
            end += count;
        }
        // Meanwhile starts[slot + 1] is the place of the slot's next entry. After its last one, that is where the next slot starts.
        foreach (ref Entry entry in added)
            entries[starts[Slot(entry.Key) + 1]++] = entry;
    }

    public Values this[TKey key]
    {
        get
        {
            int slot = Slot(key);
            return new Values(entries.AsSpan(starts[slot]..starts[slot + 1]), key);
        }
    }

    int Slot(TKey key) => (int)((uint)key.GetHashCode() * 0x9E3779B9u >> 7 & (uint)(starts.Length - 2));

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
