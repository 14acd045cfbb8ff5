using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Removes cars and pedestrians from roads that are being removed, and shows cars the roads that have been loaded. For this, it goes
/// through all cars and pedestrians: the grids of this frame don't contain those that have just arrived. Entities without
/// <see cref="PooledEventTag"/> aren't removed, for example the player's truck.
/// </summary>
sealed class RoadUsers(EntityManager entities)
{
    readonly Query cars = entities.Query().All<TrafficPathComponent, TrafficDestinationComponent>();
    readonly Query pedestrians = entities.Query().All<DestinationComponent>().Present<PooledEventTag>();

    /// <summary>Removes the cars on these paths. Cars that have one of the paths as their next one choose another.</summary>
    public void DestroyTraffic(HashSet<int> paths)
    {
        foreach (var chunk in cars)
        {
            var currentPaths = chunk.Read<TrafficPathComponent>();
            var destinations = chunk.Read<TrafficDestinationComponent>();
            foreach (var i in chunk)
                if (paths.Contains(currentPaths[i].CurrentGlobalPathIndex) && chunk.Has<PooledEventTag>())
                    PoolEntityUtils.DestroyEntity(entities, chunk.Entities[i]);
                else if (paths.Contains(destinations[i].NextGlobalPathIndex))
                    ForgetNextPath(chunk, i);
        }
    }

    /// <summary>Lets cars that have one of these paths as their next one choose again.</summary>
    public void UnselectPaths(HashSet<int> paths, HashSet<Entity>? ignored = null)
    {
        foreach (var chunk in cars)
        {
            var destinations = chunk.Read<TrafficDestinationComponent>();
            foreach (var i in chunk)
                if (paths.Contains(destinations[i].NextGlobalPathIndex) && ignored?.Contains(chunk.Entities[i]) != true)
                    ForgetNextPath(chunk, i);
        }
    }

    /// <summary>
    /// Sends cars to the node at the end of their path if it was loaded only after they had come there. They would ignore its light.
    /// </summary>
    public void HeadForLoadedNodes(TrafficNodeResolverSystem.RuntimePathDataRef nodes)
    {
        foreach (var chunk in cars)
        {
            var paths = chunk.Read<TrafficPathComponent>();
            var destinations = chunk.Write<TrafficDestinationComponent>();
            foreach (var i in chunk)
                if (!entities.Exists(destinations[i].DestinationNode)
                    && nodes.TryToGetConnectedNode(paths[i].CurrentGlobalPathIndex) is var node
                    && entities.Exists(node))
                    Course.HeadFor(entities, chunk.Entities[i], node, ref destinations[i]);
        }
    }

    void ForgetNextPath(Chunk chunk, int i) =>
        Course.ForgetNext(entities, chunk.Entities[i], ref chunk.Write<TrafficDestinationComponent>()[i]);

    /// <summary>Removes pedestrians that walk from or to one of the nodes, or on one of the walkways.</summary>
    public void DestroyPedestrians(HashSet<Entity> nodes, HashSet<EntityPair>? walkways = null)
    {
        foreach (var chunk in pedestrians)
        {
            var destinations = chunk.Read<DestinationComponent>();
            foreach (var i in chunk)
            {
                Entity from = destinations[i].PreviuosDestinationNode, to = destinations[i].DestinationNode;
                if (nodes.Contains(from) || nodes.Contains(to) || walkways is not null && walkways.Contains(new EntityPair(from, to)))
                    PoolEntityUtils.DestroyEntity(entities, chunk.Entities[i]);
            }
        }
    }
}
