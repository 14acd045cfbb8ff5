namespace Streethaul.Sim.Traffic;

/// <summary>Finds cars that change into the car's path just ahead of it.</summary>
static class TrafficObstacleChangeLaneUtils
{
    internal static ObstacleResult CheckPathForChangeLaneObstacle(
        CarHashMap carHashMap,
        TrafficObstacleConfig config,
        in CarHashData currentCarHash)
    {
        if (!carHashMap.HasLaneChangers(currentCarHash.PathIndex))
            return ObstacleResult.None;
        foreach (ref readonly CarHashData other in carHashMap[currentCarHash.PathIndex])
        {
            if (!other.HasState(State.ChangingLane) || other.MainEntity == currentCarHash.Entity)
                continue;
            Vector3 offset = other.Destination - currentCarHash.Position;
            float distance = offset.Length();
            bool isAhead = Vector3.Dot(offset, currentCarHash.Forward) >= 0 && distance >= currentCarHash.Bounds.Extents.Z * 2.4f;
            if (isAhead && distance < config.StopDistanceBeforeIntersection
                && Vector3.Distance(other.Position, other.Destination) < config.CloseDistanceToChangeLanePoint)
                return new ObstacleResult(other.Entity, ObstacleType.ChangingLane);
        }
        return ObstacleResult.None;
    }
}
