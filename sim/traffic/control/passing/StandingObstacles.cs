using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Finds the person or the vehicle without a driver for whom a car stands.</summary>
readonly struct StandingObstacles(
    EntityManager entities,
    PathGraphSystem.Singleton graph,
    CarHashMap map,
    MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent>? people)
{
    /// <summary>Metres before the end of its lane within which a vehicle may be waiting for the light there.</summary>
    const float NearLight = 25;

    /// <summary>A person comes first: he may stay, and a vehicle that also keeps the car from driving on may only wait for him.</summary>
    internal StandingObstacle? FindAhead(Chunk chunk, int i, in ReasonToStand reason) => reason switch
    {
        _ when people is not null && WaitsForPerson(chunk, i) => FindPerson(chunk, i),
        { Obstacle: ObstacleType.DefaultPath } => FindOnPath(reason.Who),
        { Kind: ReasonKind.Seen } or { Obstacle: ObstacleType.NeighborPath or ObstacleType.WouldTouch } => FindBesidePath(chunk, i, reason),
        _ => null,
    };

    static bool WaitsForPerson(Chunk chunk, int i)
    {
        var persons = chunk.Read<TrafficNpcObstacleComponent>();
        return !persons.IsEmpty && persons[i].HasObstacle;
    }

    /// <summary>Returns the person who is nearest to the front of the car.</summary>
    StandingObstacle? FindPerson(Chunk chunk, int i)
    {
        ref readonly var car = ref chunk.Read<LocalTransform>()[i];
        var front = chunk.Read<BoundsComponent>()[i].ForwardPoint(car.Position, car.Forward);
        StandingObstacle? nearest = null;
        var distance = 5f; // metres ahead of a car within which it stops for people
        foreach (var key in GroundCells.Around(front))
            foreach (ref readonly var person in people![key])
            {
                var offset = (person.Position - front).Flat();
                if (!person.IsObstacle || offset.Length() >= distance || Vector3.Dot(offset, car.Forward) < 0)
                    continue;
                distance = offset.Length();
                nearest = new StandingObstacle(person.Entity, person.Position, person.Position, ToEnd(chunk, i, person.Position))
                {
                    IsPerson = true,
                };
            }
        return nearest;
    }

    /// <summary>Cars that are parking don't count, since they drive off by themselves. Ground that is kept free is no obstacle.</summary>
    StandingObstacle? FindOnPath(Entity vehicle) =>
        map.TryGetValue(vehicle, out var ahead)
        && ahead.Stands
        && !ahead.HasState(State.ParkingCar | State.IsKeptFree)
        && HasNoDriver(ahead.MainEntity)
            ? new StandingObstacle(ahead.Entity, ahead.Position, FrontOf(ahead), ahead.DistanceToEnd)
            : null;

    StandingObstacle? FindBesidePath(Chunk chunk, int i, in ReasonToStand reason)
    {
        if (!entities.Has<BoundsComponent>(reason.Who)
            || !entities.TryRead(reason.Who, out SpeedComponent speed)
            || !speed.Stands
            || !HasNoDriver(reason.Who))
            return null;
        var position = entities.Read<LocalTransform>(reason.Who).Position;
        var front = position + chunk.Read<LocalTransform>()[i].Forward * entities.Read<BoundsComponent>(reason.Who).Extents.Z;
        return new StandingObstacle(reason.Who, position, front, ToEnd(chunk, i, position))
        {
            Touches = reason.Obstacle == ObstacleType.WouldTouch,
        };
    }

    float ToEnd(Chunk chunk, int i, Vector3 position) =>
        Vector3.Distance(position, graph.GetEndPosition(chunk.Read<TrafficPathComponent>()[i].CurrentGlobalPathIndex));

    /// <summary>The player's own vehicle counts as one without a driver, because he may leave it standing.</summary>
    bool HasNoDriver(Entity vehicle) =>
        !entities.IsEnabled<HasDriverTag>(vehicle)
        || entities.Has<TrafficPlayerControlTag>(vehicle)
        || entities.Has<PlayerTag>(vehicle);

    /// <summary>The foremost point of the vehicle with all its parts, such as a trailer.</summary>
    Vector3 FrontOf(in CarHashData vehicle)
    {
        var first = vehicle;
        foreach (ref readonly var part in map[vehicle.PathIndex])
            if (part.MainEntity == vehicle.MainEntity && part.DistanceToEnd < first.DistanceToEnd)
                first = part;
        return first.ForwardPoint;
    }

    /// <summary>Whether the vehicle may be waiting for the light, or for something that stands ahead of it.</summary>
    internal bool MayWait(Entity car, in StandingObstacle vehicle, PassingLineFinder.Blocked blocked)
    {
        const float gap = 2; // metres; if the lane is blocked farther past the vehicle's front, something stands ahead of it
        var light = entities.Read<TrafficLightDataComponent>(car); // out of date if the car is changing lanes
        TrafficLightStateSystem.LookAhead(entities, entities.Read<TrafficDestinationComponent>(car), ref light);
        if (!light.LightStateOfTargetNode.LetsCarsGo() && vehicle.DistanceToEnd < NearLight)
            return true;
        var toFront = Vector3.Distance(entities.Read<LocalTransform>(car).Position, vehicle.Front);
        return blocked.Last > toFront + entities.Read<BoundsComponent>(car).Extents.Z + gap;
    }
}
