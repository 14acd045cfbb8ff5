namespace Streethaul.Sim.Traffic;

/// <summary>
/// Finds the vehicles that have chosen a path as their next one. The result is a snapshot from the first query in a frame, so code that
/// removes paths can't use it: <see cref="Roads.Runtime.RoadUsers"/> checks each vehicle instead.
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
        /// <summary>Vehicles by global path index. For the main thread only.</summary>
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
    /// PERF: filled on the first query of a frame. Queries are rare, and sorting all vehicles in every frame would take as long as
    /// <see cref="TrafficTargetSystem"/>, which follows them along their paths.
    /// </summary>
    MultiMap<int, HashEntity> Current()
    {
        if (!isOutdated)
            return map;
        isOutdated = false;
        map.Refill(vehicles, this);
        return map;
    }

    public void Execute(Chunk chunk)
    {
        var destinations = chunk.Read<TrafficDestinationComponent>();
        foreach (var i in chunk)
            if (destinations[i].NextGlobalPathIndex != -1)
                map.Add(destinations[i].NextGlobalPathIndex, new HashEntity { Entity = chunk.Entities[i] });
    }
}
