using System.Runtime.InteropServices;

namespace Streethaul.Entities;

/// <summary>
/// The storage of up to 64 entities with the same components: one array for each component, and one bit for each entity that
/// tells whether the component is enabled.
/// </summary>
sealed class ChunkStore(Archetype archetype, int capacity)
{
    internal const int MaxCapacity = 64;

    internal readonly Archetype Archetype = archetype;
    internal readonly Entity[] Entities = new Entity[capacity];
    internal readonly Array[] Columns = [.. archetype.Types.Select(type => type.NewColumn(capacity))];
    internal readonly ulong[] Enabled = new ulong[archetype.Types.Length];
    internal readonly uint[] Changed = new uint[archetype.Types.Length];
    internal int Count;
    internal object? Note;

    internal bool IsFull => Count == Entities.Length;

    internal ulong Occupied => Count == MaxCapacity ? ulong.MaxValue : (1UL << Count) - 1;
}

/// <summary>A set of component types, with the chunks of all entities that have exactly this set.</summary>
sealed class Archetype
{
    /// <summary>
    /// How many entities the first chunk holds. Most archetypes never have more: many belong to a single entity, or only to entities that
    /// are still receiving their components.
    /// </summary>
    const int FirstCapacity = 4;

    internal readonly ComponentType[] Types;
    readonly List<ChunkStore> chunks = [];
    readonly short[] columns = new short[ComponentType.MaxCount];

    /// <summary>
    /// For each type, the archetype to which an entity moves when it gets a component of this type, or loses the one that it has.
    /// </summary>
    internal readonly Dictionary<ComponentType, Archetype> Toggled = [];

    /// <summary>The archetype of an entity after it has been destroyed: it keeps only the components for cleaning up.</summary>
    internal Archetype? Remains;

    /// <summary>The archetype of copies, if this one belongs to a template.</summary>
    internal Archetype? Instance;

    internal Archetype(ComponentType[] types)
    {
        Types = types;
        Array.Fill(columns, (short)-1);
        for (var i = 0; i < types.Length; i++)
            columns[types[i].Id] = (short)i;
    }

    /// <summary>The index of the type's array in every chunk, or -1.</summary>
    internal int Column(int typeId) => columns[typeId];

    internal bool Has(ComponentType type) => columns[type.Id] >= 0;

    // PERF: loops are faster here than delegates. A city has hundreds of archetypes, and each query of each system checks them all.
    internal bool HasAll(List<ComponentType> types)
    {
        foreach (var type in types)
            if (!Has(type))
                return false;
        return true;
    }

    internal bool HasAny(List<ComponentType> types)
    {
        foreach (var type in types)
            if (Has(type))
                return true;
        return false;
    }

    int used;

    /// <summary>The chunks that contain entities. All are full except the last.</summary>
    internal ReadOnlySpan<ChunkStore> Chunks => CollectionsMarshal.AsSpan(chunks)[..used];

    /// <summary>Returns a chunk with room for one more entity.</summary>
    internal ChunkStore Open()
    {
        if (used > 0 && !chunks[used - 1].IsFull)
            return chunks[used - 1];
        if (used == chunks.Count)
            chunks.Add(new ChunkStore(this, used == 0 ? FirstCapacity : ChunkStore.MaxCapacity));
        return chunks[used++];
    }

    /// <summary>Takes the last chunk out of <see cref="Chunks"/> if it is empty, but keeps it for later entities.</summary>
    internal void Trim()
    {
        if (chunks[used - 1].Count == 0)
            used--;
    }
}
