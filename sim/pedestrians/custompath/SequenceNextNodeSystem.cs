using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Sends pedestrians on along their chosen route when they have finished at a node. If the route is over, they count as arrived, and walk
/// at random from then on.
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
        var now = (float)World.Time.ElapsedTime;
        foreach (var chunk in waiting)
        {
            var routes = chunk.Read<DynamicBuffer<NodeSequenceElement>>();
            var destinations = chunk.Write<DestinationComponent>();
            var requests = chunk.Write<NextStateComponent>();
            var needsNextNode = chunk.Enabled<ProcessEnterDefaultNodeTag>();
            var hasTarget = chunk.Enabled<HasTargetTag>();
            var hasReached = chunk.Enabled<ReachTargetTag>();
            foreach (var i in chunk)
            {
                needsNextNode[i] = false;
                hasTarget[i] = true;
                PassBy(Entities, routes[i], destinations[i].DestinationNode);
                // The pedestrian already stands at the end of his route.
                if (routes[i].Length == 0)
                    hasReached[i] = true;
                else
                    GoOn(Entities, routes[i], now, chunk.Entities[i], ref destinations[i], ref requests[i]);
            }
        }
    }

    /// <summary>
    /// Removes the first node of a route if the pedestrian has reached it, and any first nodes that no longer exist. A node stays in the
    /// route until he reaches it, because he has to set out for it again if something makes him turn back on the way.
    /// </summary>
    public static void PassBy(EntityManager entities, DynamicBuffer<NodeSequenceElement> route, Entity reached)
    {
        while (route.Length > 0 && (route[0].Entity == reached || !entities.Has<NodeSettingsComponent>(route[0].Entity)))
            route.RemoveAt(0);
    }

    public static void GoOn(
        EntityManager entities,
        DynamicBuffer<NodeSequenceElement> route,
        float now,
        Entity pedestrian,
        ref DestinationComponent destination,
        ref NextStateComponent next) =>
        ProcessDefaultNodeSystem.SetNewDestination(
            entities,
            ref destination,
            ref next,
            VantrelMathematicsExtension.GetRandomGen(now, pedestrian.Index),
            route[0].Entity);
}
