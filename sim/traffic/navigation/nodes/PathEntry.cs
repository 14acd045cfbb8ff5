/*
 * Rewrites the path, destination, speed and direction components of a vehicle in place, so that it
 * drives on along the next path. Enter takes the data of that path from the graph, picks the
 * waypoint to head for, and leaves the turn to GetDirection and the rail tag to
 * ChangeToOrFromRails. It still needs the old path, which it reads from the same components that
 * it overwrites, so the order of its steps matters. Enter is given only a path; the node at its
 * end is set separately, through HeadFor.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Moves a vehicle that has reached the end of its path onto the next one.</summary>
public sealed class PathEntry(EntityManager entities)
{
    /// <inheritdoc cref="Course.HeadFor"/>
    public void HeadFor(Entity node, Entity vehicle, ref TrafficDestinationComponent destination) =>
        Course.HeadFor(entities, vehicle, node, ref destination);

    /// <summary>
    /// The next path must exist in the graph. TrafficSwitchTargetNodeSystem checks this before the
    /// call.
    /// </summary>
    public void Enter(PathGraphSystem.Singleton graph, Chunk chunk, int i, int nextPath, EntityCommandBuffer commands)
    {
        ref var destination = ref chunk.Write<TrafficDestinationComponent>()[i];
        ref var path = ref chunk.Write<TrafficPathComponent>()[i];
        ref readonly var next = ref graph.GetPathData(nextPath);
        var nodes = graph.GetRouteNodes(nextPath);
        chunk.Write<TrafficTargetDirectionComponent>()[i].Direction = GetDirection(
            chunk.Read<LocalTransform>()[i],
            next,
            nodes[^1].Position);

        // The connection type and CurrentGlobalPathIndex still belong to the old path here; both
        // are overwritten below. After a path that ends at a node, the vehicle starts at waypoint
        // 0. After one that joins another midway, it skips the part behind it: if the place lies
        // between nodes 2 and 3, the waypoint is 3, and node 2 gives the lane limit and the
        // previous point.
        var joins = destination.PathConnectionType == PathConnectionType.PathPoint;
        var waypoint = joins ? WaypointBefore(graph, destination.Destination, path.CurrentGlobalPathIndex, nextPath) + 1 : 0;
        var passed = Math.Max(waypoint - 1, 0);
        chunk.Write<SpeedComponent>()[i].LaneLimit = nodes[passed].SpeedLimit;
        path.PreviousDestination = joins ? nodes[passed].Position : path.DestinationWayPoint;
        path.DestinationWayPoint = nodes[waypoint].Position;
        path.LocalPathNodeIndex = waypoint;
        path.CurrentGlobalPathIndex = nextPath;
        path.PathDirection = PathForwardType.Forward;
        path.Priority = next.Priority;
        path.ForceTargetDirection = Vector3.Zero;
        destination.SetEnd(nodes[^1].Position, chunk.Read<LocalTransform>()[i].Position);
        // Stays until the end of this path, where it decides whether the vehicle joins the
        // following one midway.
        destination.PathConnectionType = next.PathConnectionType;
        ChangeToOrFromRails(chunk, i, next, commands);
    }

    /// <summary>The side to which the vehicle turns: 1 right, -1 left; 0 on straight paths.</summary>
    public static int GetDirection(in LocalTransform transform, in PathData path, Vector3 targetPosition)
    {
        if (path.PathCurveType == PathCurveType.StraightLine)
            return 0;
        Vector3 forward = transform.Forward, toTarget = targetPosition - transform.Position;
        // With forward (0, 0, 1) and a target 5 to the side and 10 ahead, this is 1 * 5 - 0 * 10 =
        // 5, so 1. A target exactly ahead gives 0 and counts as left.
        return forward.Z * toTarget.X - forward.X * toTarget.Z > 0 ? 1 : -1;
    }

    /// <summary>Returns the last waypoint of the joined path before the place where the old path joins it.</summary>
    internal static int WaypointBefore(PathGraphSystem.Singleton graph, Vector3 place, int oldPath, int joinedPath)
    {
        // The result is at most Length - 2, so that the caller can add 1 and still have a node to
        // drive to.
        var nodes = graph.GetRouteNodes(joinedPath);
        for (var i = 0; i < nodes.Length - 1; i++)
            if (VantrelMathematicsExtension.IsBetween3DSpace(nodes[i].Position.Flat(), nodes[i + 1].Position.Flat(), place.Flat()))
                return i;
        // In a bend the place can lie beside the ends of two segments.
        var last = nodes.Length - 2;
        foreach (ref readonly var crossing in graph.GetIntersectedPaths(joinedPath))
            if (crossing.IntersectedPathIndex == oldPath)
                return Math.Min(crossing.LocalNodeIndex, last);
        // Without a known crossing, the node count of the old path serves as an estimate: 5 nodes
        // give 3, or 1 if the joined path has only 3 nodes. The joined path needs at least two
        // nodes, as Math.Clamp throws if last is negative.
        return Math.Clamp(graph.GetRouteNodes(oldPath).Length - 2, 0, last);
    }

    void ChangeToOrFromRails(Chunk chunk, int i, in PathData next, EntityCommandBuffer commands)
    {
        // The settings are read only if the tag and the path differ. Without rail support, the tag
        // is neither added nor removed.
        var onRails = chunk.Has<TrafficRailMovementTag>();
        if (onRails == next.HasOption(PathOptions.Rail) || !entities.Singleton<TrafficGeneralSettingsReference>().Config.RailSupport)
            return;
        if (onRails)
            commands.Remove<TrafficRailMovementTag>(chunk.Entities[i]);
        else
            commands.Add<TrafficRailMovementTag>(chunk.Entities[i]);
    }
}
