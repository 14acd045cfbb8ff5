/*
 * Decides whether a car must wait for another that is about to join its lane, judging by the place
 * where that one joins and not only by where it is now. It returns the first match in the path's
 * list, which needn't be the nearest.
 */
namespace Streethaul.Sim.Traffic;

/// <summary>Finds cars that change lanes onto a car's path just ahead of it.</summary>
static class TrafficObstacleChangeLaneUtils
{
    internal static ObstacleResult CheckPathForChangeLaneObstacle(
        CarHashMap carHashMap,
        TrafficObstacleConfig config,
        in CarHashData currentCarHash)
    {
        if (!carHashMap.HasLaneChangers(currentCarHash.PathIndex))
            return ObstacleResult.None;
        foreach (ref readonly var other in carHashMap[currentCarHash.PathIndex])
        {
            if (!other.HasState(State.ChangingLane) || other.MainEntity == currentCarHash.Entity)
                continue;
            var offset = other.Destination - currentCarHash.Position;
            var distance = offset.Length();
            // Extents are half sizes, so with 2.5 m the joining place must be at least 6 m ahead,
            // and nearer ones don't count.
            var isAhead = Vector3.Dot(offset, currentCarHash.Forward) >= 0 && distance >= currentCarHash.Bounds.Extents.Z * 2.4f;
            if (isAhead && distance < config.StopDistanceBeforeIntersection
                && Vector3.Distance(other.Position, other.Destination) < config.CloseDistanceToChangeLanePoint)
                return new ObstacleResult(other.Entity, ObstacleType.ChangingLane);
        }
        return ObstacleResult.None;
    }
}
