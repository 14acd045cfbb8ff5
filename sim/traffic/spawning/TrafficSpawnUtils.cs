using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Creates the spawn parameters for a car on a given lane.</summary>
public static class TrafficSpawnUtils
{
    /// <summary>Places the car at a fraction of the lane's length.</summary>
    /// <param name="localPathIndex">Index of one of the node's lanes; -1 for a random one.</param>
    public static TrafficSpawnParams GetSpawnParams(
        PathGraphSystem.Singleton graph,
        EntityManager entityManager,
        Entity sourceNodeEntity,
        int carModel,
        TrafficCustomInitType initType,
        int localPathIndex = -1,
        float normalizedPathPosition = 0)
    {
        var connections = entityManager.Read<DynamicBuffer<PathConnectionElement>>(sourceNodeEntity);
        if (localPathIndex == -1)
            localPathIndex = Host.CurrentRandom.Next(connections.Length);
        var path = connections[localPathIndex].GlobalPathIndex;
        var waypoint = 1;
        var rotation = Quaternion.Identity;
        var position = GetSpawnData(graph, graph.GetPathData(path), normalizedPathPosition, ref waypoint, ref rotation);
        return OnLane(
            graph,
            path,
            waypoint - 1,
            position,
            rotation,
            sourceNodeEntity,
            connections[localPathIndex].ConnectedNodeEntity,
            carModel,
            initType);
    }

    /// <summary>Places the car at the point of the lane that is closest to a position.</summary>
    public static TrafficSpawnParams GetSpawnParams(
        PathGraphSystem.Singleton graph,
        Entity sourceNodeEntity,
        Entity targetNodeEntity,
        int carModel,
        int globalPathIndex,
        Vector3 position,
        TrafficCustomInitType initType)
    {
        var point = graph.GetClosestPoint(globalPathIndex, position, out var waypoint);
        waypoint = Math.Min(waypoint, graph.GetRouteNodes(globalPathIndex).Length - 2);
        return OnLane(
            graph,
            globalPathIndex,
            waypoint,
            point,
            graph.GetRotation(globalPathIndex, waypoint),
            sourceNodeEntity,
            targetNodeEntity,
            carModel,
            initType);
    }

    /// <summary>
    /// Returns the point at a fraction of the path's length, with the waypoint after it and the rotation of a car
    /// there. Beyond the path's end, returns zero and leaves the other values unchanged.
    /// </summary>
    public static Vector3 GetSpawnData(
        PathGraphSystem.Singleton graph,
        in PathData path,
        float normalizedLength,
        ref int targetWaypointIndex,
        ref Quaternion spawnRotation)
    {
        var rest = path.PathLength * normalizedLength;
        var nodes = graph.GetRouteNodes(path);
        for (var i = 0; i + 1 < nodes.Length; i++)
        {
            var offset = nodes[i + 1].Position - nodes[i].Position;
            var length = offset.Length();
            // Because of rounding, the path's length can exceed the sum of its segments, so its end could lie beyond the last one.
            if (i + 2 == nodes.Length && normalizedLength <= 1)
                rest = Math.Min(rest, length);
            if (rest > length)
            {
                rest -= length;
                continue;
            }
            var direction = offset.Normalized();
            spawnRotation = Rotations.Look(nodes[i].ForwardNodeDirection ? direction : -direction);
            targetWaypointIndex = i + 1;
            return nodes[i].Position + direction * rest;
        }
        return Vector3.Zero;
    }

    static TrafficSpawnParams OnLane(PathGraphSystem.Singleton graph, int path, int waypoint, Vector3 position, Quaternion rotation,
        Entity source, Entity target, int carModel, TrafficCustomInitType initType)
    {
        ref readonly var data = ref graph.GetPathData(path);
        ref readonly var passed = ref graph.GetPathNodeData(path, waypoint);
        var destination = new TrafficDestinationComponent
        {
            Destination = graph.GetEndPosition(path),
            PathConnectionType = data.PathConnectionType,
            DestinationNode = target,
            PreviousNode = source,
            CurrentNode = source,
            NextGlobalPathIndex = -1,
        };
        return new TrafficSpawnParams(position, rotation, destination)
        {
            trafficPathComponent = new TrafficPathComponent
            {
                DestinationWayPoint = graph.GetPathNodeData(path, waypoint + 1).Position,
                LocalPathNodeIndex = waypoint + 1,
                CurrentGlobalPathIndex = path,
                PathDirection = passed.ForwardNodeDirectionType,
                Priority = data.Priority,
            },
            pathConnectionType = data.PathConnectionType,
            targetNodeEntity = target,
            previousNodeEntity = source,
            spawnNodeEntity = source,
            speedLimit = passed.SpeedLimit,
            hasDriver = true,
            carModelIndex = carModel,
            globalPathIndex = path,
            customSpawnData = true,
            trafficCustomInit = initType,
        };
    }
}
