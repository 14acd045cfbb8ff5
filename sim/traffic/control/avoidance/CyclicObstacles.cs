using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Cars on different lanes that wait for each other, be it by way of others: one of them backs up.</summary>
readonly struct CyclicObstacles(
    EntityManager entities,
    PathGraphSystem.Singleton graph,
    TrafficObstacleSystem.Singleton obstacles,
    TrafficAvoidanceConfig config,
    TrafficAvoidanceEventPlaybackSystem.Singleton events,
    float now)
{
    const int LongestRing = 8;

    /// <summary>A ring of queues that run through several crossings. Nobody can back up there, but whoever closes up may open it.</summary>
    const int LongestJam = 40;

    /// <summary>To back up, and for the other to get going. Who drove on at once would be in his way again.</summary>
    const float SecondsToLetPass = 4;

    /// <summary>Seconds for which a ring has to have stood until its cars close up, and which they have for it.</summary>
    const float RingPatience = 5, SecondsToCloseUp = 4;

    /// <summary>Whether it is worth looking for whom the car waits.</summary>
    internal bool MayWait(in TrafficObstacleComponent obstacle) => obstacle.ObstacleEntity != Entity.Null || config.CountSeenObstacles;

    /// <summary>
    /// Sends the car back if it is the one that has to go. The farthest from its path's end goes
    /// first; the next only if that one can't, or if a queue stands close behind it.
    /// </summary>
    internal bool BackUp(Entity car, ref TrafficObstacleComponent obstacle, ref TrafficAvoidanceComponent avoidance)
    {
        bool isFree = obstacle.ObstacleEntity == Entity.Null;
        if (!config.ResolveCyclicObstacle || !MayWait(obstacle)
            || !IsHeldUp(car, out CarHashData mine)
            || !IsHeldUp(ObstacleOf(mine), out CarHashData next)
            || !isFree && VehicleOf(obstacle.ObstacleEntity) != next.Entity
            || !IsFirstOfRing(mine, next, out Entity waits)
            || !RoomBehind.CheckBackwardAvailability(obstacles.CarHashMap, mine.PathIndex, mine, out Vector3 destination))
            return false;
        obstacle.IgnoreType = IgnoreType.Avoidance;
        avoidance.State = AvoidanceState.CyclicObstacleAvoidance;
        avoidance.LetsPass = waits;
        avoidance.LetsPassUntil = now + SecondsToLetPass;
        events.AddEvent(AvoidanceEvents.CyclicReverse(car, destination, config));
        return true;
    }

    /// <summary>
    /// Where nobody can back up, the cars of a ring that has stood for a while may come closer to each other
    /// than usual. Often one of them only stands on a crossing because of the gap that it keeps.
    /// </summary>
    /// <param name="standsSince">0 for a car of which nobody knows it.</param>
    internal void CloseUp(Entity car, in TrafficObstacleComponent obstacle, float standsSince, ref TrafficAvoidanceComponent avoidance)
    {
        // A guest, such as the player's truck, needs the ground before him to get out.
        if (standsSince != 0
            && now - standsSince > RingPatience
            && now > avoidance.ClosesUpUntil
            && !entities.Has<TrafficGuestComponent>(obstacle.ObstacleEntity)
            && IsInRing(car))
            avoidance.ClosesUpUntil = now + SecondsToCloseUp;
    }

    bool IsInRing(Entity car)
    {
        Entity next = car;
        for (int i = 0; i < LongestJam; i++)
        {
            if (!IsHeldUp(next, out CarHashData link))
                return false;
            next = ObstacleOf(link);
            if (next == car)
                return true;
        }
        return false;
    }

    /// <summary>Follows those who wait for each other from the car back to itself, and tells who waits for it.</summary>
    bool IsFirstOfRing(in CarHashData mine, CarHashData link, out Entity waits)
    {
        CarHashData before = mine;
        waits = Entity.Null;
        for (int i = 1; i <= LongestRing; i++)
        {
            if (link.Entity == mine.Entity)
            {
                if (i > 2)
                    waits = before.Entity; // two get apart without it
                return MakesRoomFor(before, mine);
            }
            if (MakesRoomFor(before, link) && GoesBefore(link, mine) && CanBackUp(link))
                return false;
            before = link;
            if (!IsHeldUp(ObstacleOf(link), out link))
                return false;
        }
        return false;
    }

    /// <summary>Whether it helps the one who waits for a car if that backs up. It doesn't if he queues behind it.</summary>
    bool MakesRoomFor(in CarHashData waits, in CarHashData car) =>
        (config.CountSeenObstacles || waits.PathIndex != car.PathIndex)
        && Vector3.Dot(waits.ForwardPoint - car.BackwardPoint, car.Forward) > 0;

    bool GoesBefore(in CarHashData other, in CarHashData mine)
    {
        bool isMineFollowed = IsFollowed(mine);
        return IsFollowed(other) == isMineFollowed ? other.DistanceToEnd >= mine.DistanceToEnd : isMineFollowed;
    }

    /// <summary>By somebody who is still on the way to where the car's path begins.</summary>
    bool IsFollowed(in CarHashData car)
    {
        foreach (int path in graph.GetConnectedByPaths(car.PathIndex))
            if (RoomBehind.HasCar(obstacles.CarHashMap[path], car, car.BackwardPoint))
                return true;
        return false;
    }

    /// <summary>Trams never do.</summary>
    bool CanBackUp(in CarHashData car) =>
        entities.Has<TrafficAvoidanceComponent>(car.Entity)
        && RoomBehind.CheckBackwardAvailability(obstacles.CarHashMap, car.PathIndex, car, out _);

    bool IsHeldUp(Entity car, out CarHashData found) =>
        obstacles.CarHashMap.TryGetValue(car, out found) && ObstacleOf(found) != Entity.Null;

    Entity ObstacleOf(in CarHashData car) => VehicleOf(config.CountSeenObstacles ? car.CurrentObstacleEntity : car.ObstacleEntity);

    /// <summary>
    /// Whoever waits for a piece of a long vehicle, or for a trailer, waits for the vehicle: only that knows for whom it waits.
    /// </summary>
    Entity VehicleOf(Entity obstacle) => obstacles.CarHashMap.TryGetValue(obstacle, out CarHashData part) ? part.MainEntity : obstacle;
}
