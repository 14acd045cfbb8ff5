using System.Numerics;
using System.Runtime.CompilerServices;

namespace Streethaul.Entities;

/// <summary>Work on one chunk of a query. A parallel run calls it on several threads.</summary>
public interface IChunkJob
{
    void Execute(Chunk chunk);
}

/// <summary>
/// Selects entities by their components. All: has them, and they are enabled. Any: at least one of them is enabled. None: doesn't have
/// them, or they are disabled. Off: has them, and they are disabled. Present: has them, enabled or not.
/// </summary>
public sealed class Query
{
    sealed record Match(Archetype Archetype, int[] On, int[] Off, int[] Any, int[] Changed, int[] Valued);

    readonly EntityManager entities;
    readonly List<ComponentType> all = [], any = [], none = [], off = [], present = [], changed = [], absent = [], valued = [];
    readonly List<WantedValue> values = [];
    readonly List<Match> matches = [];
    Match? lastFound;
    int archetypesSeen;
    uint lastRun;
    bool withTemplates;

    internal Query(EntityManager entities) => this.entities = entities;

    public Query All<T>() => All(ComponentType<T>.Instance);
    internal Query All(ComponentType type) => With(all, type);
    public Query All<T1, T2>() => With(all, ComponentType<T1>.Instance, ComponentType<T2>.Instance);
    public Query All<T1, T2, T3>() => With(all, ComponentType<T1>.Instance, ComponentType<T2>.Instance, ComponentType<T3>.Instance);
    public Query All<T1, T2, T3, T4>() => All<T1, T2>().All<T3, T4>();
    public Query Any<T1, T2>() => With(any, ComponentType<T1>.Instance, ComponentType<T2>.Instance);
    public Query Any<T1, T2, T3>() => With(any, ComponentType<T1>.Instance, ComponentType<T2>.Instance, ComponentType<T3>.Instance);
    public Query None<T>() => With(none, ComponentType<T>.Instance);
    public Query None<T1, T2>() => With(none, ComponentType<T1>.Instance, ComponentType<T2>.Instance);
    public Query None<T1, T2, T3>() => With(none, ComponentType<T1>.Instance, ComponentType<T2>.Instance, ComponentType<T3>.Instance);
    public Query None<T1, T2, T3, T4>() => None<T1, T2>().None<T3, T4>();
    public Query Off<T>() => With(off, ComponentType<T>.Instance);
    public Query Off<T1, T2>() => With(off, ComponentType<T1>.Instance, ComponentType<T2>.Instance);
    public Query Present<T>() => With(present, ComponentType<T>.Instance);
    public Query Present<T1, T2>() => With(present, ComponentType<T1>.Instance, ComponentType<T2>.Instance);

    /// <summary>Selects entities without the component. <see cref="None{T}"/> also selects those whose component is disabled.</summary>
    public Query Absent<T>() => With(absent, ComponentType<T>.Instance);

    /// <summary>Selects only entities whose component equals the value. A second call replaces the value.</summary>
    public Query Valued<T>(T value) where T : notnull
    {
        var type = ComponentType<T>.Instance;
        var known = valued.IndexOf(type);
        if (known >= 0)
        {
            ((WantedValue<T>)values[known]).Value = value;
            return this;
        }
        ThrowAfterUse();
        valued.Add(type);
        values.Add(new WantedValue<T> { Value = value });
        return With(present, type);
    }

    /// <summary>Selects only chunks in which the component was written since this query last ran.</summary>
    public Query Changed<T>() => With(changed, ComponentType<T>.Instance);

    public Query WithTemplates()
    {
        ThrowAfterUse();
        withTemplates = true;
        return this;
    }

    ComponentType? FirstType => all.Concat(present).FirstOrDefault();

    /// <summary>The required components that no entity has ever had.</summary>
    internal IEnumerable<ComponentType> Unknown =>
        all.Concat(present).Where(type => !entities.Archetypes.Any(archetype => archetype.Has(type)));

    public bool IsEmpty
    {
        get
        {
            // PERF: every system asks this in every frame. Mostly, the archetype in which an entity was found last time still has one.
            if (lastFound is not null && HasAny(lastFound))
                return false;
            foreach (var match in Matches())
                if (HasAny(match))
                {
                    lastFound = match;
                    return false;
                }
            return true;
        }
    }

    bool HasAny(Match match)
    {
        foreach (var chunk in match.Archetype.Chunks)
            if (Mask(match, chunk) != 0)
                return true;
        return false;
    }

