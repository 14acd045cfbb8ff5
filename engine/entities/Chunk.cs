using System.Numerics;

namespace Streethaul.Entities;

/// <summary>Up to 64 entities with the same components, of which a query chose some:
/// <c>foreach (int i in chunk)</c> walks the places of the chosen ones in the chunk's arrays.</summary>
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

    /// <summary>The components of the chunk; empty if its entities do not have the component.</summary>
    public ReadOnlySpan<T> Read<T>()
    {
        int column = store.Archetype.Column(ComponentType<T>.Index);
        return column < 0 ? default : ComponentType<T>.Column(store.Columns[column]);
    }

    /// <summary>As <see cref="Read"/>, and marks the component as changed.</summary>
    public Span<T> Write<T>()
    {
        int column = store.Archetype.Column(ComponentType<T>.Index);
        if (column < 0)
            return default;
        store.Changed[column] = entities.Version;
        return ComponentType<T>.Column(store.Columns[column]);
    }

    /// <summary>Counts on with every system that runs. Two looks at a chunk tell by it what was written between them.</summary>
    public uint Version => entities.Version;

    /// <summary>Whether somebody wrote the component, or entities came or went, after that version.</summary>
    public bool HasChanged<T>(uint since)
    {
        int column = store.Archetype.Column(ComponentType<T>.Index);
        return column >= 0 && store.Changed[column] > since;
    }

    /// <summary>The chosen entities, as bits.</summary>
    public ulong Chosen => mask;

    /// <summary>What a system remembers of the chunk as a whole. It begins anew when another system has left a note of its own.</summary>
    public T Note<T>() where T : class, new() => store.Note as T ?? (T)(store.Note = new T());

    /// <summary>Which entities of the chunk have the component enabled; none if they do not have it.</summary>
    public EnabledBits Enabled<T>() => new(store, ComponentType<T>.Index);

    /// <summary>Enables or disables the component of one entity. For many entities, take <see cref="Enabled"/> once before the loop.</summary>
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

/// <summary>The enabled state of one component for the entities of a chunk.</summary>
public readonly ref struct EnabledBits
{
    readonly ref ulong bits;

    internal EnabledBits(ChunkStore chunk, int typeId)
    {
        int column = chunk.Archetype.Column(typeId);
        if (column >= 0)
            bits = ref chunk.Enabled[column];
    }

    /// <summary>Safe on every thread: jobs may raise a tag of an entity that another job is working on.</summary>
    public bool this[int i]
    {
        get => !System.Runtime.CompilerServices.Unsafe.IsNullRef(ref bits) && (bits >> i & 1) != 0;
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
