/*
 * Handles vehicles whose switch request is on and whose request for a next node is off. Switch
 * first makes sure that a usable next path is chosen; if not, it turns on the request that
 * TrafficFindNextTrafficNodeSystem answers, and the vehicle comes back later. Otherwise it clears
 * the switch request and either prepares a lane change or lets LeastLoadedPath revise the choice
 * and PathEntry carry it out. The graph and the command buffer are fetched anew in OnUpdate and
 * shared by the methods through fields.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Moves vehicles that have reached the end of their path onto the next one, and spreads them over the paths that lead on.
/// </summary>
[RunsIn<TrafficProcessNodeGroup>]
[RunsAfter<TrafficTargetAchievedSystem>]
public sealed class TrafficSwitchTargetNodeSystem : BeginSimulationSystemBase
{
    Query vehicles = null!, parkedCars = null!;
    LeastLoadedPath leastLoaded = null!;
    PathEntry entry = null!;
    PathGraphSystem.Singleton graph = null!;
    EntityCommandBuffer commands = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Off keeps a vehicle out while its search for a next path is still running.
        vehicles = Entities.Query()
            .All<TrafficTag, TrafficDefaultTag, HasDriverTag, LocalTransform>()
            .All<TrafficTypeComponent, TrafficPathComponent, TrafficTargetDirectionComponent, TrafficDestinationComponent>()
            .All<TrafficStateComponent, SpeedComponent, TrafficSwitchTargetNodeRequestTag>()
            .Present<TrafficIdleTag, TrafficEnteringTriggerNodeTag>()
            .Off<TrafficNextTrafficNodeRequestTag>();
        // Counts reservations, so cars that are still on their way to their place are included.
        parkedCars = Entities.Query().All<TrafficTag, TrafficNodeLinkedComponent>().None<TrailerEntityTag>();
        leastLoaded = new LeastLoadedPath(Entities);
        entry = new PathEntry(Entities);
        RunsOnlyWith(vehicles);
        // LeastLoadedPath.Prepare reads both singletons in every update.
        RunsOnlyWith<TrafficNodeResolverSystem.RuntimePathDataRef>();
        RunsOnlyWith<TrafficObstacleSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        graph = Entities.Singleton<PathGraphSystem.Singleton>();
        commands = GetCommandBuffer();
        // Has to precede the loop: Choose relies on the car map, the path nodes and the time that
        // are stored here.
        leastLoaded.Prepare(parkedCars.Count, (float)World.Time.ElapsedTime);
        foreach (var chunk in vehicles)
        {
            var switchRequests = chunk.Enabled<TrafficSwitchTargetNodeRequestTag>();
            foreach (var i in chunk)
                Switch(chunk, i, switchRequests);
        }
    }

    /// <inheritdoc cref="PathEntry.GetDirection"/>
    public static int GetDirection(in LocalTransform transform, in PathData path, Vector3 targetPosition) =>
        PathEntry.GetDirection(transform, path, targetPosition);

    void Switch(Chunk chunk, int i, EnabledBits switchRequests)
    {
        ref var destination = ref chunk.Write<TrafficDestinationComponent>()[i];
        // If the node can't be read, the vehicle either asks for a next path or, if it has one,
        // returns below with its switch request still on, so it tries again in the next update.
        var known = Entities.TryRead(destination.DestinationNode, out TrafficNodeSettingsComponent node);
        // The street of the next path may have been removed since the path was chosen.
        var hasNext = destination.NextDestinationNode != Entity.Null && destination.NextDestinationNode != destination.DestinationNode
            && graph.Exist(destination.NextGlobalPathIndex);
        if (!node.DestroyNode && !hasNext)
        {
            // The switch request stays on. TrafficFindNextTrafficNodeSystem takes it as the sign
            // that the vehicle is at the end of its path, and turns this request off once it is
            // done. As that system runs after this one, the vehicle can switch in the next update
            // at the earliest.
            chunk.SetEnabled<TrafficNextTrafficNodeRequestTag>(i, true);
            return;
        }
        if (!known)
            return;

        switchRequests[i] = false;
        // Must be saved before the vehicle heads for another node.
        destination.PreviousNode = destination.DestinationNode;
        // Copied even if it is -1, which clears the lane of an earlier change.
        destination.ChangeLanePathIndex = destination.NextChangeLanePathIndex;
        if (destination.NextChangeLanePathIndex >= 1)
        {
            // The load isn't compared here: the next path was chosen for the open lane beside it,
            // and another path would not fit that lane.
            WaitForLaneChange(chunk, i);
            return;
        }

        var vehicle = chunk.Entities[i];
        // Choose replaces path and node together, in these copies, so that they always belong to
        // each other.
        var nextPath = destination.NextGlobalPathIndex;
        var nextNode = destination.NextDestinationNode;
        leastLoaded.Choose(
            graph,
            vehicle,
            chunk.Read<TrafficTypeComponent>()[i],
            chunk.Read<TrafficPathComponent>()[i].CurrentGlobalPathIndex,
            destination.DestinationNode,
            ref nextPath,
            ref nextNode);
        entry.HeadFor(nextNode, vehicle, ref destination);
        // At a node with DestroyNode, a vehicle can get here without a next path. It then keeps
        // the data of its old one.
        if (graph.Exist(nextPath))
            entry.Enter(graph, chunk, i, nextPath, commands);
    }

    void WaitForLaneChange(Chunk chunk, int i)
    {
        ref var destination = ref chunk.Write<TrafficDestinationComponent>()[i];
        ref var state = ref chunk.Write<TrafficStateComponent>()[i];
        var vehicle = chunk.Entities[i];
        // Read before the call, which gets the destination by reference and may change it.
        var end = destination.NextDestinationNode;
        // If the change can't be set up, the vehicle is treated like one for which no path leads
        // on. Its switch request is already off by then, so this system won't try the change again
        // by itself.
        if (TrafficChangeLaneUtils.SetWaitForChangeLane(
                Entities,
                commands,
                destination.NextGlobalPathIndex,
                destination.NextChangeLanePathIndex,
                0,
                vehicle,
                ref chunk.Write<TrafficPathComponent>()[i],
                ref destination,
                ref state,
                chunk.Read<LocalTransform>()[i],
                destination.DestinationNode))
            Course.HeadFor(Entities, vehicle, end, ref destination);
        else
            TrafficNoTargetUtils.AddNoTarget(
                Entities,
                commands,
                vehicle,
                ref state,
                Entities.Singleton<TrafficDestinationConfigReference>().Config);
    }
}
