namespace Streethaul.Sim.Traffic;

/// <summary>Two cars on different lanes that wait for each other: one of them backs up.</summary>
readonly struct CyclicObstacles(EntityManager entities, TrafficObstacleSystem.Singleton obstacles, TrafficAvoidanceConfig config, TrafficAvoidanceEventPlaybackSystem.Singleton events)
{
    /// <summary>Sends the car back if it is the one that has to go. The farther from its path's end goes first; the other only if that one can't.</summary>
    internal bool BackUp(Entity car, ref TrafficObstacleComponent obstacle, ref AvoidanceState state)
    {
        if (!config.ResolveCyclicObstacle || obstacle.ObstacleEntity == Entity.Null
            || !obstacles.CarObstacleHashMap.TryGetValue(car, out CarHashData mine)
            || !obstacles.CarObstacleHashMap.TryGetValue(VehicleOf(obstacle.ObstacleEntity), out CarHashData other)
            || mine.PathIndex == other.PathIndex || VehicleOf(other.ObstacleEntity) != car || VehicleOf(mine.ObstacleEntity) != other.Entity)
            return false;
        if (!RoomBehind.CheckBackwardAvailability(obstacles.CarHashMap, mine.PathIndex, mine, out Vector3 destination)
            || mine.DistanceToEnd <= other.DistanceToEnd && CanBackUp(other))
            return false;
        obstacle.IgnoreType = IgnoreType.Avoidance;
        state = AvoidanceState.CyclicObstacleAvoidance;
        events.AddEvent(AvoidanceEvents.CyclicReverse(car, destination, config));
        return true;
    }

    /// <summary>Trams never do.</summary>
    bool CanBackUp(in CarHashData car) =>
        entities.Has<TrafficAvoidanceComponent>(car.Entity) && RoomBehind.CheckBackwardAvailability(obstacles.CarHashMap, car.PathIndex, car, out _);

    /// <summary>Whoever waits for a piece of a long vehicle, or for a trailer, waits for the vehicle: only that knows for whom it waits.</summary>
    Entity VehicleOf(Entity obstacle) => obstacles.CarHashMap.TryGetValue(obstacle, out CarHashData part) ? part.MainEntity : obstacle;
}
