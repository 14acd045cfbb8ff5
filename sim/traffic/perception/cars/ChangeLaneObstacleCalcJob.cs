namespace Streethaul.Sim.Traffic;

/// <summary>Finds what a car has to wait for during a lane change: cars on the new lane, then cars that change to the same place.</summary>
readonly struct ChangeLaneObstacleCalcJob(CarHashMap cars, TrafficObstacleConfig config) : IChunkJob
{
    /// <summary>Distance to the place where it joins, in half car lengths, below which a car counts as being on the new lane.</summary>
    const float CloseToPlace = 1.3f;

    public void Execute(Chunk chunk)
    {
        var transforms = chunk.Read<LocalTransform>();
        var bounds = chunk.Read<BoundsComponent>();
        var paths = chunk.Read<TrafficPathComponent>();
        var destinations = chunk.Read<TrafficDestinationComponent>();
        var laneChanges = chunk.Read<TrafficChangeLaneComponent>();
        var obstacles = chunk.Write<TrafficObstacleComponent>();
        foreach (var i in chunk)
        {
            var car = chunk.Entities[i];
            var approach = ApproachData.GetDefault();
            var result = ObstacleResult.None;
            var isSettled = Vector3.Distance(
                transforms[i].Position.Flat(),
                laneChanges[i].Destination) > bounds[i].Extents.Z * CloseToPlace
                && OnNewLane(car, transforms[i], laneChanges[i], destinations[i].DistanceToEndOfPath, ref approach, out result);
            if (!isSettled)
                result = AmongLaneChangers(car, laneChanges[i], paths[i].CurrentGlobalPathIndex, destinations[i].DistanceToEndOfPath);
            obstacles[i] = TrafficObstacleComponent.GetDefault() with
            {
                ObstacleEntity = result.ObstacleEntity,
                ObstacleType = result.ObstacleType,
                ApproachSpeed = approach.Speed,
                ApproachType = approach.ApproachType,
            };
        }
    }

    /// <returns>
    /// Whether a car was found. If that car already waits for this one, the result has no obstacle, so that both don't wait for each other.
    /// </returns>
    bool OnNewLane(
        Entity car,
        in LocalTransform transform,
        in TrafficChangeLaneComponent laneChange,
        float distanceToEnd,
        ref ApproachData approach,
        out ObstacleResult result)
    {
        var position = transform.Position.Flat();
        var isClose = Vector3.Distance(position, laneChange.Destination) < config.CloseDistanceToChangeLanePoint;
        var headway = new Headway(config, tailgateRate: 1, customStop: isClose ? config.MaxDistanceToObstacleChangeLane : -1);
        var lane = laneChange.TargetPathGlobalIndex;
        result = TrafficObstacleUtils.CheckPathForObstacle(
            cars,
            headway,
            car,
            lane,
            position,
            transform.Forward,
            raycastMode: false,
            ref approach,
            distanceToEnd,
            backwardPointCheckObstacle: false,
            currentCarChangingLane: true,
            ignoreCycleObstacle: true);
        if (!result.HasObstacle)
            result = TrafficObstacleUtils.CheckPathForObstacle(
                cars,
                headway,
                car,
                lane,
                position,
                transform.Forward,
                raycastMode: false,
                ref approach,
                distanceToEnd,
                currentCarChangingLane: true);
        if (!result.HasObstacle)
            return false;
        foreach (ref readonly var other in cars[lane])
            if (other.Entity == result.ObstacleEntity && other.MainEntity != car)
            {
                if (other.CurrentObstacleEntity == car)
                    result = ObstacleResult.None;
                break;
            }
        return true;
    }

    /// <summary>
    /// Of cars from one lane, the first goes first. Of cars from several lanes, the one whose lane has the highest path index.
    /// </summary>
    ObstacleResult AmongLaneChangers(Entity car, in TrafficChangeLaneComponent laneChange, int ownLane, float distanceToEnd)
    {
        if (!cars.HasLaneChangers(laneChange.TargetPathGlobalIndex))
            return ObstacleResult.None;
        foreach (ref readonly var other in cars[laneChange.TargetPathGlobalIndex])
        {
            if (!other.HasState(State.ChangingLane) || other.Entity == car
                || Vector3.Distance(other.Destination, laneChange.Destination) >= config.MaxDistanceToObstacleChangeLane)
                continue;
            var yields = ownLane < other.PathIndex && other.ObstacleEntity == Entity.Null
                || ownLane == other.PathIndex && distanceToEnd > other.DistanceToEnd;
            if (yields)
                return new ObstacleResult(other.Entity, ObstacleType.FewChangeLaneCars);
        }
        return ObstacleResult.None;
    }
}
