using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Finds cars that block a car from paths other than its own.</summary>
static partial class TrafficObstacleUtils
{
    /// <summary>The number of paths ahead that a car checks.</summary>
    const int MaxPathsAhead = 2;

    /// <summary>
    /// Finds a car on one path. If <paramref name="distanceToEnd"/> isn't 0, only cars nearer to the path's end than that count.
    /// </summary>
    internal static ObstacleResult CheckPathForObstacle(
        CarHashMap carHashMap,
        in Headway headway,
        Entity currentEntity,
        int pathIndex,
        Vector3 currentPosition,
        Vector3 currentForward,
        bool raycastMode,
        ref ApproachData approachData,
        float distanceToEnd = 0,
        bool backwardPointCheckObstacle = true,
        bool currentCarChangingLane = false,
        bool ignoreCycleObstacle = false,
        bool checkForward = false)
    {
        var cars = carHashMap[pathIndex];
        var rears = carHashMap.Rears(pathIndex);
        for (var i = 0; i < rears.Length; i++)
        {
            ref readonly var rear = ref rears[i];
            var isBehind = distanceToEnd != 0 && rear.DistanceToEnd >= distanceToEnd;
            if (isBehind
                || rear.MainEntity == currentEntity
                || currentCarChangingLane && (cars[i].HasState(State.ChangingLane) || carHashMap.LetsIn(cars[i], currentEntity, out _))
                || ignoreCycleObstacle && cars[i].ObstacleEntity != Entity.Null)
                continue;
            var distance = Vector3.Distance(currentPosition, backwardPointCheckObstacle ? rear.BackwardPoint : cars[i].ForwardPoint);
            if (headway.NoteCarAhead(distance, rear.Speed, ref approachData) && !raycastMode
                && (!checkForward || Vector3.Dot(currentForward, cars[i].Forward) >= 0))
                return new ObstacleResult(cars[i].Entity, ObstacleType.DefaultPath);
        }
        return ObstacleResult.None;
    }

    /// <summary>Finds a car on the paths after the given one. Behind a short path, the next paths are checked, too.</summary>
    internal static ObstacleResult CheckNextPaths(
        CarHashMap carHashMap,
        PathGraphSystem.Singleton graph,
        TrafficObstacleConfig config,
        in CarHashData currentCarHash,
        int pathIndex,
        bool raycastMode,
        ref ApproachData approachData,
        int counter = 0)
    {
        if (counter == MaxPathsAhead)
            return ObstacleResult.None;
        var headway = new Headway(config, currentCarHash.TailgateRate);
        foreach (var next in graph.GetConnectedPaths(pathIndex))
        {
            ref readonly var nextPath = ref graph.GetPathData(next);
            var isShort = nextPath.PathLength <= config.ShortPathLength;
            if (!isShort && !carHashMap.HasCars(next)
                || next == currentCarHash.PathIndex
                || counter > 0 && nextPath.PathConnectionType == PathConnectionType.PathPoint)
                continue;

            var noted = approachData;
            var result = CheckPathForObstacle(
                carHashMap,
                headway,
                currentCarHash.Entity,
                next,
                currentCarHash.Position,
                currentCarHash.Forward,
                raycastMode,
                ref noted,
                checkForward: counter > 0);
            if (!result.HasObstacle && isShort)
                result = CheckNextPaths(carHashMap, graph, config, currentCarHash, next, raycastMode, ref noted, counter + 1);

            // PERF: most paths have no car that is near enough to matter, so it needn't be known whether they lie beyond a bend.
            var found = result.HasObstacle || noted.Distance < approachData.Distance;
            if (!found || Bends.IsBeyond(graph, currentCarHash, next, waypoint: 1))
                continue;
            approachData = noted;
            if (result.HasObstacle)
                return result;
        }
        return ObstacleResult.None;
    }
}
