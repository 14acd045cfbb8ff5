using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Cars that back out of neighbouring parking places do so one after the other. Whoever has reached the street drives on past
/// the other places: if the next car were half way out by then, both would wait for each other for good.
/// </summary>
static class BackingOut
{
    /// <summary>Finds the car that has to get away before this one leaves its place. Both cross the same street to the same node.</summary>
    internal static ObstacleResult Check(
        CarHashMap cars,
        PathGraphSystem.Singleton graph,
        in TrafficDestinationComponent destination,
        in CarHashData car)
    {
        if (!IsInPlace(car) || !BacksOut(graph, car.PathIndex) || graph.GetIntersectedPaths(car.PathIndex) is not [var street, ..])
            return ObstacleResult.None;
        foreach (ref readonly IntersectPathInfo crossing in graph.GetIntersectedPaths(street.IntersectedPathIndex))
        {
            int path = crossing.IntersectedPathIndex;
            if (path == car.PathIndex || !cars.HasCars(path) || !BacksOut(graph, path))
                continue;
            foreach (ref readonly CarHashData other in cars[path])
                if (!IsInPlace(other) && other.DestinationNodeIndex == destination.DestinationNode.Index)
                    return new ObstacleResult(other.Entity, ObstacleType.Intersect_1_TargetCarCloseToIntersectPoint);
        }
        return ObstacleResult.None;
    }

    /// <summary>
    /// Whether a car lets others pass before it leaves its place. There it is in nobody's way. If those who pass waited for it too, nobody
    /// would ever go.
    /// </summary>
    internal static bool WaitsInPlace(EntityManager entities, PathGraphSystem.Singleton graph, Entity car) =>
        entities.TryRead(car, out TrafficObstacleComponent obstacle)
        && obstacle.HasObstacle
        && entities.TryRead(car, out TrafficPathComponent path)
        && IsInPlace(path.LocalPathNodeIndex)
        && graph.Exist(path.CurrentGlobalPathIndex)
        && BacksOut(graph, path.CurrentGlobalPathIndex);

    static bool IsInPlace(in CarHashData car) => IsInPlace(car.LocalPathNodeIndex);

    static bool IsInPlace(int waypoint) => waypoint <= 1;

    static bool BacksOut(PathGraphSystem.Singleton graph, int path) =>
        graph.GetPathNodeData(path, 0).ForwardNodeDirectionType == PathForwardType.Backward;
}
