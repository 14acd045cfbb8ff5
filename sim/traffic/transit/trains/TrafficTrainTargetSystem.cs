using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Leads every carriage of a train from waypoint to waypoint. Only the first one handles special nodes, such as stops.
/// </summary>
[CreatedOnRequest]
[RunsIn<LateInitGroup>]
public sealed class TrafficTrainTargetSystem : EntitySystem
{
    const float ReachedDistance = 1; // m

    Query carriages = null!;

    protected override void OnCreate()
    {
        carriages = Entities.Query()
            .All<TrafficTag, HasDriverTag, TrafficTypeComponent, LocalTransform>()
            .All<TrainTag, TrainComponent, SpeedComponent, TrafficDestinationComponent>()
            .All<TrafficPathComponent>()
            .Off<TrafficSwitchTargetNodeRequestTag>().Off<TrafficAchievedTag>()
            .Present<TrafficNextTrafficNodeRequestTag>()
            .None<TrafficCustomDestinationComponent, TrafficNoTargetTag>();
        RunsOnlyWith(carriages);
        RunsOnlyWith<TrafficNodeResolverSystem.RuntimePathDataRef>();
    }

    protected override void OnUpdate()
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        var config = Entities.Singleton<TrafficDestinationConfigReference>().Config;
        foreach (Chunk chunk in carriages)
            foreach (int i in chunk)
                Track(chunk, i, graph, config);
    }

    void Track(Chunk chunk, int i, PathGraphSystem.Singleton graph, TrafficDestinationConfig config)
    {
        ref TrafficDestinationComponent destination = ref chunk.Write<TrafficDestinationComponent>()[i];
        ref TrafficPathComponent path = ref chunk.Write<TrafficPathComponent>()[i];
        ref readonly LocalTransform transform = ref chunk.Read<LocalTransform>()[i];
        if (!graph.Exist(path.CurrentGlobalPathIndex))
            return;
        bool hasNode = Entities.TryRead(destination.DestinationNode, out TrafficNodeSettingsComponent node);
        TrafficTargetSystem.CheckDistanceHowFarPreviousTrafficLight(
            Entities,
            ref destination,
            transform,
            config.MaxDistanceFromPreviousLightSQ);
        if (destination.PathConnectionType == PathConnectionType.PathPoint)
            destination.DistanceToEndOfPath = Vector3.Distance(transform.Position, destination.Destination);
        else
        {
            destination.DistanceToEndOfPath = Vector3.Distance(transform.Position, graph.GetEndPosition(path.CurrentGlobalPathIndex));
            if (TrafficTargetSystem.CheckIfNewTrafficNodeIsCloseEnough(
                ref destination,
                destination.DistanceToEndOfPath,
                config.MinDistanceToNewLight))
            {
                if (!hasNode)
                {
                    Achieve(chunk, i, ref destination, AchieveState.NoTarget);
                    return;
                }
                if (destination.NextDestinationNode == Entity.Null)
                    chunk.SetEnabled<TrafficNextTrafficNodeRequestTag>(i, true);
            }
        }
        destination.DistanceToWaypoint = Vector3.Distance(transform.Position, path.DestinationWayPoint);
        if (!HasReached(transform, path, destination.DistanceToWaypoint, chunk.Read<SpeedComponent>()[i].Value * World.Time.DeltaTime))
            return;

        ReadOnlySpan<RouteNodeData> waypoints = graph.GetRouteNodes(path.CurrentGlobalPathIndex);
        if (path.LocalPathNodeIndex + 1 < waypoints.Length)
            Advance(ref path, ref destination, ref chunk.Write<SpeedComponent>()[i], waypoints, transform.Position);
        else if (!hasNode)
            Achieve(chunk, i, ref destination, AchieveState.NoTarget);
        else if (chunk.Read<TrainComponent>()[i].IsParent && node.TrafficNodeType != TrafficNodeType.Default)
            Achieve(chunk, i, ref destination, AchieveState.Success);
        else
            chunk.SetEnabled<TrafficSwitchTargetNodeRequestTag>(i, true);
    }

    static bool HasReached(in LocalTransform transform, in TrafficPathComponent path, float distance, float step)
    {
        if (distance < step)
            return true;
        Vector3 forward = path.PathDirection == PathForwardType.Backward ? -transform.Forward : transform.Forward;
        return distance < ReachedDistance && Vector3.Dot((path.DestinationWayPoint - transform.Position).Flat(), forward.Flat()) < 0;
    }

    static void Advance(ref TrafficPathComponent path, ref TrafficDestinationComponent destination, ref SpeedComponent speed,
        ReadOnlySpan<RouteNodeData> waypoints, Vector3 position)
    {
        ref readonly RouteNodeData passed = ref waypoints[path.LocalPathNodeIndex];
        speed.LaneLimit = passed.SpeedLimit;
        path.PathDirection = passed.ForwardNodeDirection ? PathForwardType.Forward : PathForwardType.Backward;
        path.LocalPathNodeIndex++;
        if (path.DestinationWayPoint != Vector3.Zero)
            path.PreviousDestination = path.DestinationWayPoint;
        path.DestinationWayPoint = waypoints[path.LocalPathNodeIndex].Position;
        destination.DistanceToWaypoint = Vector3.Distance(position, path.DestinationWayPoint);
    }

    static void Achieve(Chunk chunk, int i, ref TrafficDestinationComponent destination, AchieveState state)
    {
        destination.AchieveState = state;
        chunk.SetEnabled<TrafficAchievedTag>(i, true);
    }
}
