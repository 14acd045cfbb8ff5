/*
 * Searches the node graph for a route to a requested node and reports the result through
 * PathAgentComponent.Status and PathAgentUpdateState. An enabled PathRequest brings a pedestrian
 * into the parallel job, where Find runs a best-first search and Assemble writes the nodes into
 * his buffer and adjusts his destination. PedestrianPathfindingAchieveSystem later marks the route
 * complete when he arrives and the buffer is empty. Both systems rely on the components that
 * PedestrianCustomPathStructuralSystem.Add puts on a pedestrian.
 */
using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

public struct PedestrianPathAgentConfigReference
{
    public PathAgentConfig Config;
}

/// <summary>Finds routes for pedestrians who are sent to a node.</summary>
[CreatedOnRequest]
[RunsIn<PreEarlyJobGroup>]
public sealed class PedestrianPathfindingSystem : EntitySystem
{
    /// <summary>Enabled while the pedestrian waits for his route.</summary>
    public struct PathRequest
    {
        public Entity TargetNode;
    }

    Query pedestrians = null!;
    /// <summary>
    /// One search per thread, because the job handles chunks in parallel and a search keeps its
    /// state between calls. Created in the first update, when the config is known, so a later
    /// change of BufferSize has no effect on it.
    /// </summary>
    ThreadLocal<RouteSearch<Entity>>? searches;

    protected override void OnCreate()
    {
        // PathAgentUpdateState is added disabled, so it is asked for with Present. All would leave
        // out pedestrians without a pending report.
        pedestrians = Entities.Query().All<PathRequest, DestinationComponent, DynamicBuffer<NodeSequenceElement>>()
            .All<StateComponent, NextStateComponent>()
            .Present<PathAgentComponent, PathAgentUpdateState>().Present<LocalToWorld>();
        RunsOnlyWith(pedestrians);
        RunsOnlyWith<PedestrianPathAgentConfigReference>();
    }

    protected override void OnUpdate()
    {
        var capacity = Entities.Singleton<PedestrianPathAgentConfigReference>().Config.BufferSize;
        searches ??= new(() => new RouteSearch<Entity>(capacity));
        pedestrians.RunParallel(new PathfindingJob { Searches = searches, Entities = Entities });
    }

    protected override void OnDestroy() => searches?.Dispose();

