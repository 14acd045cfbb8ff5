using System.Runtime.InteropServices;

namespace Streethaul.Entities;

/// <summary>
/// Several values per key, rebuilt every frame: jobs add entries side by side, <see cref="Build"/> links them,
/// then any thread may look keys up. The values of a key come in the order of <see cref="ParallelList{T}"/>.
/// </summary>
public sealed class MultiMap<TKey, TValue> where TKey : struct, IEquatable<TKey>
{
    struct Entry
    {
        internal TKey Key;
        internal TValue Value;
    }

    readonly ParallelList<Entry> added = new();
    Entry[] entries = [];
    int[] next = [];
    int[] heads = [-1];
    int count;

    public int Count => count;

    /// <summary>Starts anew; look-ups go on with the old entries until <see cref="Build"/>.</summary>
    public void Clear() => added.Clear();

    public void Add(TKey key, TValue value) => added.Add(new Entry { Key = key, Value = value });

    public void Build()
    {
        count = added.Count;
        if (entries.Length < count)
        {
            entries = new Entry[count * 2];
            next = new int[count * 2];
            heads = new int[(int)System.Numerics.BitOperations.RoundUpToPowerOf2((uint)count * 2)];
        }
        heads.AsSpan().Fill(-1);
        int i = 0;
        foreach (ref Entry entry in added)
            entries[i++] = entry;
        // Linked from the last to the first, so that a key's first entry comes first.
        while (--i >= 0)
        {
            ref int head = ref heads[Slot(entries[i].Key)];
            next[i] = head;
            head = i;
        }
    }

    public Values this[TKey key] => new(this, key);

    int Slot(TKey key) => (int)((uint)key.GetHashCode() * 0x9E3779B9u >> 7 & (uint)(heads.Length - 1));

    public ref struct Values(MultiMap<TKey, TValue> map, TKey key)
    {
        int i = -2;

        public readonly Values GetEnumerator() => this;

        public readonly ref readonly TValue Current => ref map.entries[i].Value;

        public bool MoveNext()
        {
            i = i == -2 ? map.heads[map.Slot(key)] : map.next[i];
            while (i >= 0 && !map.entries[i].Key.Equals(key))
                i = map.next[i];
            return i >= 0;
        }
    }
}
