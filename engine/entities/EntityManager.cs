using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Streethaul.Entities;

/// <summary>
/// All entities of a world. Jobs may read and write components through it. Creating and destroying entities, and adding and removing
/// components, isn't allowed while a query is being read: record such changes in an <see cref="EntityCommandBuffer"/>.
/// </summary>
/// <remarks>
/// PERF: the runtime compiles a generic method for each of a city's hundreds of component types. So most of them only call another method
/// that takes the type as an argument.
/// </remarks>
public sealed class EntityManager
{
    record struct Slot(ChunkStore? Chunk, int Row, int Version);

    readonly Archetype empty = new([]);
    readonly Stack<Entity> free = new();
    readonly EntityMap map = new();

    /// <summary>Queries for singletons, by the id of their component type.</summary>
    readonly Query?[] singletons = new Query?[ComponentType.MaxCount];
    Slot[] slots = new Slot[1024];
    int lastIndex;

    /// <summary>
    /// The version of this world's first entities. It differs from world to world, so that an old handle never
    /// refers to an entity of a later world.
    /// </summary>
    readonly int firstVersion = (Interlocked.Increment(ref worlds) & 0x7FF) << 20 | 1;
    static int worlds;

    public EntityManager() => Archetypes = [empty];

    internal List<Archetype> Archetypes { get; }

    /// <summary>A number that grows with every system that runs. Each write stores it in the chunk, to tell what has changed.</summary>
    internal uint Version = 1;

    /// <summary>The number of loops over queries that are running.</summary>
    internal int Loops;

    public LoopLoad LoopLoad { get; } = new();

    /// <summary>Changes to entities wait for this loop, so that none is moved while it runs.</summary>
    internal LoopBesidePhysics BesidePhysics { get; } = new();

    public Query Query() => new(this);

    /// <summary>
    /// Reserves memory for this many entities. Otherwise the memory grows while entities are created, which
    /// takes milliseconds each time in a city.
    /// </summary>
    public void EnsureCapacity(int entities)
    {
        if (entities > slots.Length)
            Array.Resize(ref slots, entities);
        lock (free)
            free.EnsureCapacity(entities);
    }

    public bool Exists(Entity entity) =>
        (uint)entity.Index < (uint)slots.Length
        && slots[entity.Index].Version == entity.Version && slots[entity.Index].Chunk != null;

    public Entity Create(params ReadOnlySpan<ComponentType> types)
    {
        var entity = Reserve();
        Place(entity, types);
        return entity;
    }

    /// <summary>
    /// Copies an entity with all its components, together with the entities in its <see cref="Companion"/> buffer.
    /// References among them refer to the copies.
    /// </summary>
    public Entity Instantiate(Entity template)
    {
        var entity = Reserve();
        Instantiate(template, entity);
        return entity;
    }

    /// <summary>
    /// Copies all entities of another world. Returns the copy for each original. References among them refer to the copies, as do those to
    /// entities in <paramref name="known"/>, the result of an earlier call. All other references become null.
    /// </summary>
    public Dictionary<Entity, Entity> CopyFrom(EntityManager other, IReadOnlyDictionary<Entity, Entity>? known = null) =>
        CopyFrom(other, other.All(), known);

    /// <summary>Copies some entities of another world, like the other overload.</summary>
    public Dictionary<Entity, Entity> CopyFrom(
        EntityManager other,
        IReadOnlyList<Entity> some,
        IReadOnlyDictionary<Entity, Entity>? known = null)
    {
        map.Clear();
        map.DropsUnknown = true;
        map.Known = known;
        foreach (var entity in some)
            map.Copies.Add(entity, Reserve());
        Archetype? from = null, own = null;
        foreach (var entity in some)
        {
            var (chunk, row) = other.Locate(entity);
            if (chunk.Archetype != from)
            {
                from = chunk.Archetype;
                own = Find(from.Types);
            }
            Copy(chunk, row, map.Copies[entity], own!);
        }
        return new Dictionary<Entity, Entity>(map.Copies);
    }

