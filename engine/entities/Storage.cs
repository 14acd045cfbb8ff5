using System.Runtime.InteropServices;

namespace Streethaul.Entities;

/// <summary>Storage of up to 64 entities with the same components: one array per component, and per
/// component one word whose bits say for which entities it is enabled.</summary>
sealed class ChunkStore(Archetype archetype)
{
    internal const int Capacity = 64;

    internal readonly Archetype Archetype = archetype;
    internal readonly Entity[] Entities = new Entity[Capacity];
    internal readonly Array[] Columns = [.. archetype.Types.Select(type => type.NewColumn())];
    internal readonly ulong[] Enabled = new ulong[archetype.Types.Length];
    internal readonly uint[] Changed = new uint[archetype.Types.Length];
    internal int Count;
    internal object? Note;

    internal ulong Occupied => Count == Capacity ? ulong.MaxValue : (1UL << Count) - 1;
}

/// <summary>A set of component types and the chunks of the entities that have exactly this set.</summary>
sealed class Archetype
{
    internal readonly ComponentType[] Types;
    readonly List<ChunkStore> chunks = [];
    readonly short[] columns = new short[ComponentType.MaxCount];

    /// <summary>Per type: the archetype with that type added, or removed if this one has it.</summary>
    internal readonly Dictionary<ComponentType, Archetype> Toggled = [];

    /// <summary>What stays of an entity when it is destroyed: its clean-up components.</summary>
    internal Archetype? Remains;

    /// <summary>What an instance of a template of this kind has.</summary>
    internal Archetype? Instance;

    internal Archetype(ComponentType[] types)
    {
        Types = types;
        Array.Fill(columns, (short)-1);
        for (int i = 0; i < types.Length; i++)
            columns[types[i].Id] = (short)i;
    }

    /// <summary>Position of the type's array in every chunk, or -1.</summary>
    internal int Column(int typeId) => columns[typeId];

    internal bool Has(ComponentType type) => columns[type.Id] >= 0;

    int used;

    /// <summary>The chunks that hold entities. All are full but the last.</summary>
    internal ReadOnlySpan<ChunkStore> Chunks => CollectionsMarshal.AsSpan(chunks)[..used];

    /// <summary>The chunk that has room for one more entity.</summary>
    internal ChunkStore Open()
    {
        if (used > 0 && chunks[used - 1].Count < ChunkStore.Capacity)
            return chunks[used - 1];
        if (used == chunks.Count)
            chunks.Add(new ChunkStore(this));
        return chunks[used++];
    }

    /// <summary>Gives up the last chunk once it is empty; its arrays serve the next entities.</summary>
    internal void Trim()
    {
        if (chunks[used - 1].Count == 0)
            used--;
    }
}
