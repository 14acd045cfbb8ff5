using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Makes cars back out of neighbouring parking places one after the other. A car that has reached the street then drives past
/// the other places: if the next car were halfway out by then, both would wait for each other forever.
/// </summary>
static class BackingOut
{
    /// <summary>Finds the car that has to drive off before this one backs out. Both cross or join the same street.</summary>
    internal static ObstacleResult Check(
        CarHashMap cars,
        PathGraphSystem.Singleton graph,
        in TrafficDestinationComponent destination,
        in CarHashData car)
    {
        const float room = 10; // metres along the street that a car needs to back out and turn
        if (!BacksOut(graph, car.PathIndex) || !IsInPlace(graph, car))
            return ObstacleResult.None;
        var street = StreetOf(graph, car.PathIndex);
        if (street == -1)
            return ObstacleResult.None;
        foreach (ref readonly var crossing in graph.GetIntersectedPaths(street))
        {
            var path = crossing.IntersectedPathIndex;
            if (path == car.PathIndex
                || !cars.HasCars(path)
                || !BacksOut(graph, path)
                || Vector3.Distance(graph.GetStartPosition(path), car.Position) > room)
                continue;
            foreach (ref readonly var other in cars[path])
                if (other.DestinationNodeIndex == destination.DestinationNode.Index
                    && (!IsInPlace(graph, other) || SetsOffBefore(other, cars, car.Entity)))
                    return new ObstacleResult(other.Entity, ObstacleType.LetsPass);
        }
        return ObstacleResult.None;
    }

    /// <summary>
    /// Returns the street that a path out of a parking place joins, or the first path that it crosses if it leads to a node. A path that
    /// joins a street may first cross those into other parking places.
    /// </summary>
    static int StreetOf(PathGraphSystem.Singleton graph, int path)
    {
        var joined = graph.GetPathData(path).ConnectedPathIndex;
        if (joined != -1)
            return joined;
        return graph.GetIntersectedPaths(path) is [var first, ..] ? first.IntersectedPathIndex : -1;
    }

    /// <summary>Whether the other car is already moving in its place. Of two cars that set off at once, one stops again.</summary>
    static bool SetsOffBefore(in CarHashData other, CarHashMap cars, Entity car) =>
        SetsOff(other) && (other.Entity.Index < car.Index || !cars.TryGetValue(car, out var own) || !SetsOff(own));

    static bool SetsOff(in CarHashData car) => car.Speed < -SpeedComponent.StandsBelow;

    /// <summary>
    /// Whether a car that is about to back out still lets others pass. It blocks nothing in its parking
    /// place. If cars on the street waited for it too, none of them would ever drive.
    /// </summary>
    internal static bool WaitsInPlace(EntityManager entities, PathGraphSystem.Singleton graph, Entity car) =>
        entities.TryRead(car, out TrafficObstacleComponent obstacle)
        && obstacle.HasObstacle
        && entities.TryRead(car, out TrafficPathComponent path)
        && LeavesPlace(graph, path.CurrentGlobalPathIndex)
        && IsInPlace(graph, path.CurrentGlobalPathIndex, entities.Read<LocalTransform>(car).Position);

    /// <summary>Whether the car has left its parking place and isn't on the street yet.</summary>
    internal static bool IsHalfwayOut(PathGraphSystem.Singleton graph, in CarHashData car) =>
        LeavesPlace(graph, car.PathIndex) && !IsInPlace(graph, car);

    /// <summary>Whether cars back out of a parking place on this path. The path may have been removed.</summary>
    static bool LeavesPlace(PathGraphSystem.Singleton graph, int path) => graph.Exist(path) && BacksOut(graph, path);

    /// <summary>Whether the car is in the parking place from which its path leads, or back there to let others pass.</summary>
    internal static bool IsInPlace(PathGraphSystem.Singleton graph, in CarHashData car) => IsInPlace(graph, car.PathIndex, car.Position);

    /// <summary>
    /// The next waypoint doesn't tell whether a car is in its place: many cars head for the second one while they still stand in their
    /// place.
    /// </summary>
    static bool IsInPlace(PathGraphSystem.Singleton graph, int path, Vector3 position)
    {
        const float inexactness = 1; // metres
        return Vector3.DistanceSquared(position.Flat(), graph.GetStartPosition(path).Flat()) < inexactness * inexactness;
    }

    internal static bool BacksOut(PathGraphSystem.Singleton graph, int path) =>
        graph.GetPathNodeData(path, 0).ForwardNodeDirectionType == PathForwardType.Backward;
}
