using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Sends people on along the way that was chosen for them when they have done what there was to do at a node. Others get a node by chance.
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
                // He stands at the end of his way already.
                if (ways[i].Length == 0)
                    hasReached[i] = true;
                else
                    GoOn(Entities, ways[i], now, chunk.Entities[i], ref destinations[i], ref requests[i]);
            }
        }
    }

    /// <summary>A way begins with the node to which he walked, or at which he stood, when he was sent.</summary>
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
        // It may have gone since the way was found.
        if (entities.Has<NodeSettingsComponent>(node))
            ProcessDefaultNodeSystem.SetNewDestination(
                entities,
                ref destination,
                ref next,
                VantrelMathematicsExtension.GetRandomGen(now, pedestrian.Index),
                node);
    }
}
