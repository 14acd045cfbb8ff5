using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Clears cars and people off roads that go. It asks each of them where it is, so that those are found too that have come since
/// the frame's maps were made. Whoever has no <see cref="PooledEventTag"/> stays: the player's truck, for one.
/// </summary>
sealed class RoadUsers(EntityManager entities)
{
    readonly Query cars = entities.Query().All<TrafficPathComponent, TrafficDestinationComponent>();
    readonly Query people = entities.Query().All<DestinationComponent>().Present<PooledEventTag>();

    /// <summary>Cars that only meant to drive there choose another way.</summary>
    public void DestroyTraffic(HashSet<int> paths)
    {
        foreach (Chunk chunk in cars)
        {
            var places = chunk.Read<TrafficPathComponent>();
            var destinations = chunk.Read<TrafficDestinationComponent>();
            foreach (int i in chunk)
                if (paths.Contains(places[i].CurrentGlobalPathIndex) && chunk.Has<PooledEventTag>())
                    PoolEntityUtils.DestroyEntity(entities, chunk.Entities[i]);
                else if (paths.Contains(destinations[i].NextGlobalPathIndex))
                {
                    ref var destination = ref chunk.Write<TrafficDestinationComponent>()[i];
                    destination.NextDestinationNode = Entity.Null;
                    destination.NextGlobalPathIndex = -1;
                }
        }
    }

    /// <summary>People on their way from or to one of the nodes, or on one of the ways from one node to another.</summary>
    public void DestroyPedestrians(HashSet<Entity> nodes, HashSet<EntityPair>? ways = null)
    {
        foreach (Chunk chunk in people)
        {
            var destinations = chunk.Read<DestinationComponent>();
            foreach (int i in chunk)
            {
                Entity from = destinations[i].PreviuosDestinationNode, to = destinations[i].DestinationNode;
                if (nodes.Contains(from) || nodes.Contains(to) || ways is not null && ways.Contains(new EntityPair(from, to)))
                    PoolEntityUtils.DestroyEntity(entities, chunk.Entities[i]);
            }
        }
    }
}
