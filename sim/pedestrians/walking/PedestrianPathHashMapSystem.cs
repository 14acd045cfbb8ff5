namespace Streethaul.Sim.Pedestrians;

/// <summary>Finds pedestrians by the two nodes between which they walk, in either direction.</summary>
[RunsIn<HashMapGroup>(OrderFirst = true)]
public sealed class PedestrianPathHashMapSystem : EntitySystem, IChunkJob
{
    public record struct PedestrianHashEntity(Entity Entity);

    /// <summary>Gives access to the map. Exists once in the world.</summary>
    public readonly struct Singleton(PedestrianPathHashMapSystem system)
    {
        /// <summary>For the main thread only.</summary>
        public MultiMap<EntityPair, PedestrianHashEntity>? HashMap => system?.Current();
        public bool IsCreated => system is not null;
        public bool IsEmpty => HashMap is not { Count: > 0 };
    }

    readonly MultiMap<EntityPair, PedestrianHashEntity> hashMap = new();
    Query walkers = null!;
    bool isOutdated = true;

    protected override void OnCreate()
    {
        walkers = Entities.Query().All<DestinationComponent>();
        RunsOnlyWith<PedestrianSpawnSettingsReference>();
    }

    protected override void OnStartRunning()
    {
        if (!Entities.HasSingleton<Singleton>())
            Entities.Add(Entities.Create(), new Singleton(this));
    }

    protected override void OnUpdate() => isOutdated = true;

    /// <summary>PERF: the map is filled only when it is read, at most once a frame, because it is rarely needed.</summary>
    MultiMap<EntityPair, PedestrianHashEntity> Current()
    {
        if (!isOutdated)
            return hashMap;
        isOutdated = false;
        hashMap.Refill(walkers, this);
        return hashMap;
    }

    public void Execute(Chunk chunk)
    {
        var destinations = chunk.Read<DestinationComponent>();
        foreach (var i in chunk)
            hashMap.Add(
                new EntityPair(destinations[i].PreviuosDestinationNode, destinations[i].DestinationNode),
                new PedestrianHashEntity(chunk.Entities[i]));
    }
}
