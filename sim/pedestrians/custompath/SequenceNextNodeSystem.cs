using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Sends pedestrians on along their chosen route when they have finished at a node. Pedestrians without a route get a random node.
/// </summary>
[CreatedOnRequest]
[RunsIn<PreEarlyJobGroup>]
[RunsAfter<PedestrianPathfindingSystem>]
public sealed class SequenceNextNodeSystem : EntitySystem
{
    Query waiting = null!;

    protected override void OnCreate()
    {
        waiting = Entities.Query()
            .All<ProcessEnterDefaultNodeTag, CustomReachTargetTag, DynamicBuffer<NodeSequenceElement>>()
            .Off<IdleTag>()
            .Present<HasTargetTag, ReachTargetTag>()
            .Present<DestinationComponent, NextStateComponent>()
            .None<PedestrianPathfindingSystem.PathRequest>();
        RunsOnlyWith(waiting);
    }

    protected override void OnUpdate()
    {
        float now = (float)World.Time.ElapsedTime;
        foreach (var chunk in waiting)
        {
            var ways = chunk.Read<DynamicBuffer<NodeSequenceElement>>();
            var destinations = chunk.Write<DestinationComponent>();
            var requests = chunk.Write<NextStateComponent>();
            var needsNextNode = chunk.Enabled<ProcessEnterDefaultNodeTag>();
            var hasTarget = chunk.Enabled<HasTargetTag>();
            var hasReached = chunk.Enabled<ReachTargetTag>();
            foreach (int i in chunk)
            {
                needsNextNode[i] = false;
                hasTarget[i] = true;
                PassBy(ways[i], destinations[i].DestinationNode);
                // The pedestrian already stands at the end of his route.
                if (ways[i].Length == 0)
                    hasReached[i] = true;
                else
                    GoOn(Entities, ways[i], now, chunk.Entities[i], ref destinations[i], ref requests[i]);
            }
        }
    }

    /// <summary>Removes the first node of a route if the pedestrian was already there, or walking there, when he was sent.</summary>
    public static void PassBy(DynamicBuffer<NodeSequenceElement> way, Entity node)
    {
        if (way.Length > 0 && way[0].Entity == node)
            way.RemoveAt(0);
    }

    public static void GoOn(
        EntityManager entities,
        DynamicBuffer<NodeSequenceElement> way,
        float now,
        Entity pedestrian,
        ref DestinationComponent destination,
        ref NextStateComponent next)
    {
        Entity node = way[0].Entity;
        way.RemoveAt(0);
        // The node may have been removed since the route was found.
        if (entities.Has<NodeSettingsComponent>(node))
            ProcessDefaultNodeSystem.SetNewDestination(
                entities,
                ref destination,
                ref next,
                VantrelMathematicsExtension.GetRandomGen(now, pedestrian.Index),
                node);
    }
}
