using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Counts the pedestrians near nodes with a spawn limit, so that the spawner keeps to the limit.</summary>
[CreatedOnRequest]
[RunsIn<HashMapGroup>]
[RunsAfter<NpcHashMapSystem>]
public sealed class PedestrianNodeCapacitySystem : EntitySystem
{
    const float CountingRadius = 2; // metres

    Query nodes = null!;

    protected override void OnCreate()
    {
        nodes = Entities.Query().All<SpawnCapacityTag, NodeCapacityComponent, LocalTransform>().Present<NodeAvailableTag>();
        RunsOnlyWith(nodes);
        RunsOnlyWith<NpcHashMapSystem.Singleton>();
    }

    protected override void OnUpdate() =>
        nodes.RunParallel(new SpawnCapacityJob(Entities.Singleton<NpcHashMapSystem.Singleton>().NpcMultiHashMap));

    readonly struct SpawnCapacityJob(MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent> people) : IChunkJob
    {
        public void Execute(Chunk chunk)
        {
            var capacities = chunk.Write<NodeCapacityComponent>();
            var transforms = chunk.Read<LocalTransform>();
            var available = chunk.Enabled<NodeAvailableTag>();
            foreach (var i in chunk)
            {
                var count = CountNear(transforms[i].Position);
                ref var capacity = ref capacities[i];
                capacity.CurrentCount = Math.Max(0, capacity.MaxAvailableCount - count);
                available[i] = count < capacity.MaxAvailableCount;
            }
        }

        int CountNear(Vector3 node)
        {
            var count = 0;
            foreach (var key in GroundCells.Around(node))
                foreach (ref readonly var npc in people[key])
                    if (Vector3.DistanceSquared(node.Flat(), npc.Position.Flat()) < CountingRadius * CountingRadius)
                        count++;
            return count;
        }
    }
}
