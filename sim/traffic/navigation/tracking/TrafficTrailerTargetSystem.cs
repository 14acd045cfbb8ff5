using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Leads trailers and the parts of long vehicles along the lanes of the vehicle or part in front of them.</summary>
[CreatedOnRequest]
[RunsIn<LateInitGroup>]
public sealed class TrafficTrailerTargetSystem : EntitySystem
{
    /// <summary>Metres within which a waypoint behind the trailer counts as passed.</summary>
    const float PassedDistance = 4;

    Query trailers = null!;

    protected override void OnCreate()
    {
        trailers = Entities.Query().All<TrailerDataComponent, LocalToWorld>().All<TrafficPathComponent, TrafficDestinationComponent>();
        RunsOnlyWith(trailers);
        RunsOnlyWith<PathGraphSystem.Singleton>();
        RunsOnlyWith<TrafficNodeResolverSystem.RuntimePathDataRef>();
    }

    protected override void OnUpdate()
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        var config = Entities.Singleton<TrafficDestinationConfigReference>().Config;
        foreach (var chunk in trailers)
        {
            var data = chunk.Read<TrailerDataComponent>();
            var transforms = chunk.Read<LocalToWorld>();
            var paths = chunk.Write<TrafficPathComponent>();
            var destinations = chunk.Write<TrafficDestinationComponent>();
            foreach (var i in chunk)
                Lead(transforms[i], data[i], graph, config, ref paths[i], ref destinations[i]);
        }
    }

    void Lead(in LocalToWorld transform, in TrailerDataComponent data, PathGraphSystem.Singleton graph, TrafficDestinationConfig config,
        ref TrafficPathComponent path, ref TrafficDestinationComponent destination)
    {
        var nodes = graph.GetRouteNodes(path.CurrentGlobalPathIndex);
        if (nodes.IsEmpty)
            return; // The street has been removed, and the trailer will be, with its car.
        TrafficTargetSystem.CheckDistanceHowFarPreviousTrafficLight(
            Entities,
            ref destination,
            transform.Position,
            transform.Forward,
            config.MaxDistanceFromPreviousLightSQ);
        var endsAtPoint = destination.PathConnectionType == PathConnectionType.PathPoint;
        destination.DistanceToEndOfPath = Vector3.Distance(transform.Position, endsAtPoint ? destination.Destination : nodes[^1].Position);
        if (!endsAtPoint)
            TrafficTargetSystem.CheckIfNewTrafficNodeIsCloseEnough(
                ref destination,
                destination.DistanceToEndOfPath,
                config.MinDistanceToNewLight);
        destination.DistanceToWaypoint = Vector3.Distance(transform.Position, path.DestinationWayPoint);
        var isLast = path.LocalPathNodeIndex + 1 >= nodes.Length;
        if (!HasPassed(transform, path, destination.DistanceToWaypoint, config.MinDistanceToTargetRouteNode, isLast))
            return;
        if (!isLast)
        {
            path.PathDirection = nodes[path.LocalPathNodeIndex].ForwardNodeDirectionType;
            TrafficTargetUtils.TakeNextWaypoint(ref path, nodes);
            destination.DistanceToWaypoint = Vector3.Distance(transform.Position, path.DestinationWayPoint);
        }
        // If the part in front is still on this path, the vehicle itself may have left it already.
        else if (!FollowOntoNextPath(data.NextEntity, graph, ref path, ref destination))
            FollowOntoNextPath(data.Owner, graph, ref path, ref destination);
    }

    /// <summary>
    /// Whether the trailer is at the waypoint, or has driven past it. It may have driven any distance past the last one of its path,
    /// because it changes to the next path only after the part in front of it.
    /// </summary>
    static bool HasPassed(in LocalToWorld transform, in TrafficPathComponent path, float distance, float reach, bool isLast)
    {
        if (distance < reach)
            return true;
        var ahead = Vector3.Dot((path.DestinationWayPoint - transform.Position).Flat(), transform.Forward);
        return (isLast || distance < PassedDistance) && (path.PathDirection == PathForwardType.Backward ? ahead > 0 : ahead < 0);
    }

    bool FollowOntoNextPath(
        Entity next,
        PathGraphSystem.Singleton graph,
        ref TrafficPathComponent path,
        ref TrafficDestinationComponent destination)
    {
        if (!Entities.TryRead(next, out TrafficPathComponent ahead) || ahead.CurrentGlobalPathIndex == path.CurrentGlobalPathIndex)
            return false;
        var nodes = graph.GetRouteNodes(ahead.CurrentGlobalPathIndex);
        if (nodes.Length < 2)
            return false;
        var leading = Entities.Read<TrafficDestinationComponent>(next);
        destination.Destination = leading.Destination;
        destination.DestinationNode = leading.DestinationNode;
        destination.NextDestinationNode = leading.NextDestinationNode;
        destination.NextGlobalPathIndex = leading.NextGlobalPathIndex;
        path.CurrentGlobalPathIndex = ahead.CurrentGlobalPathIndex;
        path.Priority = ahead.Priority;
        path.LocalPathNodeIndex = 1;
        path.DestinationWayPoint = nodes[1].Position;
        return true;
    }
}
