using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Takes vehicles that have reached the end of their path onto the next one, and spreads them over the ways that lead on.</summary>
[RunsIn<TrafficProcessNodeGroup>]
[RunsAfter<TrafficTargetAchievedSystem>]
public sealed class TrafficSwitchTargetNodeSystem : BeginSimulationSystemBase
{
    Query vehicles = null!, parkedCars = null!;
    LeastLoadedPath leastLoaded = null!;
    PathGraphSystem.Singleton graph = null!;
    EntityCommandBuffer commands = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        vehicles = Entities.Query()
            .All<TrafficTag, TrafficDefaultTag, HasDriverTag, LocalTransform>()
            .All<TrafficTypeComponent, TrafficPathComponent, TrafficTargetDirectionComponent, TrafficDestinationComponent>()
            .All<TrafficStateComponent, SpeedComponent, TrafficSwitchTargetNodeRequestTag>()
            .Present<TrafficIdleTag, TrafficEnteringTriggerNodeTag>()
            .Off<TrafficNextTrafficNodeRequestTag>();
        parkedCars = Entities.Query().All<TrafficTag, TrafficNodeLinkedComponent>().None<TrailerEntityTag>();
        leastLoaded = new LeastLoadedPath(Entities);
        RunsOnlyWith(vehicles);
        RunsOnlyWith<TrafficNodeResolverSystem.RuntimePathDataRef>();
        RunsOnlyWith<TrafficObstacleSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        graph = Entities.Singleton<PathGraphSystem.Singleton>();
        commands = GetCommandBuffer();
        leastLoaded.Prepare(parkedCars.Count, (float)World.Time.ElapsedTime);
        foreach (Chunk chunk in vehicles)
        {
            var switchRequests = chunk.Enabled<TrafficSwitchTargetNodeRequestTag>();
            var nextNodeRequests = chunk.Enabled<TrafficNextTrafficNodeRequestTag>();
            foreach (int i in chunk)
                if (Switch(chunk, i, switchRequests))
                    nextNodeRequests[i] = true;
        }
    }

    /// <summary>0 on straight paths; else the side to which the vehicle turns: 1 right, -1 left.</summary>
    public static int GetDirection(in LocalTransform transform, in PathData path, Vector3 targetPosition)
    {
        if (path.PathCurveType == PathCurveType.StraightLine) return 0;
        Vector3 forward = transform.Forward, toTarget = targetPosition - transform.Position;
        return forward.Z * toTarget.X - forward.X * toTarget.Z > 0 ? 1 : -1;
    }

    /// <returns>Whether the vehicle needs a next node to be chosen.</returns>
    bool Switch(Chunk chunk, int i, EnabledBits switchRequests)
    {
        ref var destination = ref chunk.Write<TrafficDestinationComponent>()[i];
        bool known = Entities.TryRead(destination.DestinationNode, out TrafficNodeSettingsComponent node);
        // The street of the next path may have gone since it was chosen.
        bool hasNext = destination.NextDestinationNode != Entity.Null && destination.NextDestinationNode != destination.DestinationNode
            && graph.Exist(destination.NextGlobalPathIndex);
        if (!node.DestroyNode && !hasNext) return true;
        if (!known) return false;

        switchRequests[i] = false;
        destination.PreviousNode = destination.DestinationNode;
        destination.ChangeLanePathIndex = destination.NextChangeLanePathIndex;
        if (destination.NextChangeLanePathIndex >= 1)
        {
            WaitForLaneChange(chunk, i);
            return false;
        }

        Entity vehicle = chunk.Entities[i];
        int nextPath = destination.NextGlobalPathIndex;
        Entity nextNode = destination.NextDestinationNode;
        leastLoaded.Choose(graph, vehicle, chunk.Read<TrafficTypeComponent>()[i], chunk.Read<TrafficPathComponent>()[i].CurrentGlobalPathIndex, ref nextPath, ref nextNode);
        destination.DestinationNode = nextNode;
        if (Entities.TryRead(nextNode, out TrafficNodeSettingsComponent next)
            && (next.TrafficNodeTypeFlag & Entities.Singleton<TrafficRoadConfigReference>().Config.LinkedNodeFlags) != 0)
            Entities.SetEnabled<TrafficEnteringTriggerNodeTag>(vehicle, true);
        return graph.Exist(nextPath) && Enter(chunk, i, nextPath);
    }

    void WaitForLaneChange(Chunk chunk, int i)
    {
        ref var destination = ref chunk.Write<TrafficDestinationComponent>()[i];
        ref var state = ref chunk.Write<TrafficStateComponent>()[i];
        Entity vehicle = chunk.Entities[i];
        if (!TrafficChangeLaneUtils.SetWaitForChangeLane(Entities, commands, destination.NextGlobalPathIndex, destination.NextChangeLanePathIndex, 0, vehicle,
                ref chunk.Write<TrafficPathComponent>()[i], ref destination, ref state, chunk.Read<LocalTransform>()[i], destination.DestinationNode))
            TrafficNoTargetUtils.AddNoTarget(Entities, commands, vehicle, ref state, Entities.Singleton<TrafficDestinationConfigReference>().Config);
    }

    /// <returns>Whether the node after the new path has to be chosen now.</returns>
    bool Enter(Chunk chunk, int i, int nextPath)
    {
        ref var destination = ref chunk.Write<TrafficDestinationComponent>()[i];
        ref var path = ref chunk.Write<TrafficPathComponent>()[i];
        ref readonly var next = ref graph.GetPathData(nextPath);
        var nodes = graph.GetRouteNodes(nextPath);
        chunk.Write<TrafficTargetDirectionComponent>()[i].Direction = GetDirection(chunk.Read<LocalTransform>()[i], next, nodes[^1].Position);

        bool joins = destination.PathConnectionType == PathConnectionType.PathPoint;
        int waypoint = 0;
        if (joins)
        {
            destination.NextDestinationNode = Entity.Null;
            waypoint = WaypointBefore(destination.Destination, path.CurrentGlobalPathIndex, nodes) + 1;
        }
        int passed = Math.Max(waypoint - 1, 0);
        chunk.Write<SpeedComponent>()[i].LaneLimit = nodes[passed].SpeedLimit;
        path.PreviousDestination = joins ? nodes[passed].Position : path.DestinationWayPoint;
        path.DestinationWayPoint = nodes[waypoint].Position;
        path.LocalPathNodeIndex = waypoint;
        path.CurrentGlobalPathIndex = nextPath;
        path.PathDirection = PathForwardType.Forward;
        path.Priority = next.Priority;
        path.ForceTargetDirection = Vector3.Zero;
        destination.Destination = nodes[^1].Position;
        destination.PathConnectionType = next.PathConnectionType;
        ChangeToOrFromRails(chunk, i, next);
        return !joins;
    }

    /// <summary>The waypoint of the joined path that lies before the place where the old path joins it.</summary>
    int WaypointBefore(Vector3 place, int oldPath, ReadOnlySpan<RouteNodeData> nodes)
    {
        for (int i = 0; i < nodes.Length - 1; i++)
            if (VantrelMathematicsExtension.IsBetween3DSpace(nodes[i].Position.Flat(), nodes[i + 1].Position.Flat(), place.Flat()))
                return i;
        int last = nodes.Length - 2;
        foreach (ref readonly var crossing in graph.GetIntersectedPaths(oldPath))
            if (crossing.IntersectedPathIndex == oldPath)
                return Math.Min(crossing.LocalNodeIndex, last);
        return Math.Clamp(graph.GetRouteNodes(oldPath).Length - 2, 0, last);
    }

    void ChangeToOrFromRails(Chunk chunk, int i, in PathData next)
    {
        bool onRails = chunk.Has<TrafficRailMovementTag>();
        if (onRails == next.HasOption(PathOptions.Rail) || !Entities.Singleton<TrafficGeneralSettingsReference>().Config.RailSupport) return;
        if (onRails)
            commands.Remove<TrafficRailMovementTag>(chunk.Entities[i]);
        else
            commands.Add<TrafficRailMovementTag>(chunk.Entities[i]);
    }
}
