using System.Numerics;
using System.Runtime.CompilerServices;

namespace Streethaul.Entities;

/// <summary>
/// Up to 64 entities with the same components. A query selects some of them: <c>foreach (int i in chunk)</c> gives
/// their indices in the chunk's arrays.
/// </summary>
public readonly ref struct Chunk
{
    readonly EntityManager entities;
    readonly ChunkStore store;
    readonly ulong mask;

    internal Chunk(EntityManager entities, ChunkStore store, ulong mask)
    {
        this.entities = entities;
        this.store = store;
        this.mask = mask;
    }

    public ReadOnlySpan<Entity> Entities => store.Entities;

    public int Count => BitOperations.PopCount(mask);

    public bool Has<T>() => store.Archetype.Column(ComponentType<T>.Index) >= 0;

    /// <summary>The values of one component. Empty if the chunk's entities don't have it.</summary>
    public ReadOnlySpan<T> Read<T>()
    {
        var column = store.Archetype.Column(ComponentType<T>.Index);
        return column < 0 ? default : Unsafe.As<T[]>(store.Columns[column]);
    }

    /// <summary>Like <see cref="Read"/>, and marks the component as changed.</summary>
    public Span<T> Write<T>()
    {
        var column = store.Archetype.Column(ComponentType<T>.Index);
        if (column < 0)
            return default;
        store.Changed[column] = entities.Version;
        return Unsafe.As<T[]>(store.Columns[column]);
    }

    /// <summary>A number that grows with every system that runs. Remember it to ask <see cref="HasChanged"/> later.</summary>
    public uint Version => entities.Version;

    /// <summary>Whether the component was written after the given version, or an entity has come into the chunk since.</summary>
    public bool HasChanged<T>(uint since)
    {
        var column = store.Archetype.Column(ComponentType<T>.Index);
        return column >= 0 && store.Changed[column] > since;
    }

    /// <summary>The selected entities, one bit for each.</summary>
    public ulong Chosen => mask;

    /// <summary>
    /// Data that a system stores for the whole chunk. It is created again if another system has stored data of another type.
    /// </summary>
    public T Note<T>() where T : class, new()
    {
        if (store.Note is T known)
            return known;
        var note = new T();
        store.Note = note;
        return note;
    }

    /// <summary>Tells for which entities the component is enabled. It is enabled for none if they don't have it.</summary>
    public EnabledBits Enabled<T>() => new(store, ComponentType<T>.Index);

    /// <summary>Enables or disables the component of one entity. In a loop over many, get <see cref="Enabled"/> once before it.</summary>
    public void SetEnabled<T>(int i, bool enabled)
    {
        var bits = Enabled<T>();
        bits[i] = enabled;
    }

    public Enumerator GetEnumerator() => new(mask);

    public ref struct Enumerator(ulong mask)
    {
        ulong rest = mask;

        public int Current { get; private set; }

        public bool MoveNext()
        {
            if (rest == 0)
                return false;
            Current = BitOperations.TrailingZeroCount(rest);
            rest &= rest - 1;
            return true;
        }
    }
}

/// <summary>Reads and changes for which entities of a chunk one component is enabled.</summary>
public readonly ref struct EnabledBits
{
    readonly ref ulong bits;

    internal EnabledBits(ChunkStore chunk, int typeId)
    {
        var column = chunk.Archetype.Column(typeId);
        if (column >= 0)
            bits = ref chunk.Enabled[column];
    }

    /// <summary>
    /// Whether the component of an entity is enabled. It can be set on all threads: a job may enable a tag of an entity while another job
    /// works on that entity.
    /// </summary>
    public bool this[int i]
    {
        get => !Unsafe.IsNullRef(ref bits) && (bits >> i & 1) != 0;
        set
        {
            if ((bits >> i & 1) != 0 == value)
                return;
            if (value)
                Interlocked.Or(ref bits, 1UL << i);
            else
                Interlocked.And(ref bits, ~(1UL << i));
        }
    }
}
