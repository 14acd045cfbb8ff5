using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Finds the vehicle without a driver for which a car waits, and tells whether that vehicle may be waiting itself.</summary>
readonly struct StandingVehicles(EntityManager entities, PathGraphSystem.Singleton graph, CarHashMap map)
{
    /// <summary>Metres before the end of its lane within which a vehicle may be waiting for the light there.</summary>
    const float NearLight = 25;

    /// <summary>Such a vehicle is on the car's path, or the car's casts have found it, or the two nearly touch.</summary>
    internal StandingObstacle? FindAhead(Chunk chunk, int i)
    {
        var obstacle = chunk.Read<TrafficObstacleComponent>()[i];
        if (obstacle.HasObstacle && obstacle.ObstacleType is not (ObstacleType.NeighborPath or ObstacleType.WouldTouch))
            return obstacle.ObstacleType == ObstacleType.DefaultPath
                && map.TryGetValue(obstacle.ObstacleEntity, out var ahead)
                && StandsWithoutDriver(ahead)
                ? new StandingObstacle(ahead.Entity, ahead.Position, FrontOf(ahead), ahead.DistanceToEnd)
                : null;
        var casts = chunk.Read<TrafficRaycastObstacleComponent>();
        var seen = obstacle.HasObstacle ? obstacle.ObstacleEntity
            : !casts.IsEmpty && casts[i].HasObstacle ? casts[i].ObstacleEntity
            : Entity.Null;
        return StandsWithoutDriver(seen)
            ? Seen(seen, chunk.Read<LocalTransform>()[i].Forward, chunk.Read<TrafficPathComponent>()[i]) with
            {
                Touches = obstacle is { HasObstacle: true, ObstacleType: ObstacleType.WouldTouch },
            }
            : null;
    }

    /// <summary>Whether the vehicle may be waiting for the light, or for something that stands ahead of it.</summary>
    internal bool MayWait(Entity car, in StandingObstacle vehicle, PassingLineFinder.Blocked blocked)
    {
        const float gap = 2; // metres; if the lane is blocked farther past the vehicle's front, something stands ahead of it
        var light = entities.Read<TrafficLightDataComponent>(car).LightStateOfTargetNode;
        if (light is not (LightState.Green or LightState.Uninitialized) && vehicle.DistanceToEnd < NearLight)
            return true;
        var toFront = Vector3.Distance(entities.Read<LocalTransform>(car).Position, vehicle.Front);
        return blocked.Last > toFront + entities.Read<BoundsComponent>(car).Extents.Z + gap;
    }

    /// <summary>Cars that are parking don't count, since they drive off by themselves.</summary>
    bool StandsWithoutDriver(in CarHashData vehicle) =>
        MathF.Abs(vehicle.Speed) < StandingObstacle.Stands && !vehicle.HasState(State.ParkingCar) && HasNoDriver(vehicle.MainEntity);

    bool StandsWithoutDriver(Entity vehicle) =>
        entities.Has<BoundsComponent>(vehicle)
        && entities.TryRead(vehicle, out SpeedComponent speed)
        && speed.ValueAbs < StandingObstacle.Stands
        && HasNoDriver(vehicle);

    /// <summary>The player's own vehicle counts as one without a driver, because he may leave it standing.</summary>
    bool HasNoDriver(Entity vehicle) =>
        !entities.IsEnabled<HasDriverTag>(vehicle)
        || entities.Has<TrafficPlayerControlTag>(vehicle)
        || entities.Has<PlayerTag>(vehicle);

    StandingObstacle Seen(Entity vehicle, Vector3 ahead, in TrafficPathComponent path)
    {
        var position = entities.Read<LocalTransform>(vehicle).Position;
        return new StandingObstacle(
            vehicle,
            position,
            position + ahead * entities.Read<BoundsComponent>(vehicle).Extents.Z,
            Vector3.Distance(position, graph.GetEndPosition(path.CurrentGlobalPathIndex)));
    }

    /// <summary>The foremost point of the vehicle with all its parts, such as a trailer.</summary>
    Vector3 FrontOf(in CarHashData vehicle)
    {
        var first = vehicle;
        foreach (ref readonly var part in map[vehicle.PathIndex])
            if (part.MainEntity == vehicle.MainEntity && part.DistanceToEnd < first.DistanceToEnd)
                first = part;
        return first.ForwardPoint;
    }
}
