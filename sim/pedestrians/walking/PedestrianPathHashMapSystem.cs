namespace Streethaul.Sim.Pedestrians;

/// <summary>Files people by the two nodes between which they walk, in either direction.</summary>
[RunsIn<HashMapGroup>(OrderFirst = true)]
public sealed class PedestrianPathHashMapSystem : EntitySystem, IChunkJob
{
    public record struct PedestrianHashEntity(Entity Entity);

    public struct Singleton
    {
        public MultiMap<EntityPair, PedestrianHashEntity>? HashMap;

        public readonly bool IsCreated => HashMap is not null;
        public readonly bool IsEmpty => HashMap is not { Count: > 0 };
    }

    readonly MultiMap<EntityPair, PedestrianHashEntity> hashMap = new();
    Query walkers = null!;

    protected override void OnCreate()
    {
        walkers = Entities.Query().All<DestinationComponent>();
        RunsOnlyWith<PedestrianSpawnSettingsReference>();
    }

    protected override void OnStartRunning()
    {
        if (!Entities.HasSingleton<Singleton>()) Entities.Add(Entities.Create(), new Singleton { HashMap = hashMap });
    }

    protected override void OnUpdate()
    {
        hashMap.Clear();
        walkers.RunParallel(this);
        hashMap.Build();
    }

    public void Execute(Chunk chunk)
    {
        var destinations = chunk.Read<DestinationComponent>();
        foreach (int i in chunk)
            hashMap.Add(new EntityPair(destinations[i].PreviuosDestinationNode, destinations[i].DestinationNode), new PedestrianHashEntity(chunk.Entities[i]));
    }
}