    public int Count
    {
        get
        {
            var count = 0;
            foreach (var match in Matches())
                foreach (var chunk in match.Archetype.Chunks)
                    count += BitOperations.PopCount(Mask(match, chunk));
            return count;
        }
    }

    public Entity Single()
    {
        var single = Entity.Null;
        foreach (var match in Matches())
            foreach (var chunk in match.Archetype.Chunks)
            {
                var mask = Mask(match, chunk);
                if (mask == 0)
                    continue;
                if (single != Entity.Null || BitOperations.PopCount(mask) > 1)
                    throw new InvalidOperationException($"Several entities have {FirstType}.");
                single = chunk.Entities[BitOperations.TrailingZeroCount(mask)];
            }
        return single != Entity.Null ? single : throw new InvalidOperationException($"No entity has {FirstType}.");
    }

    /// <summary>Returns any entity that matches, but always the same one. Throws if there is none.</summary>
    public Entity First()
    {
        foreach (var match in Matches())
            foreach (var chunk in match.Archetype.Chunks)
            {
                var mask = Mask(match, chunk);
                if (mask != 0)
                    return chunk.Entities[BitOperations.TrailingZeroCount(mask)];
            }
        throw new InvalidOperationException($"No entity has {FirstType}.");
    }

    public Entity[] ToArray()
    {
        var result = new List<Entity>();
        CopyTo(result);
        return [.. result];
    }

    /// <summary>Replaces the list's content by the entities that match now. They may then be changed while the list is iterated.</summary>
    public void CopyTo(List<Entity> list)
    {
        list.Clear();
        foreach (var chunk in this)
            foreach (var i in chunk)
                list.Add(chunk.Entities[i]);
    }

    /// <summary>Enables or disables a component of all entities that match now, even if they don't match any longer afterwards.</summary>
    public void SetEnabled<T>(bool enabled)
    {
        foreach (var chunk in this)
        {
            var bits = chunk.Enabled<T>();
            foreach (var i in chunk)
                bits[i] = enabled;
        }
    }

    /// <summary>Reads the chunks on the calling thread.</summary>
    public Enumerator GetEnumerator() => new(this);

    /// <summary>Runs the job on all chunks, possibly on several threads, and returns when all are done.</summary>
    public void RunParallel<TJob>(TJob job) where TJob : IChunkJob => Run(LoopOf(job));

    /// <summary>
    /// Lets a worker run the job on all chunks, and returns at once. A short job is done before this method returns. Systems after the
    /// physics solver can use the results. Until then, nothing may write what the job reads, or use what it writes, and the job must not
    /// use a command buffer.
    /// </summary>
    public void RunBesidePhysics<TJob>(TJob job) where TJob : IChunkJob
    {
        const int worthWorker = 8; // chunks; waking a worker for fewer costs more than it saves
        ChunkLoop loop = LoopOf(job);
        if (loop.Count < worthWorker || entities.LoopLoad.IsShared || Environment.ProcessorCount == 1)
            Run(loop);
        else
            entities.BesidePhysics.Start(loop);
    }

    void Run(ChunkLoop loop)
    {
        entities.Loops++;
        try
        {
            entities.LoopLoad.Run(loop, loop.Count);
        }
        finally
        {
            entities.Loops--;
            loop.Return();
        }
    }

    ChunkLoop<TJob> LoopOf<TJob>(TJob job) where TJob : IChunkJob
    {
        var loop = ChunkLoop<TJob>.Take();
        loop.Job = job;
        Fill(loop);
        return loop;
    }

    void Fill(ChunkLoop loop)
    {
        loop.Entities = entities;
        var since = BeginRun();
        foreach (var match in Matches())
            foreach (var chunk in match.Archetype.Chunks)
            {
                var mask = FilteredMask(match, chunk, since);
                if (mask != 0)
                    loop.Chunks.Add((chunk, mask));
            }
    }

    Query With(List<ComponentType> list, params ReadOnlySpan<ComponentType> types)
    {
        ThrowAfterUse();
        list.AddRange(types);
        return this;
    }

    /// <summary>Each archetype is checked only once, so a condition that is added later would miss those that already exist.</summary>
    void ThrowAfterUse()
    {
        if (archetypesSeen > 0)
            throw new InvalidOperationException("A query can't be extended once it has been used.");
    }

    uint BeginRun()
    {
        var since = lastRun;
        lastRun = entities.Version;
        return since;
    }

    List<Match> Matches()
    {
        // The threads of a loop may all be the first to ask. No archetype is added during a loop.
        if (Volatile.Read(ref archetypesSeen) < entities.Archetypes.Count)
            lock (matches)
                MatchNewArchetypes();
        return matches;
    }

