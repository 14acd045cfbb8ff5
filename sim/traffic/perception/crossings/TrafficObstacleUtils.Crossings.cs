using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

static partial class TrafficObstacleUtils
{
    /// <summary>Checks all paths that cross the car's own ahead of it for a car to which it has to give way.</summary>
    internal static ObstacleResult CheckForIntersectionPath(
        CarHashMap carHashMapLocal,
        PathGraphSystem.Singleton graph,
        TrafficObstacleConfig config,
        bool resolveCyclicObstacle,
        in TrafficDestinationComponent destinationComponent,
        in CarHashData currentCarHash,
        bool avoidCrossroadJam)
    {
        var crossings = graph.GetIntersectedPaths(currentCarHash.PathIndex);
        if (crossings.IsEmpty)
            return ObstacleResult.None;

        var rightOfWay = new RightOfWay(
            carHashMapLocal,
            graph,
            config,
            resolveCyclicObstacle,
            destinationComponent,
            currentCarHash,
            avoidCrossroadJam);
        foreach (ref readonly var crossing in crossings)
        {
            if (IsBehind(crossing, currentCarHash))
                continue;
            var result = carHashMapLocal.HasCars(crossing.IntersectedPathIndex) ? rightOfWay.Check(crossing)
                : config.CheckApproachingVehicles
                    && Vector3.DistanceSquared(
                        currentCarHash.Position,
                        crossing.IntersectPosition) < config.StopDistanceBeforeIntersectionSq
                    ? CheckApproachingPaths(carHashMapLocal, graph, config, currentCarHash, crossing)
                : ObstacleResult.None;
            if (result.HasObstacle)
                return result;
        }
        return ObstacleResult.None;
    }

    static bool IsBehind(in IntersectPathInfo crossing, in CarHashData car)
    {
        const byte unknownSegment = 255;
        var segment = car.LocalPathNodeIndex - 1;
        return crossing.LocalNodeIndex < segment
            || (crossing.LocalNodeIndex == segment || crossing.LocalNodeIndex == unknownSegment)
                && car.DistanceToEnd < Vector3.Distance(crossing.IntersectPosition, car.Destination);
    }

    /// <summary>
    /// Finds cars that are about to enter an empty path of higher priority. If this car already stands
    /// on that path, it doesn't wait for them.
    /// </summary>
    internal static ObstacleResult CheckApproachingPaths(
        CarHashMap carHashMapLocal,
        PathGraphSystem.Singleton graph,
        TrafficObstacleConfig config,
        in CarHashData currentCarHash,
        in IntersectPathInfo intersectPathInfo)
    {
        var target = intersectPathInfo.IntersectedPathIndex;
        if (currentCarHash.Priority >= graph.GetPathData(target).Priority)
            return ObstacleResult.None;
        foreach (var entry in graph.GetConnectedByPaths(target))
            foreach (ref readonly var arrival in carHashMapLocal[entry])
            {
                var comes = arrival.NextPathIndex == target
                    && arrival.HasState(State.TargetLightIsGreen)
                    && !arrival.HasState(State.HasObstacle);
                if (!comes || !IsNearCrossing(arrival.Position, intersectPathInfo, config)
                    || !IsNearCrossing(graph.GetEndPosition(entry), intersectPathInfo, config))
                    continue;
                var ownPlaceOnPath = graph.GetClosestPoint(target, currentCarHash.Position).Flat();
                var there = ObstacleLayoutHelper.GetLayout(
                    ownPlaceOnPath,
                    arrival.Rotation,
                    arrival.Bounds.Extents,
                    0,
                    calcLimits: true);
                if (!ObstacleLayoutHelper.Intersects(there, Footprint(currentCarHash, 0), fullCalc: false))
                    return new ObstacleResult(arrival.Entity, ObstacleType.Intersect_6_OtherHasPriority_Outside);
            }
        return ObstacleResult.None;
    }

    static bool IsNearCrossing(Vector3 position, in IntersectPathInfo crossing, TrafficObstacleConfig config) =>
        Vector3.DistanceSquared(position, crossing.IntersectPosition) < config.CalculateDistanceToIntersectPointSq;

    /// <summary>The ground that a car covers, with a margin on every side.</summary>
    internal static ObstacleLayout Footprint(in CarHashData car, float offset) =>
        ObstacleLayoutHelper.GetLayout(car.Position.Flat(), car.Rotation, car.Bounds.Extents, offset, calcLimits: true);

    /// <summary>The ground that the car would cover at a point of a path, turned in the path's direction.</summary>
    internal static ObstacleLayout GetBoundsNearIntersect(
        PathGraphSystem.Singleton graph,
        in CarHashData carHash,
        in PathData pathData,
        Vector3 closestPoint,
        int waypointIndex)
    {
        var rotation = carHash.Rotation;
        if (waypointIndex < pathData.NodeCount - 1)
        {
            var nodes = graph.GetRouteNodes(pathData);
            rotation = Rotations.Look(nodes[waypointIndex + 1].Position - nodes[waypointIndex].Position);
        }
        return ObstacleLayoutHelper.GetLayout(closestPoint, rotation, carHash.Bounds.Extents, 0, calcLimits: true);
    }
}