    readonly struct PathfindingJob : IChunkJob
    {
        /// <summary>
        /// Metres from his node beyond which a pedestrian goes straight on to the next one, if he would have to turn back at the first.
        /// </summary>
        const float PassedDistance = 0.5f;
        /// <summary>
        /// About 101 degrees, so the first node has to lie somewhat more than sideways against the
        /// direction of the route.
        /// </summary>
        const float OppositeDirection = -0.2f; // cosine

        public required ThreadLocal<RouteSearch<Entity>> Searches { get; init; }
        public required EntityManager Entities { get; init; }

        public void Execute(Chunk chunk)
        {
            var requests = chunk.Enabled<PathRequest>();
            var reports = chunk.Enabled<PathAgentUpdateState>();
            foreach (var i in chunk)
            {
                // The request is used up whatever the outcome. A failed search is reported through
                // the status and isn't repeated by itself.
                requests[i] = false;
                reports[i] = true;
                var route = chunk.Read<DynamicBuffer<NodeSequenceElement>>()[i];
                // The old route goes even if no new one is found, so the buffer never mixes nodes
                // of two routes.
                route.Clear();
                ref var destination = ref chunk.Write<DestinationComponent>()[i];
                var present = destination.DestinationNode;
                chunk.Write<PathAgentComponent>()[i].Status =
                    Find(chunk.Read<PathRequest>()[i].TargetNode, ref destination, chunk.Read<LocalToWorld>()[i].Position, route);
                // The node changes if Find turned him back to his previous one or Assemble left
                // out the first. Either way the crossing he was waiting for may no longer be
                // ahead.
                if (destination.DestinationNode != present)
                    LeaveKerb(chunk.Read<StateComponent>()[i], ref chunk.Write<NextStateComponent>()[i]);
            }
        }

        /// <summary>Lets a pedestrian who was waiting to cross a road walk at once, since his way no longer leads over it.</summary>
        static void LeaveKerb(in StateComponent state, ref NextStateComponent next)
        {
            if (state.HasActionState(next, ActionState.WaitForGreenLight))
                next.TryToSetNextState(ActionState.MovingToNextTargetPoint);
        }

        /// <summary>
        /// Writes to destination and route only when the target is reached. On the other results he
        /// keeps his present destination, with an empty route.
        /// </summary>
        PathStatus Find(Entity target, ref DestinationComponent destination, Vector3 position, DynamicBuffer<NodeSequenceElement> route)
        {
            if (!Entities.TryRead(target, out LocalToWorld goal))
                return PathStatus.TargetNotExist;
            var origin = destination;
            // Someone heading for a node that removes pedestrians would be lost there, so the
            // search starts from the node he came from. If that very node is the target, he keeps
            // going.
            if (origin.DestinationNode != target
                && RemovesPedestrians(origin.DestinationNode)
                && Entities.Exists(origin.PreviuosDestinationNode))
                origin = origin.SwapBack();
            if (!Entities.TryRead(origin.DestinationNode, out LocalToWorld start))
                return PathStatus.NotFound;
            var search = Searches.Value!;
            search.Begin(origin.DestinationNode, Vector3.Distance(start.Position, goal.Position));
            while (search.TryTakeBest(out var node))
            {
                // Tested before RemovesPedestrians, so such a node can be the end of a route,
                // though none leads on from it.
                if (node == target)
                {
                    destination = origin;
                    Assemble(search.RouteTo(target), ref destination, position, route);
                    return PathStatus.Found;
                }
                if (RemovesPedestrians(node))
                    continue;
                if (!Entities.TryRead<DynamicBuffer<NodeConnectionDataElement>>(node, out var links))
                    continue;
                var from = PlaceOf(node);
                // Links to entities without a position are skipped. This also guarantees that
                // PlaceOf can read the position of every node the search returns.
                foreach (ref var link in links)
                    if (Entities.TryRead(link.ConnectedEntity, out LocalToWorld next))
                        search.Relax(
                            node,
                            link.ConnectedEntity,
                            Vector3.Distance(from, next.Position),
                            Vector3.Distance(next.Position, goal.Position));
            }
            return PathStatus.NotFound;
        }

        /// <summary>No route may lead through such a node.</summary>
        bool RemovesPedestrians(Entity node) => Entities.TryRead(node, out NodeSettingsComponent settings) && settings.RemovesPedestrians;

        void Assemble(List<Entity> nodes, ref DestinationComponent destination, Vector3 position, DynamicBuffer<NodeSequenceElement> route)
        {
            // For a route A, B, C this decides whether he skips A. A single node is never skipped,
            // since it is the target itself.
            var leavesOut = nodes.Count > 1
                && IsBehind(position, PlaceOf(nodes[0]), PlaceOf(nodes[1]))
                && !LeavesCrosswalk(destination, nodes[1]);
            if (leavesOut)
            {
                // The old destination has to be saved before it is overwritten. He then counts as
                // coming from A and heading for B.
                destination.PreviousDestination = destination.Value;
                destination.PreviuosDestinationNode = destination.DestinationNode;
                destination.PreviousLightEntity = destination.DestinationLightEntity;
                destination.Value = PlaceOf(nodes[1]);
                destination.DestinationNode = nodes[1];
            }
            // The route begins with the node he is now heading for: A, B, C normally, or B, C if A
            // was left out.
            for (var i = leavesOut ? 1 : 0; i < nodes.Count; i++)
                route.Add(new(nodes[i]));
        }

        /// <summary>Whether the pedestrian would walk from a crosswalk across the carriageway, and not just back to the kerb.</summary>
        bool LeavesCrosswalk(in DestinationComponent destination, Entity next) =>
            next != destination.PreviuosDestinationNode
            && PedestrianCheckTrafficLightUtils.GetCrossingState(Entities, destination) == ActionState.CrossingTheRoad;

        static bool IsBehind(Vector3 position, Vector3 start, Vector3 next)
        {
            // With start at x = 0, next at x = 10 and the pedestrian at x = 2, toStart is -2: its
            // length exceeds 0.5 and the cosine is -1, so start is behind him. At x = -2 the
            // cosine is 1, and he still walks to start first.
            var toStart = start - position;
            return toStart.Length() > PassedDistance && Angles.Cosine(toStart, next - start) < OppositeDirection;
        }

        Vector3 PlaceOf(Entity node) => Entities.Read<LocalToWorld>(node).Position;
    }
}

/// <summary>Reports pedestrians who have reached the end of their route.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>(OrderFirst = true)]
public sealed class PedestrianPathfindingAchieveSystem : EntitySystem
{
    Query arrived = null!;

    /// <summary>
    /// ReachTargetTag alone means arrival at some node; the empty buffer checked in OnUpdate makes
    /// it the last one.
    /// </summary>
    protected override void OnCreate() => RunsOnlyWith(arrived = Entities.Query()
        .All<ReachTargetTag, CustomReachTargetTag, PathAgentComponent, DynamicBuffer<NodeSequenceElement>>()
        .Present<PathAgentUpdateState>());

    protected override void OnUpdate()
    {
        foreach (var chunk in arrived)
        {
            var reports = chunk.Enabled<PathAgentUpdateState>();
            foreach (var i in chunk)
            {
                ref var agent = ref chunk.Write<PathAgentComponent>()[i];
                // If no route was found, the next node isn't the end of a route.
                if (chunk.Read<DynamicBuffer<NodeSequenceElement>>()[i].Length > 0
                    || agent.Status is not (PathStatus.Found or PathStatus.OnTheWay))
                    continue;
                // Complete fails the status test above, so the same arrival isn't reported again
                // in the next update.
                agent.Status = PathStatus.Complete;
                reports[i] = true;
            }
        }
    }
}