    void MatchNewArchetypes()
    {
        var count = entities.Archetypes.Count;
        for (var i = archetypesSeen; i < count; i++)
        {
            var archetype = entities.Archetypes[i];
            if (IsAskedFor(archetype))
                matches.Add(new Match(archetype, Columns(archetype, all), Columns(archetype, [.. off, .. none]),
                    Columns(archetype, any), Columns(archetype, changed), Columns(archetype, valued)));
        }
        Volatile.Write(ref archetypesSeen, count);
    }

    /// <summary>Whether the query asks for entities with these components.</summary>
    bool IsAskedFor(Archetype archetype) =>
        archetype.HasAll(all)
        && archetype.HasAll(off)
        && archetype.HasAll(present)
        && !archetype.HasAny(absent)
        && (any.Count == 0 || archetype.HasAny(any))
        && (withTemplates || !archetype.Has(ComponentType.Of<EntityTemplate>()))
        && !archetype.Has(ComponentType.Of<Disabled>());

    static int[] Columns(Archetype archetype, List<ComponentType> types) =>
        types.Count == 0 ? [] : [.. types.Select(type => archetype.Column(type.Id)).Where(static column => column >= 0)];

    ulong Mask(Match match, ChunkStore chunk)
    {
        var mask = chunk.Occupied;
        foreach (var column in match.On)
            mask &= chunk.Enabled[column];
        foreach (var column in match.Off)
            mask &= ~chunk.Enabled[column];
        if (match.Any.Length > 0)
        {
            ulong anyOn = 0;
            foreach (var column in match.Any)
                anyOn |= chunk.Enabled[column];
            mask &= anyOn;
        }
        for (var i = 0; i < match.Valued.Length && mask != 0; i++)
            mask = WithValue(chunk, match.Valued[i], i, mask);
        return mask;
    }

    ulong WithValue(ChunkStore chunk, int column, int value, ulong mask)
    {
        for (var rest = mask; rest != 0; rest &= rest - 1)
        {
            var row = BitOperations.TrailingZeroCount(rest);
            if (!values[value].Is(chunk.Columns[column], row))
                mask &= ~(1UL << row);
        }
        return mask;
    }

    ulong FilteredMask(Match match, ChunkStore chunk, uint since)
    {
        var changed = match.Changed.Length == 0;
        foreach (var column in match.Changed)
            changed |= chunk.Changed[column] > since;
        return changed ? Mask(match, chunk) : 0;
    }

    public ref struct Enumerator
    {
        readonly Query query;
        readonly List<Match> matches;
        readonly uint since;
        int match, chunk;

        internal Enumerator(Query query)
        {
            this.query = query;
            matches = query.Matches();
            since = query.BeginRun();
            chunk = -1;
            query.entities.Loops++;
        }

        public Chunk Current { get; private set; }

        public bool MoveNext()
        {
            for (; match < matches.Count; match++, chunk = -1)
            {
                var chunks = matches[match].Archetype.Chunks;
                while (++chunk < chunks.Length)
                {
                    var mask = query.FilteredMask(matches[match], chunks[chunk], since);
                    if (mask == 0)
                        continue;
                    Current = new Chunk(query.entities, chunks[chunk], mask);
                    return true;
                }
            }
            return false;
        }

        public readonly void Dispose() => query.entities.Loops--;
    }

    abstract class WantedValue
    {
        internal abstract bool Is(Array column, int row);
    }

    sealed class WantedValue<T> : WantedValue
    {
        internal required T Value;

        internal override bool Is(Array column, int row) => EqualityComparer<T>.Default.Equals(Unsafe.As<T[]>(column)[row], Value);
    }
}

/// <summary>A job with the chunks on which it runs.</summary>
abstract class ChunkLoop : IParallelWork
{
    internal readonly List<(ChunkStore Store, ulong Mask)> Chunks = [];
    internal EntityManager Entities = null!;

    internal int Count => Chunks.Count;
    public abstract void Execute(int index);
    internal abstract void Return();
}

sealed class ChunkLoop<TJob> : ChunkLoop where TJob : IChunkJob
{
    static ChunkLoop<TJob>? spare;
    internal TJob Job = default!;

    internal static ChunkLoop<TJob> Take() => Interlocked.Exchange(ref spare, null) ?? new ChunkLoop<TJob>();

    internal override void Return()
    {
        Chunks.Clear();
        Job = default!;
        Entities = null!;
        spare = this;
    }

    public override void Execute(int index)
    {
        var (store, mask) = Chunks[index];
        Job.Execute(new Chunk(Entities, store, mask));
    }
}