    /// <summary>Destroys an entity together with the entities in its <see cref="Companion"/> buffer.</summary>
    public void Destroy(Entity entity)
    {
        if (!Exists(entity))
            return;
        if (TryRead<DynamicBuffer<Companion>>(entity, out var group))
            foreach (var member in group)
                if (member.Value != entity)
                    Destroy(member.Value);

        var archetype = slots[entity.Index].Chunk!.Archetype;
        archetype.Remains ??= Find(archetype.Types.Where(static type => type.IsCleanup));
        if (archetype.Remains != empty)
            Move(entity, archetype.Remains);
        else
            Free(entity);
    }

    public bool Has<T>(Entity entity) => Has(entity, ComponentType<T>.Instance);

    public bool Has(Entity entity, ComponentType type) => Exists(entity) && slots[entity.Index].Chunk!.Archetype.Has(type);

    public ref readonly T Read<T>(Entity entity) =>
        ref Element<T>(Column(entity, ComponentType<T>.Instance, write: false, out var row), row);

    /// <summary>Like <see cref="Read"/>, and marks the component as changed.</summary>
    public ref T Write<T>(Entity entity) =>
        ref Element<T>(Column(entity, ComponentType<T>.Instance, write: true, out var row), row);

    public bool TryRead<T>(Entity entity, [MaybeNullWhen(false)] out T value)
    {
        // PERF: calling Has and Read would find the entity three times. Every car reads nodes and lights with this method in each frame.
        if (Exists(entity))
        {
            ref readonly var slot = ref slots[entity.Index];
            var column = slot.Chunk!.Archetype.Column(ComponentType<T>.Index);
            if (column >= 0)
            {
                value = Element<T>(slot.Chunk.Columns[column], slot.Row);
                return true;
            }
        }
        value = default;
        return false;
    }

    /// <summary>Fetches a component that will be read soon.</summary>
    public void Prefetch<T>(Entity entity)
    {
        if (!Exists(entity))
            return;
        ref readonly var slot = ref slots[entity.Index];
        var column = slot.Chunk!.Archetype.Column(ComponentType<T>.Index);
        if (column >= 0)
            ProcessorCache.Prefetch(in Element<T>(slot.Chunk.Columns[column], slot.Row));
    }

