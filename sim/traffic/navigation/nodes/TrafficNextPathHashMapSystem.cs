namespace Streethaul.Sim.Traffic;

/// <summary>
/// Finds the vehicles that have chosen a path as their next one, as they stood when somebody first asked in this frame. Whoever removes a
/// path needs those too that have chosen it since: <see cref="Roads.Runtime.RoadUsers"/> asks each vehicle instead.
/// </summary>
[RunsIn<HashMapGroup>(OrderFirst = true)]
public sealed class TrafficNextPathHashMapSystem : EntitySystem, IChunkJob
{
    public struct HashEntity
    {
        public Entity Entity;
    }

    /// <summary>On one entity of the world.</summary>
    public struct Singleton(TrafficNextPathHashMapSystem system)
    {
        /// <summary>By global path index, for the main thread.</summary>
        public readonly MultiMap<int, HashEntity> HashMap => system.Current();
        public readonly bool IsCreated => system is not null;
        public readonly bool IsEmpty => !IsCreated || HashMap.Count == 0;
    }

    readonly MultiMap<int, HashEntity> map = new();
    Query vehicles = null!;
    bool isOutdated = true;

    protected override void OnCreate()
    {
        vehicles = Entities.Query().All<TrafficDestinationComponent>().None<TrailerEntityTag>();
        Entities.Add(Entities.Create(), new Singleton(this));
    }

    protected override void OnUpdate() => isOutdated = true;

    /// <summary>
    /// PERF: filled when somebody asks, at most once a frame. Hardly anybody does, and
    /// filing every vehicle in every frame would cost as much as tracking it.
    /// </summary>
    MultiMap<int, HashEntity> Current()
    {
        if (!isOutdated)
            return map;
        isOutdated = false;
        map.Clear();
        vehicles.RunParallel(this);
        map.Build();
        return map;
    }

    public void Execute(Chunk chunk)
    {
        var destinations = chunk.Read<TrafficDestinationComponent>();
        foreach (int i in chunk)
            if (destinations[i].NextGlobalPathIndex != -1)
                map.Add(destinations[i].NextGlobalPathIndex, new HashEntity { Entity = chunk.Entities[i] });
    }
}
