using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Makes cars back out of neighbouring parking places one after the other. A car that has reached the street then drives past
/// the other places: if the next car were halfway out by then, both would wait for each other forever.
/// </summary>
static class BackingOut
{
    /// <summary>Finds the car that has to drive off before this one backs out. Both cross the same street to the same node.</summary>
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
    /// Whether a car that is about to back out still lets others pass. It blocks nothing in its parking
    /// place. If cars on the street waited for it too, none of them would ever drive.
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