    /// <summary>
    /// PERF: doesn't check the row, which an entity always has. The array's length lies elsewhere in the memory than most elements.
    /// </summary>
    static ref T Element<T>(Array column, int row) =>
        ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(Unsafe.As<T[]>(column)), row);

    public DynamicBuffer<T> Buffer<T>(Entity entity) => Write<DynamicBuffer<T>>(entity);

    /// <summary>Adds a component with its default value. If the entity already has it, nothing changes.</summary>
    public void Add<T>(Entity entity) => Add(entity, ComponentType<T>.Instance);

    internal void Add(Entity entity, ComponentType type) => Add(entity, [type]);

    /// <summary>Adds a component, or sets its value if the entity already has it.</summary>
    public void Add<T>(Entity entity, T value)
    {
        AddWithoutValue(entity, ComponentType<T>.Instance);
        Write<T>(entity) = value;
    }

    void AddWithoutValue(Entity entity, ComponentType type)
    {
        if (!Has(entity, type))
            Move(entity, Toggle(Locate(entity).Chunk.Archetype, type));
    }

    /// <summary>Adds all these components. Without this overload, the array itself would be added as a component.</summary>
    public void Add(Entity entity, ComponentType[] types) => Add(entity, new ReadOnlySpan<ComponentType>(types));

    /// <summary>Adds all components that the entity lacks, which moves its data only once.</summary>
    public void Add(Entity entity, params ReadOnlySpan<ComponentType> types)
    {
        var from = Locate(entity).Chunk.Archetype;
        var to = from;
        foreach (var type in types)
            if (!to.Has(type))
                to = Toggle(to, type);
        if (to == from)
            return;
        Move(entity, to);
        var (chunk, row) = Locate(entity);
        foreach (var type in types)
            if (!from.Has(type))
                type.Begin(chunk.Columns[to.Column(type.Id)], row);
    }

    public void Remove<T>(Entity entity) => Remove(entity, ComponentType<T>.Instance);

    public void Remove(Entity entity, ComponentType type)
    {
        var from = Locate(entity).Chunk.Archetype;
        if (!from.Has(type))
            return;
        if (type.IsCleanup && from.Types.Length == 1)
            Free(entity);
        else
            Move(entity, Toggle(from, type));
    }

    /// <summary>All entities of the world, including templates and disabled ones.</summary>
    public List<Entity> All()
    {
        var all = new List<Entity>();
        foreach (var archetype in Archetypes)
            foreach (var chunk in archetype.Chunks)
                all.AddRange(chunk.Entities.AsSpan(0, chunk.Count));
        return all;
    }

    /// <summary>The component types of an entity.</summary>
    public IReadOnlyList<ComponentType> TypesOf(Entity entity) => Locate(entity).Chunk.Archetype.Types;

    public bool IsEnabled<T>(Entity entity) => IsEnabled(entity, ComponentType<T>.Instance);

    bool IsEnabled(Entity entity, ComponentType type)
    {
        if (!Has(entity, type))
            return false;
        var slot = slots[entity.Index];
        return new EnabledBits(slot.Chunk!, type.Id)[slot.Row];
    }

    public void SetEnabled<T>(Entity entity, bool enabled) => SetEnabled(entity, ComponentType<T>.Instance, enabled);

    internal void SetEnabled(Entity entity, ComponentType type, bool enabled)
    {
        var (chunk, row) = Locate(entity);
        if (!chunk.Archetype.Has(type))
            throw new ArgumentException($"{entity} has no {type} to enable or disable.");
        var bits = new EnabledBits(chunk, type.Id);
        bits[row] = enabled;
    }

    /// <summary>The component that exactly one entity has. Throws if there is none or several.</summary>
    public ref T Singleton<T>()
    {
        var type = ComponentType<T>.Instance;
        return ref Unsafe.As<T[]>(Column(SingletonQuery(type).Single(), type, write: false, out var row))[row];
    }

    /// <summary>Finds the component that one entity has. Returns false if there is none.</summary>
    public bool TryGetSingleton<T>(out T? singleton)
    {
        var found = HasSingleton<T>();
        singleton = found ? Singleton<T>() : default;
        return found;
    }

    public bool HasSingleton<T>() => !SingletonQuery(ComponentType<T>.Instance).IsEmpty;

    Query SingletonQuery(ComponentType type) => singletons[type.Id] ??= Query().All(type);

    /// <summary>
    /// Returns the handle of a future entity, which <see cref="Place"/> or
    /// <see cref="Instantiate(Entity, Entity)"/> creates later. Safe on all threads.
    /// </summary>
    internal Entity Reserve()
    {
        lock (free)
            return free.TryPop(out var entity) ? entity : new Entity(++lastIndex, firstVersion);
    }

    internal void Place(Entity entity, ReadOnlySpan<ComponentType> types)
    {
        var archetype = empty;
        foreach (var type in types)
            if (!archetype.Has(type))
                archetype = Toggle(archetype, type);
        var (chunk, row) = Append(entity, archetype);
        for (var i = 0; i < archetype.Types.Length; i++)
            archetype.Types[i].Begin(chunk.Columns[i], row);
    }

    internal void Instantiate(Entity template, Entity entity)
    {
        map.Clear();
        map.Copies[template] = entity;
        if (TryRead<DynamicBuffer<Companion>>(template, out var group))
            foreach (var member in group)
                if (member.Value != template && Exists(member.Value))
                    map.Copies[member.Value] = Reserve();
        foreach (var (from, to) in map.Copies)
        {
            var (chunk, row) = Locate(from);
            Copy(chunk, row, to, chunk.Archetype.Instance ??= Find(chunk.Archetype.Types.Where(IsCopied)));
        }
    }

    /// <summary>Whether copies get the component. A copy isn't a template, and there is nothing yet to clean up after it.</summary>
    static bool IsCopied(ComponentType type) => !type.IsCleanup && type != ComponentType.Of<EntityTemplate>();

    void Copy(ChunkStore from, int fromRow, Entity entity, Archetype archetype)
    {
        var (to, toRow) = Append(entity, archetype);
        for (var i = 0; i < archetype.Types.Length; i++)
        {
            var column = from.Archetype.Column(archetype.Types[i].Id);
            archetype.Types[i].Clone(from.Columns[column], fromRow, to.Columns[i], toRow, map);
            CopyBit(from.Enabled[column], fromRow, ref to.Enabled[i], toRow);
        }
    }

    /// <summary>The array that holds the entity's component, and the component's index in it.</summary>
    Array Column(Entity entity, ComponentType type, bool write, out int row)
    {
        (var chunk, row) = Locate(entity);
        var column = chunk.Archetype.Column(type.Id);
        if (column < 0)
            throw new ArgumentException($"{entity} has no {type}.");
        if (write)
            chunk.Changed[column] = Version;
        return chunk.Columns[column];
    }

    (ChunkStore Chunk, int Row) Locate(Entity entity)
    {
        if (!Exists(entity))
            throw new ArgumentException($"{entity} does not exist.");
        var slot = slots[entity.Index];
        return (slot.Chunk!, slot.Row);
    }

    (ChunkStore Chunk, int Row) Append(Entity entity, Archetype archetype)
    {
        ThrowInLoops();
        var chunk = archetype.Open();
        var row = chunk.Count++;
        chunk.Entities[row] = entity;
        foreach (ref var enabled in chunk.Enabled.AsSpan())
            enabled |= 1UL << row;
        chunk.Changed.AsSpan().Fill(Version);
        if (entity.Index >= slots.Length)
            EnsureCapacity(Math.Max(entity.Index + 1, slots.Length * 2));
        slots[entity.Index] = new Slot(chunk, row, entity.Version);
        return (chunk, row);
    }

    void Move(Entity entity, Archetype archetype)
    {
        var (from, fromRow) = Locate(entity);
        var (to, toRow) = Append(entity, archetype);
        for (var i = 0; i < archetype.Types.Length; i++)
        {
            var column = from.Archetype.Column(archetype.Types[i].Id);
            if (column < 0)
                continue;
            archetype.Types[i].Copy(from.Columns[column], fromRow, to.Columns[i], toRow);
            CopyBit(from.Enabled[column], fromRow, ref to.Enabled[i], toRow);
        }
        FillGap(from, fromRow);
    }

    void Free(Entity entity)
    {
        ThrowInLoops();
        var slot = slots[entity.Index];
        FillGap(slot.Chunk!, slot.Row);
        slots[entity.Index] = new Slot(null, 0, entity.Version + 1);
        lock (free)
            free.Push(new Entity(entity.Index, entity.Version + 1));
    }

    /// <summary>Fills a free row with the last entity of the archetype, so that there are no gaps.</summary>
    void FillGap(ChunkStore chunk, int row)
    {
        var archetype = chunk.Archetype;
        var last = archetype.Chunks[^1];
        var lastRow = --last.Count;
        var moves = last != chunk || lastRow != row;
        for (var i = 0; i < archetype.Types.Length; i++)
        {
            if (moves)
            {
                archetype.Types[i].Copy(last.Columns[i], lastRow, chunk.Columns[i], row);
                CopyBit(last.Enabled[i], lastRow, ref chunk.Enabled[i], row);
                chunk.Changed[i] = Version;
            }
            archetype.Types[i].Clear(last.Columns[i], lastRow);
        }
        if (moves)
        {
            var moved = chunk.Entities[row] = last.Entities[lastRow];
            slots[moved.Index] = new Slot(chunk, row, moved.Version);
        }
        archetype.Trim();
    }

    static void CopyBit(ulong from, int fromRow, ref ulong to, int toRow) =>
        to = to & ~(1UL << toRow) | (from >> fromRow & 1) << toRow;

    Archetype Toggle(Archetype archetype, ComponentType type)
    {
        if (!archetype.Toggled.TryGetValue(type, out var toggled))
            archetype.Toggled[type] = toggled = Find(archetype.Has(type)
                ? archetype.Types.Except([type])
                : archetype.Types.Append(type));
        return toggled;
    }

    Archetype Find(IEnumerable<ComponentType> types)
    {
        ComponentType[] sorted = [.. types.OrderBy(type => type.Id)];
        var archetype = Archetypes.Find(other => other.Types.AsSpan().SequenceEqual(sorted));
        if (archetype != null)
            return archetype;
        // This comes before the archetype is added. Otherwise two threads could change the list at the same time.
        ThrowInLoops();
        archetype = new Archetype(sorted);
        Archetypes.Add(archetype);
        return archetype;
    }

    void ThrowInLoops()
    {
        BesidePhysics.Finish();
        if (Loops > 0)
            throw new InvalidOperationException("Entities cannot be destroyed or change their components while a query is being read.");
    }
}
