using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

public static partial class TrafficChangeLaneUtils
{
    /// <summary>Metres between the places where two cars join a lane. If they came closer, one from each side, they would touch.</summary>
    const float RoomToJoin = 10;

    /// <summary>
    /// Sends the vehicle to its place on the target lane. Returns false and changes nothing if another car is too close to that place.
    /// </summary>
    /// <param name="ignoreCars">For a forced lane change: the vehicle doesn't wait, so cars on the target lane have to brake.</param>
    /// <param name="checkNextObstacles">Whether the cars on the paths that follow the target lane are checked as well.</param>
    public static bool CalcTargetLaneObstacles(
        PathGraphSystem.Singleton graph,
        Entity entity,
        Vector3 destination,
        int targetPathKey,
        int targetPathNodeIndex,
        Entity targetPathNodeEntity,
        float defaultLaneSpeed,
        ref TrafficDestinationComponent destinationComponent,
        ref TrafficPathComponent path,
        ref TrafficChangeLaneComponent laneChange,
        ref TrafficTargetDirectionComponent direction,
        in LocalTransform transform,
        CarHashMap carHashMap,
        TrafficChangeLaneConfig config,
        bool ignoreCars,
        bool checkNextObstacles)
    {
        if (!ignoreCars)
        {
            if (IsTaken(carHashMap[targetPathKey], config.MaxTargetLaneCarDistance)
                || !GapBehind.IsLargeEnough(carHashMap, targetPathKey, entity))
                return false;
            if (checkNextObstacles)
                foreach (var next in graph.GetConnectedPaths(targetPathKey))
                    if (IsTaken(carHashMap[next], config.MinTargetLaneCarDistance))
                        return false;
        }
        destinationComponent.Destination = destination;
        path.DestinationWayPoint = destination;
        laneChange.Destination = destination;
        laneChange.TargetSourceLaneNodeEntity = targetPathNodeEntity;
        laneChange.TargetPathGlobalIndex = targetPathKey;
        laneChange.TargetLocalNodeIndex = targetPathNodeIndex;
        var offset = destination - transform.Position;
        var isLeft = transform.Forward.Z * offset.X - transform.Forward.X * offset.Z < 0;
        direction.Direction = isLeft ? -1 : 1;
        return true;

        // A car that comes from behind needs more room the faster it is.
        bool IsTaken(ReadOnlySpan<CarHashData> cars, float distanceAtFullSpeed)
        {
            foreach (ref readonly var car in cars)
            {
                if (car.MainEntity == entity || carHashMap.LetsIn(car, entity, out _))
                    continue;
                if (car.HasState(State.ChangingLane) && Vector3.Distance(car.Destination, destination) < RoomToJoin)
                    return true;
                var distance = config.MinTargetLaneCarDistance;
                if (Vector3.Dot(destination - car.Position, car.Forward) > 0)
                    distance += (distanceAtFullSpeed - distance) * SpeedShare(car.Speed, defaultLaneSpeed);
                if (Vector3.Distance(car.Position, destination) < distance)
                    return true;
            }
            return false;
        }
    }

    static float SpeedShare(float speed, float defaultLaneSpeed)
    {
        var share = speed / defaultLaneSpeed;
        return float.IsNaN(share) ? 1 : Math.Clamp(share, 0, 1);
    }
}
