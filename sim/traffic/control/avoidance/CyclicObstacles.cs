using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Finds rings of cars, in which each waits for the next and the last one for the first, and makes one of these cars back up.
/// </summary>
readonly struct CyclicObstacles(
    EntityManager entities,
    PathGraphSystem.Singleton graph,
    TrafficObstacleSystem.Singleton obstacles,
    TrafficAvoidanceConfig config,
    TrafficAvoidanceEventPlaybackSystem.Singleton events,
    float now)
{
    const int LongestRing = 8;

    /// <summary>
    /// Greatest number of cars in a ring of queues through several junctions. No car can back up there, but closing up may help.
    /// </summary>
    const int LongestRingToClose = 40;

    /// <summary>
    /// Seconds in which a car backs up and the other one gets going. A car that drove on at once would block the other again.
    /// </summary>
    const float SecondsToLetPass = 4;

    /// <summary>
    /// Seconds after backing up in which a car doesn't do so again if another car of its ring can. If its first try didn't help, the next
    /// wouldn't either.
    /// </summary>
    const float SecondsUntilNextTurn = 20;

    /// <summary>Seconds for which a ring has to stand until its cars close up, and seconds in which they may do so.</summary>
    const float RingPatience = 5, SecondsToCloseUp = 4;

    /// <summary>Metres between two cars within which the rear one keeps the other from backing up.</summary>
    const float CloseBehind = 2.5f;

    readonly FreeGround ground = new(entities);

    /// <summary>Whether the car may be waiting for another one.</summary>
    /// <param name="seen">What the car's casts have hit.</param>
    internal bool MayWait(in TrafficObstacleComponent obstacle, Entity seen) =>
        obstacle.ObstacleEntity != Entity.Null || seen != Entity.Null;

    /// <summary>
    /// Makes the car back up if it is the one of its ring that has to. A car that was backing out of its parking place returns there. No
    /// car backs up for one that has just backed up to let it pass, because the two would only shunt, or for one that gives way to it,
    /// because that one drives on as soon as it notices that this car waits.
    /// </summary>
    internal bool BackUp(Entity car, ref TrafficObstacleComponent obstacle, ref TrafficAvoidanceComponent avoidance)
    {
        var isFree = obstacle.ObstacleEntity == Entity.Null;
        if (!config.ResolveCyclicObstacle
            || !IsHeldUp(car, out var mine)
            || !IsHeldUp(ObstacleOf(mine), out var next)
            || !isFree && VehicleOf(obstacle.ObstacleEntity) != next.Entity
            || next.HasState(State.MakesRoom | State.GivesWay) && ObstacleOf(next) == car)
            return false;
        var returns = CanReturnToPlace(mine);
        if (!HasToBackUp(mine, returns, next, out var waitingCar))
            return false;
        var destination = graph.GetStartPosition(mine.PathIndex);
        if (!returns && !RoomBehind.CheckBackwardAvailability(obstacles.CarHashMap, ground, mine.PathIndex, mine, out destination))
            return false;
        obstacle.IgnoreType = IgnoreType.Avoidance;
        avoidance.State = AvoidanceState.CyclicObstacleAvoidance;
        avoidance.LetsPass = waitingCar;
        avoidance.LetsPassUntil = now + SecondsToLetPass;
        avoidance.HasMadeRoomUntil = now + SecondsUntilNextTurn;
        events.AddEvent(returns
            ? AvoidanceEvents.ReturnToPlace(car, destination)
            : AvoidanceEvents.CyclicReverse(car, AlongPath(mine.PathIndex, destination), config));
        return true;
    }

    /// <summary>
    /// Whether it is this car's turn: it already makes room and has to go on, or it stands too close behind the one that should, or it is
    /// the first of the ring.
    /// </summary>
    /// <param name="next">The car for which this one waits.</param>
    /// <param name="waitingCar">The car that can drive on then.</param>
    bool HasToBackUp(in CarHashData mine, bool returns, in CarHashData next, out Entity waitingCar)
    {
        waitingCar = next.Entity;
        return mine.HasState(State.MakesRoom) && ObstacleOf(next) == mine.Entity
            || KeepsFromBackingUp(mine, next)
            || IsFirstOfRing(mine, returns, next, out waitingCar);
    }

    /// <summary>In a turn, a car that backed up in a straight line would still stand in the way, or reach another lane.</summary>
    Vector3 AlongPath(int path, Vector3 behind)
    {
        var onPath = graph.GetClosestPoint(path, behind);
        return onPath == graph.GetStartPosition(path) ? behind : onPath;
    }

    /// <summary>
    /// In a ring that has stood for a while and in which no car can back up, the cars may come closer to each other than
    /// usual. Often one of them stands on a junction only because of the gap that it keeps.
    /// </summary>
    /// <param name="standsSince">Simulation time; 0 if it isn't known.</param>
    internal void CloseUp(Entity car, in TrafficObstacleComponent obstacle, float standsSince, ref TrafficAvoidanceComponent avoidance)
    {
        // A guest, such as the player's truck, needs the room in front of it to get out.
        if (standsSince != 0
            && now - standsSince > RingPatience
            && now > avoidance.ClosesUpUntil
            && !entities.Has<TrafficGuestComponent>(obstacle.ObstacleEntity)
            && IsInRing(car))
            avoidance.ClosesUpUntil = now + SecondsToCloseUp;
    }

    bool IsInRing(Entity car)
    {
        var next = car;
        for (var i = 0; i < LongestRingToClose; i++)
        {
            if (!IsHeldUp(next, out var link))
                return false;
            next = ObstacleOf(link);
            if (next == car)
                return true;
        }
        return false;
    }

    /// <summary>
    /// Whether the car ahead belongs to a ring in which none can back up, and would make room there if this one didn't stand close behind
    /// it.
    /// </summary>
    bool KeepsFromBackingUp(in CarHashData mine, in CarHashData ahead)
    {
        if (Vector3.DistanceSquared(mine.ForwardPoint, ahead.BackwardPoint) > CloseBehind * CloseBehind
            || !entities.Has<TrafficAvoidanceComponent>(ahead.Entity))
            return false;
        var link = ahead;
        for (var i = 0; i < LongestRing; i++)
        {
            var before = link;
            if (!IsHeldUp(ObstacleOf(before), out link)
                || link.Entity == mine.Entity
                || CanReturnToPlace(link)
                || MakesRoomFor(before, link) && CanBackUp(link))
                return false;
            if (link.Entity == ahead.Entity)
                return MakesRoomFor(before, ahead);
        }
        return false;
    }

    /// <summary>Whether this car is the one to back up. Follows the ring of waiting cars until it comes back to this one.</summary>
    /// <param name="returns">Whether this car can return to its parking place.</param>
    bool IsFirstOfRing(in CarHashData mine, bool returns, CarHashData link, out Entity waitingCar)
    {
        var before = mine;
        waitingCar = Entity.Null;
        for (var i = 1; i <= LongestRing; i++)
        {
            if (link.Entity == mine.Entity)
            {
                if (i > 2 || returns)
                    waitingCar = before.Entity; // Otherwise this car may drive on as soon as it has backed up.
                return returns || MakesRoomFor(before, mine);
            }
            if (CanReturnToPlace(link)
                ? !returns || GoesBefore(link, mine)
                : !returns && MakesRoomFor(before, link) && GoesBefore(link, mine) && CanBackUp(link))
                return false;
            before = link;
            if (!IsHeldUp(ObstacleOf(link), out link))
                return false;
        }
        return false;
    }

    /// <summary>Whether the waiting car gains room if the other backs up. It doesn't if it queues behind the other.</summary>
    bool MakesRoomFor(in CarHashData waitingCar, in CarHashData car) =>
        (config.CountSeenObstacles || !IsBehind(waitingCar, car) || waitingCar.HasState(State.BacksUp))
        && Vector3.Dot(waitingCar.ForwardPoint - car.BackwardPoint, car.Forward) > 0;

    static bool IsBehind(in CarHashData waitingCar, in CarHashData car) =>
        waitingCar.PathIndex == car.PathIndex || waitingCar.NextPathIndex == car.PathIndex;

    /// <summary>
    /// Whether the other car backs up rather than this one. First comes who hasn't done so for a while, then who has no queue close behind,
    /// and then who is farther from the end of the path.
    /// </summary>
    bool GoesBefore(in CarHashData other, in CarHashData mine)
    {
        if (other.HasState(State.HasMadeRoom) != mine.HasState(State.HasMadeRoom))
            return mine.HasState(State.HasMadeRoom);
        var isMineFollowed = IsFollowed(mine);
        return IsFollowed(other) == isMineFollowed ? other.DistanceToEnd >= mine.DistanceToEnd : isMineFollowed;
    }

    /// <summary>Whether a car on one of the paths that lead to this car's path stands close behind it.</summary>
    bool IsFollowed(in CarHashData car)
    {
        foreach (var path in graph.GetConnectedByPaths(car.PathIndex))
            if (RoomBehind.HasCar(obstacles.CarHashMap[path], car, car.BackwardPoint))
                return true;
        return false;
    }

    bool CanReturnToPlace(in CarHashData car) => BackingOut.CanReturn(obstacles.CarHashMap, graph, ground, car);

    /// <summary>Trams have no avoidance component, so they never back up.</summary>
    bool CanBackUp(in CarHashData car) =>
        entities.Has<TrafficAvoidanceComponent>(car.Entity)
        && RoomBehind.CheckBackwardAvailability(obstacles.CarHashMap, ground, car.PathIndex, car, out _);

    bool IsHeldUp(Entity car, out CarHashData found) =>
        obstacles.CarHashMap.TryGetValue(car, out found) && ObstacleOf(found) != Entity.Null;

    Entity ObstacleOf(in CarHashData car) => VehicleOf(CountsSeenObstacle(car) ? car.CurrentObstacleEntity : car.ObstacleEntity);

    /// <summary>
    /// Whether an obstacle counts that only the car's casts have found. It does if one of the two is backing out of a parking place. That
    /// car stands across the other one's lane, where the road graph doesn't show it.
    /// </summary>
    bool CountsSeenObstacle(in CarHashData car) =>
        config.CountSeenObstacles
        || obstacles.CarHashMap.TryGetValue(car.RayObstacleEntity, out var seen)
            && (BackingOut.IsHalfwayOut(graph, seen) || BackingOut.IsHalfwayOut(graph, car));

    /// <summary>
    /// For a trailer or another part of a long vehicle, returns the vehicle itself. Only the vehicle knows for which car it waits.
    /// </summary>
    Entity VehicleOf(Entity obstacle) => obstacles.CarHashMap.TryGetValue(obstacle, out var part) ? part.MainEntity : obstacle;
}
